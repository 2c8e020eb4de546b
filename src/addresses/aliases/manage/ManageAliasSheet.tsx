import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { PageSheet, SheetPage } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import type { AliasRecord } from '../../types';
import { AliasDetails } from './AliasDetails';
import { EditButton } from './EditButton';
import { useAliasEditor } from './useAliasEditor';

export interface ManageAliasSheetHandle {
  present: (alias: AliasRecord) => void;
  dismiss: () => void;
}

/** Its owner has proved to be there before it opens. */
export function ManageAliasSheet({ ref }: { ref: Ref<ManageAliasSheetHandle> }) {
  const sheet = useRef<BottomSheetHandle>(null);
  const [alias, setAlias] = useState<AliasRecord>();
  const dismiss = () => void sheet.current?.dismiss();
  useImperativeHandle(ref, () => ({
    present: (next) => {
      setAlias(next);
      void sheet.current?.present();
    },
    dismiss,
  }));
  return (
    <PageSheet ref={sheet} title="Manage alias">
      {alias && <ManageAlias alias={alias} onBack={dismiss} />}
    </PageSheet>
  );
}

function ManageAlias({ alias, onBack }: { alias: AliasRecord; onBack: () => void }) {
  const editor = useAliasEditor(alias);
  return (
    <SheetPage onBack={onBack} right={<EditButton {...editor} />} title="Manage alias">
      <AliasDetails {...editor} />
    </SheetPage>
  );
}
