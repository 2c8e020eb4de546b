import { useId, useInsertionEffect, useLayoutEffect, useMemo, useState } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useContentWidth } from '@/ui/hooks';
import type { RowKey } from '../emailListItem';
import { createRowSwipe, type RowReports } from './rowSwipe';
import { createSwipeGesture } from './swipeGesture';
import { getSwipeSides } from './swipeSides';

interface RowSwipeOptions extends Omit<RowReports, 'key'> {
  rowKey: RowKey | undefined;
  selectionMode: SharedValue<boolean> | undefined;
  isTrashFolder: boolean;
  isDraftsFolder: boolean;
  isSuspicious: boolean;
  isEnabled: boolean;
}

/** Few hooks, since every row of a list that scrolls goes through them. */
export function useRowSwipe({ rowKey, selectionMode, isEnabled, ...options }: RowSwipeOptions) {
  const { isTrashFolder, isDraftsFolder, isSuspicious, ...reports } = options;
  const instanceId = useId();
  const key = rowKey ?? instanceId;
  const [isOpen, showOpen] = useState(false);
  const [hasActions, showActions] = useState(false);
  const [row] = useState(() => createRowSwipe({ showOpen, showActions }));
  useInsertionEffect(() => row.follow({ key, ...reports }));

  const insets = useSafeAreaInsets();
  const width = useContentWidth();
  const sides = useMemo(
    () => getSwipeSides({ isTrashFolder, isDraftsFolder, isSuspicious }, width),
    [isTrashFolder, isDraftsFolder, isSuspicious, width],
  );
  const leftEdge = insets.left;
  const gesture = useMemo(() => {
    const limits = { sides, leftEdge, rightEdge: leftEdge + width, isEnabled, selectionMode };
    return createSwipeGesture(row.motion, limits, row.events);
  }, [row, sides, leftEdge, width, isEnabled, selectionMode]);

  const { right, rightOpenWidth } = sides;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a cell that shows another message starts at rest
  useLayoutEffect(() => () => row.reset(key), [row, key, right, rightOpenWidth]);

  return { row, gesture, sides, isOpen, hasActions };
}
