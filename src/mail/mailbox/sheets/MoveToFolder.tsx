import { useMemo } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { useAppSelector } from '@/store/hooks';
import { MoveToFolderSheetContent } from './MoveToFolderSheetContent';
import { getMoveTargets } from './moveTargets';

interface MoveToFolderProps {
  /** Shown while the store has no folders yet. */
  mailboxes: MailboxRecord[];
  /** The folder in which the messages are now. */
  selectedMailbox?: MailboxRecord | null;
  onClose: () => void;
  onSelect: (mailboxId: string) => void;
  onCreateFolder?: () => void;
}

/** Content of the sheet in which the user chooses a folder for messages. */
export function MoveToFolder({
  mailboxes,
  selectedMailbox,
  onClose,
  onSelect,
  onCreateFolder,
}: MoveToFolderProps) {
  const stored = useAppSelector((state) => state.mailbox.data);
  const all = stored.length > 0 ? stored : mailboxes;
  const currentId = selectedMailbox?.id;
  const folders = useMemo(() => getMoveTargets(all, currentId), [all, currentId]);
  return (
    <MoveToFolderSheetContent
      folders={folders}
      onClose={onClose}
      onSelectFolder={({ id }) => {
        onSelect(id);
        onClose();
      }}
      onCreateFolder={onCreateFolder}
    />
  );
}
