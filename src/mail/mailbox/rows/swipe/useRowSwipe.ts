import { useId, useInsertionEffect, useLayoutEffect, useMemo, useState } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useContentWidth } from '@/ui/hooks';
import type { RowKey } from '../emailListItem';
import { createRowSwipe, type RowReports } from './rowSwipe';
import { getSwipeSides } from './swipeSides';
import { createRowMotion, resetRowMotion, springRowBack, useSwipeGesture } from './useSwipeGesture';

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
  const [motion] = useState(createRowMotion);
  const [row] = useState(() =>
    createRowSwipe({
      showOpen,
      showActions,
      springBack: () => springRowBack(motion),
      rest: () => resetRowMotion(motion),
    }),
  );
  useInsertionEffect(() => row.follow({ key, ...reports }));

  const insets = useSafeAreaInsets();
  const width = useContentWidth();
  const sides = useMemo(
    () => getSwipeSides({ isTrashFolder, isDraftsFolder, isSuspicious }, width),
    [isTrashFolder, isDraftsFolder, isSuspicious, width],
  );
  const limits = { sides, leftEdge: insets.left, width, isEnabled, selectionMode };
  const gesture = useSwipeGesture(motion, limits, row.events);

  const { right, rightOpenWidth } = sides;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a cell that shows another message starts at rest
  useLayoutEffect(() => () => row.reset(key), [row, key, right, rightOpenWidth]);

  return { row, motion, gesture, sides, isOpen, hasActions };
}
