import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { BottomSheetHandle } from '../sheets';
import { PageSheet } from './PageSheet';

export interface SubjectSheetHandle<Subject> {
  present: (subject: Subject) => void;
  /** Also closes everything that was opened above the sheet. */
  dismiss: () => void;
}

interface SubjectSheetProps<Subject> {
  ref: Ref<SubjectSheetHandle<Subject>>;
  title: string | ((subject: Subject) => string);
  /** Draws a `SheetPage` for the subject with which the sheet was opened. It is mounted anew each time. */
  children: (subject: Subject, close: () => void) => ReactNode;
}

/** A `PageSheet` about one of several things, such as one member of a list. */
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
