import { act, Profiler } from 'react';
import { makeMutable } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { createStore } from '@/app/store';
import { mount } from '@/testing/mount';
import { ContextMenuProvider } from '@/ui/menu';
import { normalizeEmailItem } from '../rows/emailListItem';
import type { ListActions, ShownFlags } from '../types';
import { EmailRow, type RowSurroundings } from './EmailRow';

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
        ...{
          id,
          mailbox: 'inbox',
          subject: `Letter ${id}`,
          intro: '',
          date: '2025-01-01',
          idate: '2025-01-01',
        },
        from: { name: 'Ann', address: 'ann@example.com' },
      },
    })!,
);

test('one star redraws one row', () => {
  const listeners = new Set<() => void>();
  const starred = new Set<string>();
  const actions = {
    getShownFlags: ({ id, isRead }): ShownFlags => ({ isRead, isStarred: starred.has(id) }),
    listenToFlags: (listener) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    star: (key) => {
      starred.add(key.split(':')[1]!);
      for (const listener of listeners) listener();
    },
  } as Partial<ListActions> as ListActions;
  const surroundings: RowSurroundings = {
    actions,
    opening: { press: nothing, pressIn: nothing },
    selectionMode: makeMutable(false),
    onSwipeGestureActiveChange: nothing,
    onSwipeOpenChange: nothing,
  };
  const drawn: string[] = [];
  const { page } = mount(
    <Provider store={createStore().store}>
      <SafeAreaProvider initialMetrics={metrics}>
        <ContextMenuProvider>
          {items.map((item) => (
            <Profiler key={item.id} id={item.subject} onRender={(id) => drawn.push(id)}>
              <EmailRow item={item} folderType="inbox" isSelected={false} surroundings={surroundings} />
            </Profiler>
          ))}
        </ContextMenuProvider>
      </SafeAreaProvider>
    </Provider>,
  );
  expect(new Set(drawn).size).toBe(3);

  drawn.length = 0;
  const star = page.querySelectorAll<HTMLElement>('[aria-label="Mark message as starred"]')[1]!;
  act(() => star.click());
  expect(new Set(drawn)).toEqual(new Set(['Letter 2']));
  expect(page.querySelectorAll('[aria-label="Remove message from starred"]')).toHaveLength(1);
});
