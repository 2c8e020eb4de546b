import type { LayoutChangeEvent } from 'react-native';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { useStableCallback } from '@/ui/hooks';
import { ATTACHMENTS_PILL_HEIGHT, type PillPlace } from './panelMeasures';

/** Where the pill stands, for the panel that unfolds out of it. Nothing is drawn anew when that is known. */
export function usePillPlace(): [place: SharedValue<PillPlace>, measure: (event: LayoutChangeEvent) => void] {
  const place = useSharedValue<PillPlace>({ pillWidth: ATTACHMENTS_PILL_HEIGHT, pillCenterX: undefined });
  const measure = useStableCallback(({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    place.value = { pillWidth: layout.width, pillCenterX: layout.x + layout.width / 2 };
  });
  return [place, measure];
}
