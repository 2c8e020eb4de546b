export const CODE_LENGTH = 6;

/** One digit or nothing for each box. */
export type CodeBoxes = readonly string[];

export const EMPTY_BOXES: CodeBoxes = Array<string>(CODE_LENGTH).fill('');

export interface CodeEntry {
  boxes: CodeBoxes;
  /** The box that takes the focus; null: none, the last one is done. Absent: it stays where it is. */
  next?: number | null;
}

/** What a text typed or pasted into a box does to all of them. */
export function enterIntoBox(boxes: CodeBoxes, index: number, text: string): CodeEntry {
  const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH - index);
  if (digits === '') return { boxes: boxes.map((digit, box) => (box === index ? '' : digit)) };
  const next = index + digits.length;
  return {
    boxes: boxes.map((digit, box) => digits[box - index] ?? digit),
    next: next < CODE_LENGTH ? next : null,
  };
}
