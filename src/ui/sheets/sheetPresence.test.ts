/*
 * Checks the order in which a sheet's presence calls its stage and resolves its promises. A fake
 * stage writes each call into a diary, and each case plays a series of requests and animation
 * reports, whose diary is then compared as a whole.
 */
import { expect, test } from 'vitest';
import { createSheetPresence } from './sheetPresence';

/** A sheet whose animations end when the test reports it. */
function createSheet() {
  const diary: string[] = [];
  const sheet = createSheetPresence({
    open: (index) => diary.push(`open ${index}`),
    moveTo: (index) => diary.push(`move ${index}`),
    hide: () => diary.push('hide'),
    end: () => diary.push('end'),
  });
  /** Notes when the promise resolves. */
  const note = (what: string, answer: Promise<void>) => answer.then(() => diary.push(what));
  return { sheet, diary, note };
}

type Sheet = ReturnType<typeof createSheet>;

// Each case acts synchronously, so the notes of resolved promises come after all stage calls in
// the diary, even if a promise was answered earlier.
test.each<[string, (sheet: Sheet) => void, string[]]>([
  [
    'opened, moved and closed',
    ({ sheet, note }) => {
      note('presented', sheet.present(0));
      sheet.sheetStands();
      sheet.present(1);
      note('dismissed', sheet.dismiss());
      sheet.sheetHasGone();
      // A repeated report finds the sheet closed and must not add a second `end`.
      sheet.sheetHasGone();
    },
    ['open 0', 'move 1', 'hide', 'end', 'presented', 'dismissed'],
  ],
  [
    'closed by the user',
    ({ sheet, note }) => {
      note('presented', sheet.present(0));
      // The sheet goes before it ever stood, yet the promise of `present` must still resolve.
      sheet.sheetHasGone();
      sheet.dismiss();
    },
    ['open 0', 'end', 'presented'],
  ],
  [
    'opened again while it closes',
    ({ sheet, note }) => {
      sheet.present(0);
      sheet.sheetStands();
      note('dismissed', sheet.dismiss());
      // Only remembers index 1 for now. The sheet opens there after `end`.
      note('presented again', sheet.present(1));
      sheet.sheetHasGone();
      sheet.sheetStands();
    },
    ['open 0', 'hide', 'end', 'open 1', 'dismissed', 'presented again'],
  ],
  [
    'held by a finger when it is dismissed',
    ({ sheet }) => {
      sheet.present(0);
      sheet.dismiss();
      // Standing while closing means that the sheet was held, so `hide` is repeated.
      sheet.sheetStands();
      sheet.sheetHasGone();
    },
    ['open 0', 'hide', 'hide', 'end'],
  ],
  [
    'caught by a finger while it closes, and dismissed again',
    ({ sheet }) => {
      sheet.present(0);
      sheet.sheetStands();
      sheet.dismiss();
      sheet.dismiss();
      sheet.sheetHasGone();
    },
    ['open 0', 'hide', 'hide', 'end'],
  ],
  [
    'unmounted with its screen',
    ({ sheet, note }) => {
      note('presented', sheet.present(0));
      // Resolves the pending promise without `end`, and the report that follows is ignored.
      sheet.abandon();
      sheet.sheetHasGone();
    },
    ['open 0', 'presented'],
  ],
])('a sheet %s', async (_, act, expected) => {
  const sheet = createSheet();
  act(sheet);
  // Lets the pending promise callbacks write their notes before the comparison.
  await new Promise(setImmediate);
  expect(sheet.diary).toEqual(expected);
});
