import { decodeText } from '@/html/characterReferences';
import { MarkupReader } from '@/html/markup';

export interface SummaryListItem {
  /** Stays the same while the item's text is still growing. */
  id: string;
  text: string;
}

/** Removes the tags, also one of which only the beginning has arrived. */
function clean(html: string): string {
  const lastTag = html.lastIndexOf('<');
  const whole = lastTag > html.lastIndexOf('>') ? html.slice(0, lastTag) : html;
  return decodeText(whole.replace(/<[^<>]+>/g, '')).trim();
}

interface SummaryText {
  items: SummaryListItem[];
  /** The whole text of a summary that isn't a list. */
  plainText: string;
}

/** Reads a summary as far as it has arrived. Its last item may still grow. */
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

/** Whether the text's first letter belongs to a script that runs from right to left. */
export const isReadFromRight = (text: string): boolean =>
  /^\P{L}*[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/u.test(text);

/** The summary as it is copied: one line for each point. */
export function getSummaryPlainText(html: string): string {
  const { items, plainText } = readSummaryText(html);
  return items.length > 0 ? items.map(({ text }) => text).join('\n') : plainText;
}

export const REVEAL_MIN_STEP = 4;
const REVEAL_STEP_FRACTION = 0.08;
export const REVEAL_TICK_MS = 32;

/** How many characters are shown after the next tick. */
export const revealFurther = (revealed: number, total: number): number =>
  Math.min(total, revealed + Math.max(REVEAL_MIN_STEP, Math.ceil((total - revealed) * REVEAL_STEP_FRACTION)));

interface ShownItem extends SummaryListItem {
  shown: string;
}

/** The items that the first `revealed` characters reach, each cut where these end. */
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
