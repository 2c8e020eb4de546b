/*
 * Tests how the editor's state machine keeps the text of the page and that of the composer the
 * same. A table checks `mergeEdits` alone, a second one feeds lists of events to `stepEditor` and
 * compares the commands as short strings. The last test plays page, composer and clock itself,
 * with messages queued in both directions, and lets them act in random order. Afterwards both
 * sides must hold one text with everything in it.
 */
import { expect, test } from 'vitest';
import {
  getComposerSignatureBlockContent,
  insertComposerSignatureBlock,
} from '@/mail/outbox/html/signatureBlock';
import { createDice } from '@/testing/dice';
import {
  type EditorCommand,
  type EditorEvent,
  type EditorState,
  startEditor,
  stepEditor,
} from './editorBridge';
import { mergeEdits } from './mergeEdits';
import type { PageMessage } from './protocol';

// Where both sides changed the same place, the typed text wins: 'abc' typed as 'aXc' and changed
// to 'aYc' gives 'aXc'. Changes of length add up: 'aaa' with one letter typed and one removed
// stays 'aaa'.
test.each([
  ['<p>a</p>', '<p>ab</p>', '<p>a</p>S', '<p>ab</p>S'],
  ['<p>a</p>', '<p>a</p><p>b</p>', '<p>a</p>S', '<p>a</p><p>b</p>S'],
  ['<p>a</p>S', '<p></p>S', '<p>a</p>T', '<p></p>T'],
  ['<p>a</p><p>b</p>', '<p>a</p><p>bc</p>', '<p>N</p><p>a</p><p>b</p>', '<p>N</p><p>a</p><p>bc</p>'],
  ['aaa', 'aaaa', 'aa', 'aaa'],
  ['abc', 'aXc', 'aYc', 'aXc'],
  ['a', 'a', 'b', 'b'],
])('%j, typed %j and changed %j, is %j', (before, typed, changed, both) =>
  expect(mergeEdits(before, typed, changed)).toBe(both),
);

const hears = (message: PageMessage, now = 0): EditorEvent => ({ type: 'page', message, now });
/** The page has started and has received its text. */
const open = [hears({ type: 'ready' }), hears({ type: 'written', isTaken: true, html: '<p>a</p>' })];
/**
 * The accepted text equals the composer's, so opening causes no report.
 */
const opened = ['dress', 'write <p>a</p> after 0'];
const focus = hears({ type: 'focus', focused: true });
/**
 * `change` is the page's running count of its changes; a later write must name the last one that
 * was heard.
 */
const typed = (html: string, change: number, now = 0) => hears({ type: 'content', html, change }, now);
const changed = (html: string, now = 0): EditorEvent => ({ type: 'composerChanged', html, now });
const lost = (now: number): EditorEvent => ({ type: 'lost', now });
const pause = (now: number): EditorEvent => ({ type: 'pauseDue', now });

/**
 * A write shows its text and change number and a pause its length, so a row also fails when only
 * one of these numbers is wrong.
 */
function tell(command: EditorCommand): string {
  if (command.type === 'send') {
    return command.order.type === 'write'
      ? `write ${command.order.html} after ${command.order.change}`
      : command.order.type;
  }
  if (command.type === 'startPause') return `pause ${command.delayMs}`;
  return 'html' in command ? `${command.type} ${command.html}` : command.type;
}

// Times are in milliseconds. In the row with the pause, typing at 1000 and a change at 1100 leave
// 1000 + 1200 - 1100 = 1100 to wait. Typing at 1500 moves the end to 2700, so the pause that is
// due at 2300 starts another of 400.
test.each<[string, EditorEvent[], string[]]>([
  [
    'typed text is reported to the composer',
    [...open, typed('<p>ab</p>', 1)],
    [...opened, 'report <p>ab</p>'],
  ],
  [
    'a reported text that the composer passes back late is no change',
    [
      ...open,
      focus,
      typed('<p>ab</p>', 1),
      typed('<p>abc</p>', 2),
      changed('<p>ab</p>'),
      changed('\n<p>abc</p> '),
    ],
    [...opened, 'focused', 'report <p>ab</p>', 'report <p>abc</p>'],
  ],
  [
    'a change before the page is ready is written when it is',
    [changed('<p>b</p>'), hears({ type: 'ready' })],
    ['dress', 'write <p>b</p> after 0'],
  ],
  ['a change of white space alone is ignored', [...open, changed(' <p>a</p>\n')], opened],
  [
    'a change while the user types waits for a pause and is merged with the typed text',
    [
      ...open,
      focus,
      typed('<p>ab</p>', 1, 1000),
      changed('<p>ab</p>'),
      changed('<p>ab</p>S', 1100),
      typed('<p>abc</p>', 2, 1500),
      pause(2300),
      pause(2700),
    ],
    [
      ...[...opened, 'focused', 'report <p>ab</p>', 'pause 1100', 'report <p>abc</p>S', 'pause 1200'],
      ...['pause 400', 'write <p>abc</p>S after 2'],
    ],
  ],
  [
    'a waiting change is written when the editor loses the focus',
    [
      ...open,
      focus,
      typed('<p>ab</p>', 1, 1000),
      changed('<p>ab</p>'),
      changed('<p>b</p>', 1100),
      hears({ type: 'focus', focused: false }, 1200),
    ],
    [...opened, 'focused', 'report <p>ab</p>', 'pause 1100', 'blurred', 'write <p>b</p> after 1'],
  ],
  [
    'a text that the page refused is merged with what the user typed meanwhile',
    [
      ...open,
      changed('<p>a</p>S'),
      typed('<p>ab</p>', 1),
      hears({ type: 'written', isTaken: false, html: '<p>ab</p>' }),
      hears({ type: 'written', isTaken: true, html: '<p>ab</p>S' }),
    ],
    [...opened, 'write <p>a</p>S after 0', 'report <p>ab</p>S', 'write <p>ab</p>S after 1'],
  ],
  [
    'a page that crashes repeatedly is reloaded twice, then given up',
    [...open, typed('<p>ab</p>', 1), lost(0), lost(1000), lost(2000)],
    [...opened, 'report <p>ab</p>', 'settled', 'reload', 'settled', 'reload', 'settled', 'fail'],
  ],
  [
    'a page that crashes again after a minute is reloaded again',
    [...open, lost(0), lost(1000), lost(90_000)],
    [...opened, 'settled', 'reload', 'settled', 'reload', 'settled', 'reload'],
  ],
])('%s', (_, events, expected) => {
  let state = startEditor('<p>a</p>');
  const done: string[] = [];
  for (const event of events) {
    const [next, ...commands] = stepEditor(state, event);
    state = next;
    done.push(...commands.map(tell));
  }
  expect(done).toEqual(expected);
});

// The seed fixes the dice, and the failure message names it.
test('typing, signatures, crashes and answers in any order end in one text that has everything', () => {
  for (let seed = 1; seed <= 200; seed++) {
    const { roll, pick } = createDice(seed);
    let now = 0;
    let composer = '<p>x</p>';
    let page = { html: '', change: 0 };
    let state: EditorState = startEditor(composer);
    // Infinity means that no pause is running. A new pause overwrites the old one, as the commands
    // require.
    let pauseAt = Number.POSITIVE_INFINITY;
    let toApp: PageMessage[] = [{ type: 'ready' }];
    let toPage: { html: string; change: number }[] = [];
    /**
     * The text that was reported to the composer and not rendered yet. Of several reports, only the last is rendered.
     */
    let told: string | undefined;
    // Typed pieces are numbered, so that a lost, doubled or swapped one shows in the final text.
    let letters = 0;
    let signature = '';

    function step(event: EditorEvent) {
      const [next, ...commands] = stepEditor(state, event);
      state = next;
      for (const command of commands) {
        if (command.type === 'report') {
          told = command.html;
        } else if (command.type === 'startPause') pauseAt = now + command.delayMs;
        else if (command.type === 'send' && command.order.type === 'write') toPage.push(command.order);
        else if (command.type === 'reload') {
          // A new page has no text and counts from 0 again, as the restarted state does. Whatever
          // was under way to or from the old page is gone.
          page = { html: '', change: 0 };
          toPage = [];
          toApp = [{ type: 'ready' }];
        }
      }
    }
    function show(html: string) {
      composer = html;
      // Cleared before the step, because the step may report a new text, which must stay.
      told = undefined;
      step({ type: 'composerChanged', html, now });
    }
    const actions = [
      () => {
        // Until the first write arrives there is no paragraph to type in.
        if (!page.html) return;
        page = { html: page.html.replace('</p>', `,${++letters}</p>`), change: page.change + 1 };
        toApp.push({ type: 'content', ...page });
      },
      () => {
        const message = toApp.shift();
        if (message) step({ type: 'page', message, now });
      },
      () => {
        const order = toPage.shift();
        if (!order) return;
        // An order written after change 3 is refused once the page has counted 4. The answer then
        // carries the page's own text, for the merge.
        const isTaken = order.change === page.change;
        if (isTaken) page.html = order.html;
        toApp.push({ type: 'written', isTaken, html: page.html });
      },
      () => {
        if (told !== undefined) show(told);
      },
      () => {
        now += roll() * 1000;
        if (now < pauseAt) return;
        // Cleared before the step, which may start a new pause.
        pauseAt = Number.POSITIVE_INFINITY;
        step({ type: 'pauseDue', now });
      },
    ];
    toApp.push({ type: 'focus', focused: true });
    for (let turn = 0; turn < 300; turn++) {
      // A crash takes undelivered typing with it, so the page is lost only when all its messages
      // have been heard. Two crashes at most stay within the number of reloads; a third soon after
      // would end in `fail`.
      if ((turn === 90 || turn === 180) && toApp.length === 0) step({ type: 'lost', now });
      if (roll() < 0.05) {
        signature = `s${turn}`;
        // The signature goes into the text that the composer has now. A report that was not
        // rendered yet is dropped by `show`, so its letters can only come back through the merge.
        show(insertComposerSignatureBlock(composer, signature));
      }
      pick(actions)();
    }
    // Typing, the first action, is left out, so that the queues empty and the last pause runs out.
    for (let turn = 0; turn < 300; turn++) for (const action of actions.slice(1)) action();

    expect(page.html, `storm ${seed}`).toBe(composer);
    expect(getComposerSignatureBlockContent(composer)).toBe(signature || null);
    // Three typed pieces make '<p>x,1,2,3</p>', of which '1,2,3' is compared.
    const written = /<p>x,?(.*?)<\/p>/.exec(composer)?.[1] ?? '';
    expect(written).toBe(Array.from({ length: letters }, (_, index) => index + 1).join(','));
  }
});
