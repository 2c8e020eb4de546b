import type { EmailListItem } from '../rows/emailListItem';
import { getRowHeight, ROW_HEIGHT } from '../rows/rowSize';

export type CodeFinder = (item: EmailListItem) => string | undefined;

/** Where the rows of a list lie, counted from its upper edge. */
export interface RowPlaces {
  /** Of the row that would follow the last one, too: there the list ends. */
  getTop: (index: number) => number;
  /** The row at a height, or the nearest. */
  findRow: (height: number) => number;
  /** What a row offers for copying. It makes the row higher. */
  getCode: (index: number) => string | undefined;
  /** Rows that nobody has come near count as plain ones. */
  getListHeight: () => number;
}

/** Looks at a row when somebody comes near it: to search thousands of letters for codes would take time. */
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
