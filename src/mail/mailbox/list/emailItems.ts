import { getMailDay } from '@/mail/people/mailTime';
import { checkEmailForSuspicious } from '@/mail/people/suspiciousSender';
import type { MessageRow } from '@/mail/records';
import { buildMessageRowSignature } from '../../lists/rowSignature';
import { type EmailListItem, getRowKey, normalizeEmailItem, type RowKey } from '../rows/emailListItem';

interface ItemSources {
  aliases: readonly { address?: string }[];
  messages: readonly MessageRow[] | null | undefined;
  userAddress: string | null | undefined;
  /** As `useMailDay` has it. */
  day?: string;
}

/** One list for all that is empty, so that empty lists are the same list. */
export const NO_ITEMS: readonly EmailListItem[] = [];

/** The newest record of a message may be another object that is drawn alike: its item stays. */
const MAX_SIGNATURES = 2000;

/** What items depend on beside their record: the day, since today's mail shows the time, and who the user is. */
let builtFor = '';
let itemByRecord = new WeakMap<MessageRow, EmailListItem>();
let itemBySignature = new Map<string, EmailListItem>();
/** The items of another day or other addresses: most are drawn the same all the same. */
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

/** Of two items of one signature: only these texts depend on more than the record. */
const isDrawnAlike = (a: EmailListItem, b: EmailListItem) =>
  a.displayTime === b.displayTime &&
  a.preview === b.preview &&
  a.recipientsSummary === b.recipientsSummary &&
  a.senderSummary === b.senderSummary;

/** The rows as the list draws them. A message that looks as before is the very same item, so its row stays as it is. */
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
