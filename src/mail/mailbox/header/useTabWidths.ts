import { useCallback, useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import type { MailboxTab } from './headerTexts';

interface TabWidths {
  /** In the order of the tabs; empty until all of them are laid out. */
  widths: SharedValue<number[]>;
  onTabLayout: (id: string, event: LayoutChangeEvent) => void;
}

/** Measures widths and not positions: a browser reports no layout event for a tab that others only push aside. */
export function useTabWidths(tabs: readonly MailboxTab[]): TabWidths {
  const widths = useSharedValue<number[]>([]);
  const known = useRef(new Map<string, number>()).current;
  const ids = useRef<string[]>([]);

  const publish = useCallback(() => {
    if (ids.current.every((id) => known.has(id))) widths.value = ids.current.map((id) => known.get(id)!);
  }, [known, widths]);

  useLayoutEffect(() => {
    ids.current = tabs.map(({ id }) => id);
    publish();
  }, [tabs, publish]);

  const onTabLayout = useCallback(
    (id: string, { nativeEvent }: LayoutChangeEvent) => {
      known.set(id, nativeEvent.layout.width);
      publish();
    },
    [known, publish],
  );
  return { widths, onTabLayout };
}
