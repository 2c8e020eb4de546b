/*
 * Plays sequences of events through `reduceChrome` and checks two results: whether the head is
 * folded at the end, and how often the text had to give up its focus.
 */
import { expect, test } from 'vitest';
import { CHROME_AT_START, type ChromeEvent, leavesEditor, reduceChrome } from './chromeState';

test.each<[string, ChromeEvent[], { isCollapsed: boolean; blurs: number }]>([
  ['the caret alone folds nothing', ['editorFocused'], { isCollapsed: false, blurs: 0 }],
  ['the keyboard for the text does', ['editorFocused', 'keyboardShown'], { isCollapsed: true, blurs: 0 }],
  ['so does the text while it is up', ['keyboardShown', 'editorFocused'], { isCollapsed: true, blurs: 0 }],
  ['a keyboard for the subject does not', ['keyboardShown'], { isCollapsed: false, blurs: 0 }],
  [
    'putting the keyboard away ends the typing',
    ['editorFocused', 'keyboardShown', 'keyboardHidden'],
    { isCollapsed: false, blurs: 1 },
  ],
  [
    'a press on the title ends it once, whenever the keyboard follows',
    ['editorFocused', 'keyboardShown', 'headNeeded', 'keyboardHidden', 'editorBlurred'],
    { isCollapsed: false, blurs: 1 },
  ],
  [
    'and typing begins again',
    [
      'editorFocused',
      'keyboardShown',
      'headNeeded',
      'editorBlurred',
      'keyboardHidden',
      'editorFocused',
      'keyboardShown',
    ],
    { isCollapsed: true, blurs: 1 },
  ],
])('%s', (_, events, { isCollapsed, blurs }) => {
  let state = CHROME_AT_START;
  let count = 0;
  for (const event of events) {
    const next = reduceChrome(state, event);
    // Only the step into leaving counts, not the state itself. After a press on the title,
    // `headNeeded` sets `isLeavingEditor` and the count becomes 1; `keyboardHidden` then clears
    // the flag, so the same departure isn't counted twice.
    if (leavesEditor(state, next)) count += 1;
    state = next;
  }
  expect(state.isCollapsed).toBe(isCollapsed);
  expect(count).toBe(blurs);
});
