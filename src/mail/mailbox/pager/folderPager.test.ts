/*
 * Replays sequences of pager events through stepPager and checks which commands come out and what
 * state remains. No timer runs here: a delay appears only as a number in a command, and the events
 * that a timer would send are put into the sequence by hand. The helper play carries the state
 * from one step to the next, while the last test steps once by itself to see the types of the
 * commands that the short form leaves out.
 */
import { expect, test } from 'vitest';
import { type PagerEvent, restAt, stepPager } from './folderPager';

const drag: PagerEvent = { type: 'scrollStateChanged', scrollState: 'dragging' };
const settle: PagerEvent = { type: 'scrollStateChanged', scrollState: 'settling' };
const idle: PagerEvent = { type: 'scrollStateChanged', scrollState: 'idle' };
const select = (id: string): PagerEvent => ({ type: 'pageSelected', id });
const press = (id: string): PagerEvent => ({ type: 'tabPressed', id });
const committed = (id: string | undefined): PagerEvent => ({ type: 'committed', id });
const commitDue = (id: string): PagerEvent => ({ type: 'commitDue', id });

/** Starts at the inbox, plays the events and returns the pager's commands in short form. */
function play(...events: PagerEvent[]) {
  let state = restAt('inbox');
  const done: string[] = [];
  for (const event of events) {
    const [next, ...commands] = stepPager(state, event);
    state = next;
    // Commands that start or cancel the tab fallback, or cancel a commit, leave no entry, so the
    // expected lists below don't show them.
    for (const command of commands) {
      if (command.type === 'startCommit') done.push(`commit ${command.id} in ${command.delayMs}`);
      else if (command.type === 'commit') done.push(`commit ${command.id}`);
      else if (command.type === 'moveTo')
        done.push(`${command.isAnimated ? 'slide' : 'jump'} to ${command.id}`);
    }
  }
  return { state, done };
}

// In the row about a commit that comes due too early, the second drag sets the pager moving, so
// the commit is put off by 80 ms. The idle after it starts no new commit, because no page awaits
// rest any more, and the second due event commits.
test.each<[string, PagerEvent[], string[]]>([
  [
    'a swipe commits a little after the pages rest',
    [drag, settle, select('sent'), idle],
    ['commit sent in 200'],
  ],
  ['a swipe that falls back commits nothing', [drag, settle, idle], []],
  ['a page selected at rest is committed at once', [select('sent')], ['commit sent in 0']],
  [
    'a pressed tab commits as soon as the pages rest',
    [press('trash'), settle, select('trash'), idle],
    ['slide to trash', 'commit trash in 0'],
  ],
  ['the tab of the page at rest does nothing', [press('inbox')], []],
  [
    'a pressed tab whose animation reports no end commits all the same',
    [press('trash'), { type: 'tabFallbackDue' }],
    ['slide to trash', 'commit trash in 0'],
  ],
  [
    'a finger that takes over from a pressed tab makes it a swipe',
    [press('trash'), settle, select('trash'), drag, { type: 'tabFallbackDue' }, select('sent'), idle],
    ['slide to trash', 'commit sent in 200'],
  ],
  [
    'a commit that comes due while the pages move again waits',
    [drag, select('sent'), idle, drag, commitDue('sent'), idle, commitDue('sent')],
    ['commit sent in 200', 'commit sent in 80', 'commit sent'],
  ],
  ['a folder chosen elsewhere moves the pager', [committed('junk')], ['jump to junk']],
  [
    'the pager’s own choice does not move it',
    [drag, select('sent'), idle, committed('sent')],
    ['commit sent in 200'],
  ],
])('%s', (_name, events, done) => {
  expect(play(...events).done).toEqual(done);
});

test('while pages move, the folders in view, at rest and chosen by tab differ', () => {
  // The press alone sets the target and the visible folder to trash and marks the pager as moving.
  // The second event then changes only the visible one; the shown folder stays the inbox until a
  // page is selected.
  const { state } = play(press('trash'), { type: 'visiblePageChanged', id: 'sent' });
  expect(state).toMatchObject({ shownId: 'inbox', visibleId: 'sent', targetId: 'trash', isMoving: true });
});

test('a folder that is selected elsewhere replaces the one chosen in the pager', () => {
  const [state, ...commands] = stepPager(play(press('trash')).state, committed('junk'));
  // Nothing of the pressed tab may remain, neither its target nor the page that awaits rest.
  expect(state).toEqual(restAt('junk'));
  expect(commands.map(({ type }) => type)).toEqual(['cancelTabFallback', 'cancelCommit', 'moveTo']);
});
