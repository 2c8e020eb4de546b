import { useAppSelector } from '@/store/hooks';
import { selectHaptics } from './haptics';

/** Haptic feedback. Does nothing while the user has switched it off. */
export const useHaptics = () => useAppSelector(selectHaptics);
