/*
 * Mounts three real rows under the providers they need and checks that starring one of them
 * redraws that row alone. Each item is wrapped so that reading its subject adds an entry to a
 * shared log, which makes drawing visible without touching the row's code. A click on a star goes
 * through the shared actions to the state of the test list, which replaces one item and keeps the
 * other two objects. The log must be emptied between the first drawing and the click.
 */
import { act, useState } from 'react';
import { makeMutable } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { createStore } from '@/app/store';
import { mount } from '@/testing/mount';
import { ContextMenuProvider } from '@/ui/menu';
import type { ListActions } from '../actions/listActions';
import { type EmailListItem, getRowKey, normalizeEmailItem } from '../rows/emailListItem';
import { createSwipeGestures } from '../rows/swipe/useSwipeGestures';
import { EmailRow, type ListSurroundings, ListSurroundingsProvider } from './EmailRow';

const nothing = () => {};
const metrics = {
  frame: { x: 0, y: 0, width: 392, height: 850 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const items = [1, 2, 3].map(
  (id) =>
    normalizeEmailItem({
      aliases: [],
      userAddress: null,
      message: {
        id,
        mailbox: 'inbox',
        subject: `Letter ${id}`,
        intro: '',
        date: '2025-01-01',
        idate: '2025-01-01',
        from: { name: 'Ann', address: 'ann@example.com' },
      },
    })!,
);

const drawn: string[] = [];
/**
 * Filled in when the test list renders. The rows look up `star` on this object at the time of the
 * press, so a later assignment reaches them although the object stays the same.
 */
const actions = {} as ListActions;
const surroundings: ListSurroundings = {
  actions,
  opening: { press: nothing, pressIn: nothing },
  swipeGestures: { ...createSwipeGestures(makeMutable(false)), rowWidth: 392 },
  scrollOffsets: new Map(),
  onSwipeGestureActiveChange: nothing,
  onSwipeOpenChange: nothing,
};

/** Notes each time that a row reads this item in order to draw it. */
const watch = (item: EmailListItem): EmailListItem => ({
  ...item,
  // The row spreads its item into props, which runs this getter. A row skipped by `memo` never
  // reads it.
  get subject() {
    drawn.push(item.subject);
    return item.subject;
  },
});

function Rows() {
  const [shown, setShown] = useState(() => items.map(watch));
  // Copies from the plain `items`, because spreading a watched row would run its getter and log a
  // read that no drawing caused. Rows with another key keep their object.
  actions.star = (key) =>
    setShown((rows) =>
      rows.map((row, index) => (key === getRowKey(row) ? watch({ ...items[index]!, isStarred: true }) : row)),
    );
  return shown.map((item) => <EmailRow key={item.id} item={item} folderType="inbox" isSelected={false} />);
}

test('one star redraws one row', () => {
  const { page } = mount(
    <Provider store={createStore().store}>
      <SafeAreaProvider initialMetrics={metrics}>
        <ContextMenuProvider>
          <ListSurroundingsProvider value={surroundings}>
            <Rows />
          </ListSurroundingsProvider>
        </ContextMenuProvider>
      </SafeAreaProvider>
    </Provider>,
  );
  // A set, since one drawing may read the subject more than once.
  expect(new Set(drawn).size).toBe(3);

  drawn.length = 0;
  // Index 1 is the second row, so the only subject expected in the log is "Letter 2".
  const star = page.querySelectorAll<HTMLElement>('[aria-label="Mark message as starred"]')[1]!;
  act(() => star.click());
  expect(new Set(drawn)).toEqual(new Set(['Letter 2']));
  expect(page.querySelectorAll('[aria-label="Remove message from starred"]')).toHaveLength(1);
});
