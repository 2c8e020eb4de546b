/**
 * Words with the same conditions. `mayFollow` and `mayPrecede` check the character in front of a word and behind it,
 * which is empty at the edge of the text.
 */
export interface WordGroup {
  /**
   * The words in lower case, separated by commas. An asterisk stands for any number of letters, so that one entry
   * covers every ending. A question mark stands for one character.
   */
  words: string;
  mayFollow?: (neighbour: string) => boolean;
  mayPrecede?: (neighbour: string) => boolean;
}

export interface FoundWord {
  start: number;
  end: number;
  /** Where the letters of the last asterisk begin; without an asterisk, the end of the word. */
  stemEnd: number;
}

/** A set of words to search for. The searched text has to be prepared with `foldCase`. */
export interface Vocabulary {
  /** The word that begins at this place. */
  matchAt: (text: string, start: number) => FoundWord | null;
  /** The first word that begins at or after `from`. */
  find: (text: string, from?: number) => FoundWord | null;
  /** Whether the text has one of the words. This is faster than `find`. */
  isIn: (text: string) => boolean;
}

const isLetter = (character: string): boolean => /\p{L}/u.test(character);
const isNumeric = (character: string): boolean => /\p{N}/u.test(character);
const isAsciiWordCharacter = (character: string): boolean => /\w/.test(character);

export const isEdge = (neighbour: string) => neighbour === '';
export const noLetter = (neighbour: string) => !isLetter(neighbour);
export const noAsciiWord = (neighbour: string) => !isAsciiWordCharacter(neighbour);
export const noLetterOrNumber = (neighbour: string) => !isLetter(neighbour) && !isNumeric(neighbour);

/**
 * Converts to lower case without moving any character: `toLowerCase` would turn the Turkish capital İ into two. The
 * Turkish ı becomes i as well, because both have the capital I.
 */
export const foldCase = (text: string): string => text.replace(/[İı]/g, 'i').replace(/ſ/g, 's').toLowerCase();

const characterAt = (text: string, index: number): string => {
  const code = text.codePointAt(index);
  return code === undefined ? '' : String.fromCodePoint(code);
};

function characterBefore(text: string, index: number): string {
  const isPair = index > 1 && characterAt(text, index - 2).length === 2;
  return text.slice(index - (isPair ? 2 : 1), index);
}

function skipLetters(text: string, from: number): number {
  let end = from;
  while (isLetter(characterAt(text, end))) end += characterAt(text, end).length;
  return end;
}

function startsWithPart(text: string, start: number, part: string): boolean {
  const gap = part.indexOf('?');
  if (gap === -1) return text.startsWith(part, start);
  return text.startsWith(part.slice(0, gap), start) && text.startsWith(part.slice(gap + 1), start + gap + 1);
}

/** `parts` is the word, split at its asterisks. */
function matchParts(text: string, start: number, parts: readonly string[]): FoundWord | null {
  let end = start;
  let stemEnd = start;
  for (let index = 0; index < parts.length; index += 1) {
    stemEnd = end;
    if (index > 0) end = skipLetters(text, end);
    if (!startsWithPart(text, end, parts[index]!)) return null;
    end += parts[index]!.length;
  }
  return { start, end, stemEnd: parts.length > 1 ? stemEnd : end };
}

interface VocabularyWord extends Omit<WordGroup, 'words'> {
  /** The word up to its first asterisk or question mark. */
  beginning: string;
  /** Its second character, if it has one. */
  second: number | undefined;
  parts: readonly string[];
}

function matchWord(
  text: string,
  start: number,
  { parts, mayFollow, mayPrecede }: VocabularyWord,
): FoundWord | null {
  const word = matchParts(text, start, parts);
  if (!word) return null;
  if (mayFollow && !mayFollow(characterBefore(text, start))) return null;
  return mayPrecede && !mayPrecede(characterAt(text, word.end)) ? null : word;
}

/** The words of a vocabulary in their order, and the same by their first character. */
class WordIndex {
  readonly words: VocabularyWord[] = [];
  readonly byInitial = new Map<number, VocabularyWord[]>();

  constructor(groups: readonly WordGroup[]) {
    for (const { words, ...group } of groups) {
      for (const word of foldCase(words).trim().replace(/\s+/g, ' ').split(/, ?/))
        if (word) this.add(word, group);
    }
  }

  private add(word: string, group: Omit<WordGroup, 'words'>): void {
    const end = word.search(/[*?]/);
    const beginning = end === -1 ? word : word.slice(0, end);
    const entry = {
      beginning,
      second: beginning.length > 1 ? beginning.charCodeAt(1) : undefined,
      parts: word.split('*'),
      ...group,
    };
    this.words.push(entry);
    const initial = word.charCodeAt(0);
    const known = this.byInitial.get(initial);
    if (known) known.push(entry);
    else this.byInitial.set(initial, [entry]);
  }

  /** The first word that begins at or after `from`, and in front of `until`. */
  find(text: string, from = 0, until = text.length): FoundWord | null {
    for (let start = from; start < until; start += 1) {
      const words = this.byInitial.get(text.charCodeAt(start));
      if (!words) continue;
      const next = text.charCodeAt(start + 1);
      for (let index = 0; index < words.length; index += 1) {
        // The second character rules out most words quickly.
        const { second } = words[index]!;
        const word = second === next || second === undefined ? matchWord(text, start, words[index]!) : null;
        if (word) return word;
      }
    }
    return null;
  }

  isIn(text: string): boolean {
    // The engine's own search is fast, but in a short text starting it for every word takes longer than one pass.
    if (text.length < this.words.length) return this.find(text) !== null;
    return this.words.some((word) => {
      let start = text.indexOf(word.beginning);
      while (start !== -1 && !matchWord(text, start, word)) start = text.indexOf(word.beginning, start + 1);
      return start !== -1;
    });
  }
}

/**
 * Builds a search for many words at once. If several words match at one place, the first one in `groups` counts. The
 * index is built on first use, because building it would delay the start of the application.
 */
export function createVocabulary(groups: readonly WordGroup[]): Vocabulary {
  let index: WordIndex | undefined;
  const getIndex = () => {
    index ??= new WordIndex(groups);
    return index;
  };
  return {
    matchAt: (text, start) => getIndex().find(text, start, start + 1),
    find: (text, from) => getIndex().find(text, from),
    isIn: (text) => getIndex().isIn(text),
  };
}

/** Where the last of the words ends; 0 if the text has none. */
export function findLastEnd(text: string, words: Vocabulary | undefined): number {
  let end = 0;
  for (let word = words?.find(text); word; word = words?.find(text, word.start + 1))
    end = Math.max(end, word.end);
  return end;
}
