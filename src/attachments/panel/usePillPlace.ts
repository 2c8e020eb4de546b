import type { LayoutChangeEvent } from 'react-native';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { useStableCallback } from '@/ui/hooks';
import { ATTACHMENTS_PILL_HEIGHT, type PillPlace } from './panelMeasures';

/** The position of the pill, for the panel that opens from it. Measuring it causes no rendering. */
export function usePillPlace(): [place: SharedValue<PillPlace>, measure: (event: LayoutChangeEvent) => void] {
  const place = useSharedValue<PillPlace>({ pillWidth: ATTACHMENTS_PILL_HEIGHT, pillCenterX: undefined });
  const measure = useStableCallback(({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    place.value = { pillWidth: layout.width, pillCenterX: layout.x + layout.width / 2 };
  });
  return [place, measure];
}
