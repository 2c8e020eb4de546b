/*
 * Replays lists of events through the reducer from its start state and checks two results: whether
 * the head ends up folded, and how often the text is told to give up its focus. No keyboard or
 * component takes part, so the order of the events in a row is the whole input.
 */
import { expect, test } from 'vitest';
import { HEAD_AT_START, type HeadEvent, leavesEditor, reduceHead } from './foldingHead';

test.each<[string, HeadEvent[], { isCollapsed: boolean; blurs: number }]>([
  ['the focused text alone does not fold the head', ['editorFocused'], { isCollapsed: false, blurs: 0 }],
  [
    'the keyboard that opens for the text folds it',
    ['editorFocused', 'keyboardShown'],
    { isCollapsed: true, blurs: 0 },
  ],
  [
    'focusing the text while the keyboard is open folds it',
    ['keyboardShown', 'editorFocused'],
    { isCollapsed: true, blurs: 0 },
  ],
  ['the keyboard that opens for the subject does not', ['keyboardShown'], { isCollapsed: false, blurs: 0 }],
  [
    'closing the keyboard unfolds the head and takes the focus from the text',
    ['editorFocused', 'keyboardShown', 'keyboardHidden'],
    { isCollapsed: false, blurs: 1 },
  ],
  [
    'a press on the title does so once, also when the keyboard closes later',
    ['editorFocused', 'keyboardShown', 'headNeeded', 'keyboardHidden', 'editorBlurred'],
    { isCollapsed: false, blurs: 1 },
  ],
  [
    'typing again after that folds the head again',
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
  let state = HEAD_AT_START;
  let count = 0;
  for (const event of events) {
    const next = reduceHead(state, event);
    // Counts only the step on which isLeavingEditor turns from false to true, so the old state
    // must still be at hand here. After 'headNeeded' raised the flag, 'keyboardHidden' lowers it
    // again, and the count stays 1.
    if (leavesEditor(state, next)) count += 1;
    state = next;
  }
  expect(state.isCollapsed).toBe(isCollapsed);
  expect(count).toBe(blurs);
});
