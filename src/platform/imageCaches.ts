/** Empties what the image view keeps of decoded pictures. A browser looks after its own. */
export function clearImageMemoryCache(): void {}

/** Empties what it keeps on the device as well. */
export function clearImageDiskCache(): void {}
