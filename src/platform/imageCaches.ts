/** Empties the image view's cache in memory. A browser manages its own. */
export function clearImageMemoryCache(): void {}

/** Empties the image view's cache on the device. */
export function clearImageDiskCache(): void {}
