/*
 * Hosts the alias editor in a sheet: SubjectSheet supplies the alias and a close function, and
 * ManageAlias builds one editor that the header button and the details share.
 */
import type { Ref } from 'react';
import { SheetPage, SubjectSheet, type SubjectSheetHandle } from '@/ui/pages';
import type { AliasRecord } from '../../types';
import { AliasDetails } from './AliasDetails';
import { EditButton } from './EditButton';
import { useAliasEditor } from './useAliasEditor';

const TITLE = 'Manage alias';

/** Edits one alias. The caller asks the user to confirm the account before it opens. */
export const ManageAliasSheet = ({ ref }: { ref: Ref<SubjectSheetHandle<AliasRecord>> }) => (
  <SubjectSheet ref={ref} title={TITLE}>
    {(alias, close) => <ManageAlias alias={alias} onBack={close} />}
  </SubjectSheet>
);

function ManageAlias({ alias, onBack }: { alias: AliasRecord; onBack: () => void }) {
  // Without proveAccess the editor goes on at once, so whoever presents this sheet must have
  // confirmed the account first. The editor also calls `close` if the alias is deleted elsewhere.
  const editor = useAliasEditor(alias, { close: onBack });
  return (
    <SheetPage onBack={onBack} right={<EditButton {...editor} />} title={TITLE}>
      <AliasDetails {...editor} />
    </SheetPage>
  );
}
