import { useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** More than most people have. */
const TABS_AHEAD = 30;
/** How near the end of what is drawn further tabs come: a fling goes on while they are being drawn. */
const ROOM_AHEAD = 1500;

/**
 * How many tabs are drawn: those up to the active one and to where the user has looked, and some more. Somebody may have
 * hundreds, and each costs time whenever another screen opens or closes.
 */
export function useTabsInReach(tabCount: number, activeIndex: number) {
  const [reach, setReach] = useState(TABS_AHEAD);
  const count = Math.max(reach, activeIndex + TABS_AHEAD);
  /** So much of the strip lies beyond what is in sight. */
  const onRoomLeft = useStableCallback((room: number) => {
    if (count < tabCount && room < ROOM_AHEAD) setReach(count + TABS_AHEAD);
  });
  return { count, onRoomLeft };
}
