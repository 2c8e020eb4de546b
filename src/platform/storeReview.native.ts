/*
 * Passes both calls on to `expo-store-review`; a rejection reaches the caller.
 */
import { isAvailableAsync, requestReview } from 'expo-store-review';

export const canAskForReview = (): Promise<boolean> => isAvailableAsync();

export const askForReview = (): Promise<void> => requestReview();
