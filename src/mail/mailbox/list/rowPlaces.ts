import type { EmailListItem } from '../rows/emailListItem';
import { getRowHeight, ROW_HEIGHT } from '../rows/rowSize';

export type CodeFinder = (item: EmailListItem) => string | undefined;

/** The positions of a list's rows, measured from its upper edge. */
export interface RowPlaces {
  /** For the index after the last row it returns the end of the list. */
  getTop: (index: number) => number;
  /** The index of the row at this position, or of the nearest one. */
  findRow: (height: number) => number;
  /** The verification code that the row offers for copying. Such a row is higher. */
  getCode: (index: number) => string | undefined;
  /** Rows that were not looked at yet count as plain ones. */
  getListHeight: () => number;
}

/**
 * Looks for a code in a message only when its row comes near the visible part. Searching thousands of messages at once
 * would take too long.
 */
export function placeRows(items: readonly EmailListItem[], findCode: CodeFinder): RowPlaces {
  const codes: (string | undefined)[] = [];
  const tops = [0];
  const placeNext = () => {
    const item = items[codes.length]!;
    const code = findCode(item);
    codes.push(code);
    tops.push(tops.at(-1)! + getRowHeight(item.attachments, code));
  };
  return {
    getTop(index) {
      while (codes.length < index) placeNext();
      return tops[index]!;
    },
    findRow(height) {
      while (codes.length < items.length && tops.at(-1)! <= height) placeNext();
      let first = 0;
      let last = Math.max(0, codes.length - 1);
      while (first < last) {
        const middle = Math.ceil((first + last) / 2);
        if (tops[middle]! <= height) first = middle;
        else last = middle - 1;
      }
      return first;
    },
    getCode(index) {
      while (codes.length <= index) placeNext();
      return codes[index];
    },
    getListHeight: () => tops.at(-1)! + (items.length - codes.length) * ROW_HEIGHT,
  };
}
