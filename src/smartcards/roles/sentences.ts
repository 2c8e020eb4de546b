/** A sentence or a line, whichever is shorter. */
export interface Sentence {
  start: number;
  /** The position behind the full stop. */
  end: number;
}

/** Abbreviations, whose full stop ends no sentence: "Ref. 48291337", "Tel. 030 …". */
const ABBREVIATIONS: ReadonlySet<string> = new Set(
  `
    nr no nos ref réf tel tél fax art n nº num núm núms str st inc ltd dr mr mrs ms mme sr sra bzw ca max min std
    approx ext
    acct cust conf kl dep arr abf ank mo tu we th fr sa su mon tue wed thu fri sat sun di mi do so lun mar mer jeu ven
    sam dim
    jan feb apr jun jul aug sep sept oct okt nov dec dez janv févr avr juil août déc a p m am pm г ул д р тел руб янв
    февр
    апр авг сент окт нояб дек čj č tř ul pl al cap cp bus env vs
  `
    .trim()
    .split(/\s+/),
);

/** Whether a full stop ends a sentence. It doesn't behind an abbreviation or an ordinal number: "12. März". */
const endsWord = (text: string, stop: number): boolean => {
  const [, letters, digits] =
    /(?:(\p{L}+)|(?<!\d)(\d{1,2}))$/u.exec(text.slice(Math.max(0, stop - 8), stop)) ?? [];
  return !digits && !(letters && (ABBREVIATIONS.has(letters) || letters.endsWith('nr')));
};

/** Splits a text into sentences, which cover everything but blanks. The text has to be prepared with `foldCase`. */
export function listSentences(text: string): Sentence[] {
  const sentences: Sentence[] = [];
  let start = 0;
  const add = (end: number) => {
    if (text.slice(start, end).trim()) sentences.push({ start, end });
    start = end;
  };
  for (const { 0: mark, index } of text.matchAll(/\n|[!?]+(?=\s)|[。！？।]|\.(?=[^\S\n])/g)) {
    if (mark !== '.' || endsWord(text, index)) add(index + mark.length);
  }
  add(text.length);
  return sentences;
}
