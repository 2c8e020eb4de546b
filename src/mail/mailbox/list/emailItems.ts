import { buildMessageRowSignature } from '@/mail/lists/rowSignature';
import type { MessageRow } from '@/mail/records';
import { checkEmailForSuspicious } from '@/mailSafety/suspiciousSender';
import { getMailDay } from '@/ui/dates/mailTime';
import { type EmailListItem, getRowKey, normalizeEmailItem, type RowKey } from '../rows/emailListItem';

interface ItemSources {
  aliases: readonly { address?: string }[];
  messages: readonly MessageRow[] | null | undefined;
  userAddress: string | null | undefined;
  /** The current day, from `useMailDay`. */
  day?: string;
}

/** The same object for every empty list, so that React sees no change. */
export const NO_ITEMS: readonly EmailListItem[] = [];

/** Items are also found by their signature: a refreshed message is a new record, but often looks the same. */
const MAX_SIGNATURES = 2000;

/**
 * The day and the user's addresses for which the items were built. Today's messages show the time, and the user is
 * called "me".
 */
let builtFor = '';
let itemByRecord = new WeakMap<MessageRow, EmailListItem>();
let itemBySignature = new Map<string, EmailListItem>();
/** The items built for the former day or addresses. Most of them still look the same. */
let formerItems = itemBySignature;

function buildItem(message: MessageRow, sources: ItemSources): EmailListItem | null {
  const signature = buildMessageRowSignature(message);
  const known = itemBySignature.get(signature);
  if (known) return known;
  const item = normalizeEmailItem({ ...sources, message });
  if (!item) return null;
  item.isSuspicious = checkEmailForSuspicious(message.from);
  const former = formerItems.get(signature);
  const kept = former && isDrawnAlike(former, item) ? former : item;
  itemBySignature.set(signature, kept);
  return kept;
}

/** Compares the texts that depend on the day and on the user's addresses. All others are part of the signature. */
const isDrawnAlike = (a: EmailListItem, b: EmailListItem) =>
  a.displayTime === b.displayTime &&
  a.preview === b.preview &&
  a.recipientsSummary === b.recipientsSummary &&
  a.senderSummary === b.senderSummary;

/**
 * Builds the list's items from the message records. A message that looks as before keeps its item object, so its row
 * isn't drawn again.
 */
export function buildEmailItems(sources: ItemSources): readonly EmailListItem[] {
  const { aliases, messages, userAddress, day = getMailDay() } = sources;
  if (!messages?.length) return NO_ITEMS;

  const addresses = aliases.map(({ address }) => address).join();
  const key = `${day}#${userAddress ?? ''}#${addresses}`;
  if (key !== builtFor) {
    builtFor = key;
    itemByRecord = new WeakMap();
    formerItems = itemBySignature;
    itemBySignature = new Map();
  }
  if (itemBySignature.size > MAX_SIGNATURES) itemBySignature.clear();

  const listed = new Set<RowKey>();
  const items: EmailListItem[] = [];
  for (const message of messages) {
    const item = itemByRecord.get(message) ?? buildItem(message, sources);
    if (!item) continue;
    itemByRecord.set(message, item);
    const rowKey = getRowKey(item);
    if (listed.has(rowKey)) continue;
    listed.add(rowKey);
    items.push(item);
  }
  return items;
}
