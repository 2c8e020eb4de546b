import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { BottomSheetHandle } from '@/ui/sheets';
import { PageSheet } from './PageSheet';

export interface SubjectSheetHandle<Subject> {
  present: (subject: Subject) => void;
  /** Closes what was opened above it as well. */
  dismiss: () => void;
}

interface SubjectSheetProps<Subject> {
  ref: Ref<SubjectSheetHandle<Subject>>;
  title: string | ((subject: Subject) => string);
  /** Draws a `SheetPage` for what the sheet was opened with. It begins anew each time. */
  children: (subject: Subject, close: () => void) => ReactNode;
}

/** A `PageSheet` about one thing among several. */
export function SubjectSheet<Subject>({ ref, title, children }: SubjectSheetProps<Subject>) {
  const sheet = useRef<BottomSheetHandle>(null);
  const [shown, setShown] = useState<{ subject: Subject }>();
  const dismiss = () => void sheet.current?.dismissStack();
  useImperativeHandle(ref, () => ({
    present: (subject) => {
      setShown({ subject });
      void sheet.current?.present();
    },
    dismiss,
  }));
  const shownTitle = typeof title === 'string' ? title : shown ? title(shown.subject) : '';
  return (
    <PageSheet ref={sheet} title={shownTitle}>
      {shown && children(shown.subject, dismiss)}
    </PageSheet>
  );
}
