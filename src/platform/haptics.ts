import { addToDevice } from './vorlixDevice';

export type ImpactStrength = 'light' | 'medium' | 'heavy';
export type Outcome = 'success' | 'warning' | 'error';

const felt: string[] = [];
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ haptics: felt });

/** Vibration and pause in turn, in milliseconds. */
const PATTERNS: Record<ImpactStrength | Outcome, number[]> = {
  light: [10],
  medium: [20],
  heavy: [35],
  success: [15, 80, 15],
  warning: [25, 80, 15],
  error: [25, 60, 25, 60, 25],
};

function vibrate(name: keyof typeof PATTERNS): void {
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') felt.push(name);
  // Before the first touch a browser refuses to vibrate and writes a warning on the console.
  if (typeof navigator !== 'undefined' && navigator.userActivation?.hasBeenActive) {
    navigator.vibrate?.(PATTERNS[name]);
  }
}

export const impact = (strength: ImpactStrength): void => vibrate(strength);
export const notify = (outcome: Outcome): void => vibrate(outcome);
