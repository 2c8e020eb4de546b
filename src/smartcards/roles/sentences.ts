/** A piece of a text with one statement: at most a line. */
export interface Sentence {
  start: number;
  /** Behind its full stop. */
  end: number;
}

/** "Ref. 48291337", "Tel. 030 …": what follows belongs to the word. */
const ABBREVIATIONS: ReadonlySet<string> = new Set(
  `
    nr no nos ref réf tel tél fax art n nº num núm núms str st inc ltd dr mr mrs ms mme sr sra bzw ca max min std
    approx ext
    acct cust conf dep arr abf ank mo tu we th fr sa su mon tue wed thu fri sat sun di mi do so lun mar mer jeu ven
    sam dim
    jan feb apr jun jul aug sep sept oct okt nov dec dez janv févr avr juil août déc a p m am pm г ул д р тел руб янв
    февр
    апр авг сент окт нояб дек čj č tř ul pl al cap cp bus env vs
  `
    .trim()
    .split(/\s+/),
);

/** Behind one or two digits stands the full stop of an ordinal: "12. März". */
const endsWord = (text: string, stop: number): boolean => {
  const [, letters, digits] =
    /(?:(\p{L}+)|(?<!\d)(\d{1,2}))$/u.exec(text.slice(Math.max(0, stop - 8), stop)) ?? [];
  return !digits && !(letters && ABBREVIATIONS.has(letters));
};

/** `text` is prepared with `foldCase`. Together the sentences cover it, but for blanks between them. */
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
