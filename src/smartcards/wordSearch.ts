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

interface IndexedWord extends Omit<WordGroup, 'words'> {
  /** The word's second character, which rules out most positions quickly; absent if any character may stand there. */
  second: number | undefined;
  parts: string[];
}

/**
 * Builds a search that passes over the text once, however many words it has. If several words match, the first one in
 * `groups` counts.
 */
export function createVocabulary(groups: readonly WordGroup[]): Vocabulary {
  const byInitial = new Map<number, IndexedWord[]>();
  for (const { words, ...group } of groups) {
    for (const word of foldCase(words).trim().replace(/\s+/g, ' ').split(/, ?/)) {
      const initial = word.charCodeAt(0);
      const second = /^.[^*?]/.test(word) ? word.charCodeAt(1) : undefined;
      const { mayFollow, mayPrecede } = group;
      const entry = { second, parts: word.split('*'), mayFollow, mayPrecede };
      byInitial.set(initial, [...(byInitial.get(initial) ?? []), entry]);
    }
  }

  const matchAt = (text: string, start: number): FoundWord | null => {
    const words = byInitial.get(text.charCodeAt(start));
    if (!words) return null;
    const next = text.charCodeAt(start + 1);
    for (let index = 0; index < words.length; index += 1) {
      const { second, parts, mayFollow, mayPrecede } = words[index]!;
      if (second !== undefined && second !== next) continue;
      const word = matchParts(text, start, parts);
      if (!word) continue;
      if (mayFollow && !mayFollow(characterBefore(text, start))) continue;
      if (mayPrecede && !mayPrecede(characterAt(text, word.end))) continue;
      return word;
    }
    return null;
  };

  return {
    matchAt,
    find(text, from = 0) {
      for (let start = from; start < text.length; start += 1) {
        const word = matchAt(text, start);
        if (word) return word;
      }
      return null;
    },
  };
}

/** Where the last of the words ends; 0 if the text has none. */
export function findLastEnd(text: string, words: Vocabulary | undefined): number {
  let end = 0;
  for (let word = words?.find(text); word; word = words?.find(text, word.start + 1))
    end = Math.max(end, word.end);
  return end;
}
