/** The application's own way into the phone's photo library. Both refuse with the code "permission". */
export interface PhotoLibrary {
  saveToPhotos: (path: string, isVideo: boolean) => Promise<void>;
  copyImageToPasteboard?: (path: string) => Promise<void>;
}

/** Null where the device has none. */
export const photoLibrary: PhotoLibrary | null = null as PhotoLibrary | null;
