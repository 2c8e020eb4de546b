import { useAppSelector } from '@/app/storeHooks';
import { impact, notify } from '@/platform/haptics';

const nothing = () => {};

const silent = {
  triggerLight: nothing,
  triggerMedium: nothing,
  triggerSuccess: nothing,
  triggerError: nothing,
  triggerWarning: nothing,
};

const felt: typeof silent = {
  triggerLight: () => void impact('light'),
  triggerMedium: () => void impact('medium'),
  triggerSuccess: () => void notify('success'),
  triggerError: () => void notify('error'),
  triggerWarning: () => void notify('warning'),
};

/** Haptic feedback, silent while the user has switched it off. */
export function useHaptics() {
  return useAppSelector((state) => state.ui.hapticsEnabled) ? felt : silent;
}
