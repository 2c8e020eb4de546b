/*
 * Empties the caches of expo-image without making the caller wait. A failure only leaves a
 * warning.
 */
import { Image } from 'expo-image';

const logFailure = (error: unknown) => console.warn('[Images] A cache could not be emptied', error);

export function clearImageMemoryCache(): void {
  Image.clearMemoryCache().catch(logFailure);
}

export function clearImageDiskCache(): void {
  clearImageMemoryCache();
  Image.clearDiskCache().catch(logFailure);
}
