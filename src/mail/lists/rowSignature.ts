import type { MailAddress, MessageRow } from '@/mail/records';

const flag = (value: boolean | undefined) => (value ? '1' : '0');

const joinAddresses = (people: MailAddress[] | undefined) =>
  (people ?? []).map(({ address }) => address ?? '').join(',');

/** All that a list shows of a row: rows with equal signatures look alike. */
export function buildMessageRowSignature(row: MessageRow): string {
  return [
    row.id,
    row.mailbox,
    row.from?.name ?? '',
    row.from?.address ?? '',
    row.subject ?? '',
    row.intro ?? '',
    row.date ?? '',
    flag(row.flagged),
    flag(row.seen),
    flag(row.answered),
    flag(row.forwarded),
    flag(row.encrypted),
    row.encryptionType ?? '',
    row.threadSize ?? 0,
    row.thread ?? '',
    row.encryptedContent?.expiredAt ?? '',
    (row.attachments ?? []).map(({ id, size }) => `${id}:${size ?? 0}`).join(','),
    joinAddresses(row.to),
    joinAddresses(row.cc),
    joinAddresses(row.bcc),
    (row.draftIds ?? []).join(','),
  ].join('|');
}

type Rows = readonly MessageRow[] | null | undefined;

/** Whether two lists look the same, so that the one on screen can stay. */
export function areMessageListsEquivalent(a: Rows, b: Rows): boolean {
  if (a === b) return true;
  if (!a || !b || a.length !== b.length) return false;
  return a.every((row, index) => {
    const other = b[index]!;
    return row === other || buildMessageRowSignature(row) === buildMessageRowSignature(other);
  });
}
