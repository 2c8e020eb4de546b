import { MarkupReader } from '@/html/markup';
import { decodeText } from '@/html/references';

export interface SummaryListItem {
  /** Stays the same while the item is still being received. */
  id: string;
  text: string;
}

/** A tag that is still being received shows nothing. */
function clean(html: string): string {
  const lastTag = html.lastIndexOf('<');
  const whole = lastTag > html.lastIndexOf('>') ? html.slice(0, lastTag) : html;
  return decodeText(whole.replace(/<[^<>]+>/g, '')).trim();
}

export interface SummaryText {
  items: SummaryListItem[];
  /** Of a summary that is no list. */
  plainText: string;
}

/** What a summary says, as far as it has arrived. Its last item may still grow. */
export function readSummaryText(html: string): SummaryText {
  const items: SummaryListItem[] = [];
  const add = (part: string) => {
    const text = clean(part);
    if (text) items.push({ id: `item-${items.length}`, text });
  };
  const reader = new MarkupReader(html);
  let start = -1;
  while (reader.next()) {
    if (reader.name !== 'li') continue;
    if (reader.kind === 'open' && start === -1) start = reader.end;
    else if (reader.kind === 'close' && start !== -1) {
      add(html.slice(start, reader.start));
      start = -1;
    }
  }
  if (start !== -1) add(html.slice(start));
  return { items, plainText: items.length > 0 ? '' : clean(html) };
}

/** Whether its first letter belongs to a script that is read from the right. */
export const isReadFromRight = (text: string): boolean =>
  /^\P{L}*[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/u.test(text);

/** For the clipboard: a line for each point. */
export function getSummaryPlainText(html: string): string {
  const { items, plainText } = readSummaryText(html);
  return items.length > 0 ? items.map(({ text }) => text).join('\n') : plainText;
}

export const REVEAL_MIN_STEP = 4;
const REVEAL_STEP_FRACTION = 0.08;
export const REVEAL_TICK_MS = 32;

/** How many characters show after the next tick. */
export const revealFurther = (revealed: number, total: number): number =>
  Math.min(total, revealed + Math.max(REVEAL_MIN_STEP, Math.ceil((total - revealed) * REVEAL_STEP_FRACTION)));

export interface ShownItem extends SummaryListItem {
  shown: string;
}

/** The items as far as their characters are revealed, in their order. */
export function revealItems(items: readonly SummaryListItem[], revealed: number): ShownItem[] {
  const shown: ShownItem[] = [];
  let left = revealed;
  for (const item of items) {
    if (left <= 0) break;
    shown.push({ ...item, shown: item.text.slice(0, left) });
    left -= item.text.length;
  }
  return shown;
}
