/*
 * Turns a found message into the props of the mail row that it shares with other code through
 * `MailRowItem`. The sender, the attachments and the tap handler are memoized, so they keep their
 * identity until the message fields behind them change. The time label and the code depend on the
 * clock as well and therefore go through `useAsOfNow`.
 */
import { memo, useCallback, useMemo } from 'react';
import { toPerson } from '@/mail/people/people';
import type { MessageRow } from '@/mail/records';
import { formatMailTime } from '@/ui/dates/mailTime';
import { useAsOfNow } from '@/ui/hooks';
import { toAttachment } from '../rows/emailListItem';
import { findFreshCode } from '../rows/freshCode';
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
  const {
    id,
    mailbox,
    from,
    subject,
    intro: preview = '',
    idate: time,
    attachments,
    encryptionType,
  } = message;
  const sender = useMemo(() => toPerson(from), [from]);
  const files = useMemo(() => attachments?.map(toAttachment), [attachments]);
  // The handler takes the id as a string, together with the folder and the position in the
  // results.
  const open = useCallback(() => onSelect(String(id), mailbox, index), [onSelect, id, mailbox, index]);
  // Reads the clock on every call, so the same message can give a code now and none later.
  const findCode = useCallback(
    () => findFreshCode({ subject, preview, time, encryptionType, isDraftsFolder: isDraft }, Date.now()),
    [subject, preview, time, encryptionType, isDraft],
  );
  const found = useMemo(findCode, [findCode]);
  // `found` is the outcome for the current message fields. When it is empty, the message isn't
  // scanned again; otherwise the code is looked up anew, so that one that is no longer fresh
  // disappears.
  const code = useAsOfNow(() => found && findCode());
  const displayTime = useAsOfNow(() => formatMailTime(time));
  return (
    <MailRowItem
      sender={sender}
      subject={subject}
      preview={preview}
      time={time}
      displayTime={displayTime}
      code={code}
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
