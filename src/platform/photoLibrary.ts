/** The phone's photo library. Both functions reject with the code "permission" when the user refuses access. */
export interface PhotoLibrary {
  saveToPhotos: (path: string, isVideo: boolean) => Promise<void>;
  copyImageToPasteboard?: (path: string) => Promise<void>;
}

/** Null when the build contains no module for it. */
export const photoLibrary: PhotoLibrary | null = null as PhotoLibrary | null;
