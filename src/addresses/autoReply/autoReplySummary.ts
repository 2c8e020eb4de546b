import type { AliasRecord, AutoreplySetting } from '../types';
import { getEnd, getStart } from './autoReplyPeriod';
import { autoreplyHtmlToText } from './autoReplyText';

/** Hide-my-email addresses send no auto-replies. */
export const getAnsweringAliases = (aliases: readonly AliasRecord[]): AliasRecord[] =>
  aliases.filter(({ addressType }) => addressType !== 'hidden-alias').sort(sortAliases);

/** The main address first, then those that receive mail. */
export function sortAliases(a: AliasRecord, b: AliasRecord): number {
  const getRank = ({ main, active }: AliasRecord) => (main ? 0 : 2) + (active ? 0 : 1);
  return getRank(a) - getRank(b);
}

/** Whether two records would send the same text from the same addresses in the same period. */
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

/** The text under the auto-reply's title; the row cuts it. */
export function getPreview({ text, html, message, subject }: AutoreplySetting): string {
  return text || autoreplyHtmlToText(html || '') || autoreplyHtmlToText(message || '') || subject;
}

export function describeSenders(addressIds: readonly string[] = [], aliases: readonly AliasRecord[]): string {
  const count = addressIds.length;
  if (count === 0 || count === aliases.length) return 'All aliases';
  if (count > 1) return `${count} aliases`;
  return aliases.find(({ id }) => id === addressIds[0])?.address ?? '1 alias';
}
