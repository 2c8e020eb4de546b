import { getAttribute } from '@/html/characterReferences';
import { MarkupReader } from '@/html/markup';
import { readRules } from '@/html/styleSheet';

export const HIDING_STYLE =
  /display\s*:\s*none|visibility\s*:\s*hidden|opacity\s*:\s*0(?:\.0+)?\s*(?:[;!]|$)/i;
/** Nothing weaker shows an element that its own tag hides. */
const SHOWING_STYLE = /display\s*:\s*(?!none)[\w-]+\s*!\s*important/i;

/** The widths of phones, upright and on their side. */
const PHONE_WIDTHS = { min: 480, max: 320 };

/** Whether the styles of this group can apply on a phone. */
const isForPhones = (group: string): boolean =>
  !/\bprint\b/i.test(group) &&
  Array.from(group.matchAll(/(min|max)-(?:device-)?width\s*:\s*(\d+)px/gi)).every(([, bound, width]) =>
    /min/i.test(bound!) ? Number(width) <= PHONE_WIDTHS.min : Number(width) >= PHONE_WIDTHS.max,
  );

/** A class or an id in a selector, in any of its spellings. */
const NAME = /[.#]([\w-]+)|\[(?:class|id)[~*^$|]?=\s*["']?([\w-]+)/gi;

const readName = (part: string): string | undefined => {
  const found = Array.from(part.matchAll(NAME)).at(-1);
  return found && (found[1] ?? found[2]);
};

/** The classes and ids of what the message's styles show on phones. */
function readShown(html: string) {
  const pictures = new Set<string>();
  /** Elements in which all pictures are shown. */
  const blocks = new Set<string>();
  const reader = new MarkupReader(html);
  while (reader.next()) {
    if (reader.name !== 'style' || reader.rawTextEnd === -1) continue;
    readRules(html.slice(reader.end, reader.rawTextEnd), (selectors, declarations, group) => {
      if (!SHOWING_STYLE.test(declarations) || !isForPhones(group)) return;
      for (const selector of selectors.split(',')) {
        const parts = selector.trim().split(/[\s>+~]+/);
        const last = parts.pop()!;
        if (!/^(?:img|[*.#[])/i.test(last)) continue;
        const name = readName(last);
        const block = name ? undefined : parts.map(readName).filter(Boolean).at(-1);
        if (name) pictures.add(name);
        else if (block) blocks.add(block);
      }
    });
  }
  return { pictures, blocks };
}

/**
 * Newsletters have pictures for phones only: their tags hide them, for mail programs that know no styles, and the
 * message's styles show them on narrow screens. Returns where the tags of such pictures begin. A style for all pictures
 * doesn't count, because it also names the trackers.
 */
export function findPhonePictures(html: string): ReadonlySet<number> {
  const found = new Set<number>();
  const { pictures, blocks } = readShown(html);
  if (pictures.size + blocks.size === 0) return found;
  const reader = new MarkupReader(html);
  const isIn = (names: ReadonlySet<string>) =>
    `${getAttribute(reader, 'class')} ${getAttribute(reader, 'id')}`
      .split(/\s+/)
      .some((name) => names.has(name));
  /** The hidden element around the reader's place in which all pictures are shown. */
  let block: { name: string; depth: number } | undefined;
  while (reader.next()) {
    const { kind, name, start } = reader;
    if (block?.name === name) {
      block.depth += kind === 'open' ? 1 : -1;
      if (block.depth === 0) block = undefined;
    }
    if (kind !== 'open') continue;
    if (name === 'img') {
      if (block || isIn(pictures)) found.add(start);
    } else if (!block && HIDING_STYLE.test(getAttribute(reader, 'style') ?? '') && isIn(blocks)) {
      block = { name, depth: 1 };
    }
  }
  return found;
}
