import { ImpactFeedbackStyle, impactAsync, NotificationFeedbackType, notificationAsync } from 'expo-haptics';
import type { ImpactStrength, Outcome } from './haptics';

const STYLES: Record<ImpactStrength, ImpactFeedbackStyle> = {
  light: ImpactFeedbackStyle.Light,
  medium: ImpactFeedbackStyle.Medium,
  heavy: ImpactFeedbackStyle.Heavy,
};
const TYPES: Record<Outcome, NotificationFeedbackType> = {
  success: NotificationFeedbackType.Success,
  warning: NotificationFeedbackType.Warning,
  error: NotificationFeedbackType.Error,
};

/**
 * No caller waits for a haptic. On a device without a motor it fails, and the action that it goes with must succeed all
 * the same.
 */
function play(haptic: Promise<void>): void {
  haptic.catch((error) => console.warn('[Haptics] Not played', error));
}

export const impact = (strength: ImpactStrength): void => play(impactAsync(STYLES[strength]));
export const notify = (outcome: Outcome): void => play(notificationAsync(TYPES[outcome]));
