import type { AliasRecord, AutoreplySetting } from '../types';
import { getEnd, getStart } from './autoReplyPeriod';
import { autoreplyHtmlToText } from './autoReplyText';

/** Hide-my-email addresses answer nobody. */
export const getAnsweringAliases = (aliases: readonly AliasRecord[]): AliasRecord[] =>
  aliases.filter(({ addressType }) => addressType !== 'hidden-alias').sort(sortAliases);

/** The main address, then those that receive mail. */
export function sortAliases(a: AliasRecord, b: AliasRecord): number {
  const getRank = ({ main, active }: AliasRecord) => (main ? 0 : 2) + (active ? 0 : 1);
  return getRank(a) - getRank(b);
}

/** Whether two records say the same to the same people at the same time. */
export function isSameReply(one: AutoreplySetting, other: AutoreplySetting): boolean {
  const describe = (reply: AutoreplySetting) =>
    JSON.stringify([
      reply.enabled,
      reply.subject,
      reply.text,
      reply.addresses,
      Date.parse(getStart(reply) ?? ''),
      Date.parse(getEnd(reply) ?? ''),
    ]);
  return describe(one) === describe(other);
}

/** Its text, as much of it as a row shows. */
export function getPreview({ text, html, message, subject }: AutoreplySetting): string {
  return text || autoreplyHtmlToText(html || '') || autoreplyHtmlToText(message || '') || subject;
}

export function describeSenders(addressIds: readonly string[] = [], aliases: readonly AliasRecord[]): string {
  const count = addressIds.length;
  if (count === 0 || count === aliases.length) return 'All aliases';
  if (count > 1) return `${count} aliases`;
  return aliases.find(({ id }) => id === addressIds[0])?.address ?? '1 alias';
}
