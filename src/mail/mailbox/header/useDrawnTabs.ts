import { useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** Most accounts have fewer folders. */
const TABS_AHEAD = 30;
/** When less than this of the drawn strip is left, more tabs are drawn. A fling continues meanwhile. */
const ROOM_AHEAD = 1500;

/**
 * How many tabs are drawn: up to the active one and as far as the user has scrolled, and some more. An account may have
 * hundreds, and each drawn tab costs time whenever another screen opens or closes.
 */
export function useDrawnTabs(tabCount: number, activeIndex: number) {
  const [reach, setReach] = useState(TABS_AHEAD);
  const count = Math.max(reach, activeIndex + TABS_AHEAD);
  /** `room` is the length of the drawn strip beyond the visible part. */
  const onRoomLeft = useStableCallback((room: number) => {
    if (count < tabCount && room < ROOM_AHEAD) setReach(count + TABS_AHEAD);
  });
  return { count, onRoomLeft };
}
