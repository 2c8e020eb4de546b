import { impact, notify } from '@/platform/haptics';
import type { StoreState } from '@/store/state';

const nothing = () => {};

const silent = {
  triggerLight: nothing,
  triggerMedium: nothing,
  triggerSuccess: nothing,
  triggerError: nothing,
  triggerWarning: nothing,
};

export type Haptics = typeof silent;

const felt: Haptics = {
  triggerLight: () => void impact('light'),
  triggerMedium: () => void impact('medium'),
  triggerSuccess: () => void notify('success'),
  triggerError: () => void notify('error'),
  triggerWarning: () => void notify('warning'),
};

/**
 * Haptic feedback for code outside components. Does nothing while the user has switched it off. Components use
 * `useHaptics`.
 */
export const selectHaptics = ({ ui }: Pick<StoreState, 'ui'>): Haptics => (ui.hapticsEnabled ? felt : silent);
