import { memo, useCallback, useMemo } from 'react';
import { toPerson } from '@/mail/people/people';
import type { MessageRow } from '@/mail/records';
import { toAttachment } from '../rows/emailListItem';
import { MailRowItem } from '../rows/MailRowItem';
import type { SearchMode } from './useSearchMode';

interface SearchResultRowProps {
  message: MessageRow;
  index: number;
  highlightText: string;
  isDraft: boolean;
  onSelect: SearchMode['contentHandlers']['onSelectMessage'];
}

export const SearchResultRow = memo(function SearchResultRow({
  message,
  index,
  highlightText,
  isDraft,
  onSelect,
}: SearchResultRowProps) {
  const { id, mailbox, from, attachments, encryptionType } = message;
  const sender = useMemo(() => toPerson(from), [from]);
  const files = useMemo(() => attachments?.map(toAttachment), [attachments]);
  const open = useCallback(() => onSelect(String(id), mailbox, index), [onSelect, id, mailbox, index]);
  return (
    <MailRowItem
      sender={sender}
      subject={message.subject}
      preview={message.intro ?? ''}
      time={message.idate}
      isStarred={message.flagged}
      isAnswered={message.answered}
      isForwarded={message.forwarded}
      isRead={message.seen ?? false}
      highlightText={highlightText}
      attachments={files}
      isEncrypted={Boolean(encryptionType)}
      encryptionType={encryptionType}
      isDraftsFolder={isDraft}
      onPress={open}
    />
  );
});
