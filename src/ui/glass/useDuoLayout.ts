/*
 * Derives the strip and the side insets of bottom bars from the window's size and safe area. While
 * `IS_IPHONE_DUO` is false there is no strip, and the insets pass through unchanged.
 */
import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  type DuoStrip,
  getBottomEdgeSideInsets,
  getDuoStrip,
  IS_IPHONE_DUO,
  type SideInsets,
} from './duoLayout';

interface DuoLayout {
  strip: DuoStrip | null;
  /** The space that bars at the bottom keep free at their sides. */
  bottomEdge: SideInsets;
}

export function useDuoLayout(): DuoLayout {
  const { width, height } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  // Depends on four numbers, so the result stays the same object until one of them changes.
  return useMemo(() => {
    const insets = { left, right };
    const strip = IS_IPHONE_DUO ? getDuoStrip(width, height, insets) : null;
    return { strip, bottomEdge: getBottomEdgeSideInsets(strip, insets) };
  }, [width, height, left, right]);
}
