/*
 * Tells a component whether the first frame is out, and draws it again when the platform's store
 * reports a change.
 */
import { useSyncExternalStore } from 'react';
import { firstFrame } from '@/platform/firstFrame';

export const useIsFirstFrameOut = (): boolean => useSyncExternalStore(firstFrame.listen, firstFrame.isOut);
