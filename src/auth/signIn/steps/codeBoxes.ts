export const CODE_LENGTH = 6;

/** One digit for each box, '' where it is empty. */
type CodeBoxes = readonly string[];

export const EMPTY_BOXES: CodeBoxes = Array<string>(CODE_LENGTH).fill('');

export interface CodeEntry {
  boxes: CodeBoxes;
  /** The box that gets the focus. Null: the last box is filled, and none has the focus. Absent: the focus stays. */
  next?: number | null;
}

/** Spreads a typed or pasted text over this box and those after it. */
export function enterIntoBox(boxes: CodeBoxes, index: number, text: string): CodeEntry {
  const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH - index);
  if (digits === '') return { boxes: boxes.map((digit, box) => (box === index ? '' : digit)) };
  const next = index + digits.length;
  return {
    boxes: boxes.map((digit, box) => digits[box - index] ?? digit),
    next: next < CODE_LENGTH ? next : null,
  };
}
