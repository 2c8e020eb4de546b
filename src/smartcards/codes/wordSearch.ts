/** Words that are looked for together. Neighbours are the characters beside a word, empty at the edge of the text. */
export interface WordGroup {
  /** In lower case, separated by commas. */
  words: string;
  /** Also takes the letters that follow, so that one entry stands for every ending. */
  isStem?: boolean;
  mayFollow?: (neighbour: string) => boolean;
  mayPrecede?: (neighbour: string) => boolean;
}

export interface FoundWord {
  start: number;
  end: number;
  /** Where the letters begin that a stem takes. */
  stemEnd: number;
}

/** Every text has to be prepared with `foldCase`. */
export interface Vocabulary {
  /** The word that begins at this place. */
  matchAt: (text: string, start: number) => FoundWord | null;
  /** The first word that begins at or after `from`. */
  find: (text: string, from?: number) => FoundWord | null;
}

export const isLetter = (character: string): boolean => /\p{L}/u.test(character);
const isNumeric = (character: string): boolean => /\p{N}/u.test(character);
const isAsciiWordCharacter = (character: string): boolean => /\w/.test(character);

export const noLetter = (neighbour: string) => !isLetter(neighbour);
export const noAsciiWord = (neighbour: string) => !isAsciiWordCharacter(neighbour);
export const noLetterOrNumber = (neighbour: string) => !isLetter(neighbour) && !isNumeric(neighbour);

/** Lower case in which every character keeps its place: the Turkish capital İ would else become two. */
export const foldCase = (text: string): string => text.replaceAll('İ', 'i').toLowerCase();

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

/** Looks at each place of a text once, whatever the number of words. Earlier groups and words come first. */
export function createVocabulary(groups: readonly WordGroup[]): Vocabulary {
  const byInitial = new Map<string, (Omit<WordGroup, 'words'> & { word: string })[]>();
  for (const { words, ...group } of groups) {
    for (const word of words.trim().split(/,\s*/)) {
      const initial = word.charAt(0);
      byInitial.set(initial, [...(byInitial.get(initial) ?? []), { word, ...group }]);
    }
  }

  const matchAt = (text: string, start: number): FoundWord | null => {
    for (const { word, isStem, mayFollow, mayPrecede } of byInitial.get(text.charAt(start)) ?? []) {
      if (!text.startsWith(word, start)) continue;
      const stemEnd = start + word.length;
      const end = isStem ? skipLetters(text, stemEnd) : stemEnd;
      if (mayFollow && !mayFollow(characterBefore(text, start))) continue;
      if (mayPrecede && !mayPrecede(characterAt(text, end))) continue;
      return { start, end, stemEnd };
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
