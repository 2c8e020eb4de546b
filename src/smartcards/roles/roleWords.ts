import { foldCase } from '../wordSearch';

/** A word in a text that tells the role of a number or date near it. */
export interface RoleWord<Role extends string> {
  role: Role;
  start: number;
  end: number;
}

interface Entry<Role extends string> {
  /** One word or several. */
  text: string;
  role: Role;
  /** Whether any ending may follow. */
  isStem: boolean;
}

/** Whether a character is a digit or a letter of a script that puts blanks between words. */
const isWordCode = (code: number): boolean =>
  code < 0x80
    ? (code > 0x60 && code < 0x7b) || (code > 0x2f && code < 0x3a)
    : (code > 0xbf && code < 0x530 && code !== 0xd7 && code !== 0xf7) || (code > 0x1dff && code < 0x2000);

const skipWord = (text: string, from: number): number => {
  let end = from;
  while (isWordCode(text.charCodeAt(end))) end += 1;
  return end;
};

/** Stems are indexed by this many letters. */
const KEY_LENGTH = 3;
/** Endings by fewer, because "nr" is one. */
const ENDING_KEY_LENGTH = 2;

/** An index of the words, so that each position of a text is compared with only a few of them. */
class WordIndex<Role extends string> {
  /** Whole words and phrases, by their first word. */
  readonly words = new Map<string, Entry<Role>[]>();
  /** Stems, by their first letters. */
  readonly stems = new Map<string, Entry<Role>[]>();
  /** Endings of longer words, by their last letters. */
  readonly endings = new Map<string, Entry<Role>[]>();
  /** Words of scripts without blanks, by their first character. They may begin anywhere in a text. */
  readonly free = new Map<number, Entry<Role>[]>();

  constructor(lists: Record<Role, string>) {
    for (const role of Object.keys(lists) as Role[]) {
      for (const word of foldCase(lists[role]).replace(/\s+/g, ' ').split(',')) this.add(word.trim(), role);
    }
  }

  private add(word: string, role: Role): void {
    if (!word) return;
    const isEnding = word.charCodeAt(0) === 42;
    const isStem = word.charCodeAt(word.length - 1) === 42;
    const text = word.slice(isEnding ? 1 : 0, isStem ? -1 : undefined);
    const entry = { text, role, isStem };
    const firstEnd = skipWord(text, 0);
    if (firstEnd === 0) addTo(this.free, text.charCodeAt(0), entry);
    else if (isStem && firstEnd === text.length) addTo(this.stems, text.slice(0, KEY_LENGTH), entry);
    else addTo(this.words, text.slice(0, firstEnd), entry);
    if (isEnding && !isStem) addTo(this.endings, text.slice(-ENDING_KEY_LENGTH), entry);
  }
}

function addTo<Key, Value>(map: Map<Key, Value[]>, key: Key, value: Value): void {
  const known = map.get(key);
  if (known) known.push(value);
  else map.set(key, [value]);
}

/** The longest entry that matches at `start`, or `known` if none is longer. */
function findLongest<Role extends string>(
  entries: readonly Entry<Role>[] | undefined,
  folded: string,
  start: number,
  known?: RoleWord<Role>,
): RoleWord<Role> | undefined {
  if (!entries) return known;
  let best = known;
  for (let index = 0; index < entries.length; index += 1) {
    const { text, role, isStem } = entries[index]!;
    const end = start + text.length;
    if ((best && end <= best.end) || !folded.startsWith(text, start)) continue;
    const isWhole = !isWordCode(folded.charCodeAt(end)) || !isWordCode(text.charCodeAt(text.length - 1));
    if (isWhole || isStem) best = { role, start, end: isStem ? skipWord(folded, end) : end };
  }
  return best;
}

/** Finds an entry at the end of a longer word: "nummer" in "Kundennummer". */
function findEnding<Role extends string>(
  entries: readonly Entry<Role>[] | undefined,
  word: string,
  end: number,
): RoleWord<Role> | undefined {
  const entry = entries?.find(({ text }) => word.endsWith(text));
  return entry && { role: entry.role, start: end - entry.text.length, end };
}

/** Finds the words that tell roles, from left to right. The text has to be prepared with `foldCase`. */
type RoleFinder<Role extends string> = (folded: string) => RoleWord<Role>[];

/**
 * `lists` has the words of each role, separated by commas. An asterisk behind a word allows any ending; one in front
 * allows the word to end a longer one. If several words match, the longest counts.
 */
export function createRoleWords<Role extends string>(lists: Record<Role, string>): RoleFinder<Role> {
  let index: WordIndex<Role> | undefined;
  return (folded) => {
    // The index is built on first use, because building it would delay the start of the application.
    index ??= new WordIndex(lists);
    const { words, stems, endings, free } = index;
    const found: RoleWord<Role>[] = [];
    for (let start = 0; start < folded.length; ) {
      const code = folded.charCodeAt(start);
      let best: RoleWord<Role> | undefined;
      let end = start + 1;
      if (isWordCode(code)) {
        end = skipWord(folded, start);
        const word = folded.slice(start, end);
        best = findLongest(words.get(word), folded, start);
        best = findLongest(stems.get(word.slice(0, KEY_LENGTH)), folded, start, best);
        best ??= findEnding(endings.get(word.slice(-ENDING_KEY_LENGTH)), word, end);
      } else if (code > 0x7f) best = findLongest(free.get(code), folded, start);
      if (best) found.push(best);
      start = best?.end ?? end;
    }
    return found;
  };
}

/** The words between two positions. `words` has to be in the order of the text. */
export function wordsBetween<Role extends string>(
  words: readonly RoleWord<Role>[],
  start: number,
  end: number,
): readonly RoleWord<Role>[] {
  let first = 0;
  for (let behind = words.length; first < behind; ) {
    const middle = (first + behind) >> 1;
    if (words[middle]!.start < start) first = middle + 1;
    else behind = middle;
  }
  let next = first;
  while (next < words.length && words[next]!.end <= end) next += 1;
  return words.slice(first, next);
}
