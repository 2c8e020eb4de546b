import { requireNativeModule } from 'expo';

interface PhoneModule {
  /**
   * Copies a file of another application to `path`, unless it is larger than `largest`. The name may be empty. Rejects
   * when the other application hasn't delivered the file after `patience` milliseconds.
   */
  takeLentFile: (
    address: string,
    path: string,
    largest: number,
    patience: number,
  ) => Promise<{ name: string; size: number }>;
  canInstallPackages: () => Promise<boolean>;
  /** The data of the push message whose notification opened the application, as it was sent. */
  getPressedMessage: () => Promise<Record<string, string>>;
  /** Lets the user choose a place for a new document, and resolves to its address. Null when the user cancels. */
  chooseDocument: (name: string, mimeType: string) => Promise<string | null>;
  /** Copies the file into the document. On failure a new document is removed. */
  fillDocument: (address: string, path: string) => Promise<void>;
  /** Works from Android 10 on. Resolves to the name that the file got. */
  writeIntoDownloads: (name: string, text: string) => Promise<string>;
  copySecret: (text: string) => Promise<void>;
  hideInRecentApplications: (isHidden: boolean) => Promise<void>;
}

/** The application's own native module, in `modules/phone`. */
export const phoneModule = requireNativeModule<PhoneModule>('VorlixPhone');
