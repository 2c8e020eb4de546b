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
  /** Copies the file to where the user chooses. False when the user cancels. After a failure no new document is left. */
  saveAs: (name: string, path: string) => Promise<boolean>;
  /** Works from Android 10 on, as the next one. Resolves to the name that the file got. After a failure no file is left. */
  writeIntoDownloads: (name: string, text: string) => Promise<string>;
  copyIntoDownloads: (name: string, path: string) => Promise<string>;
  /** "application/octet-stream" for an ending that Android doesn't know. */
  getTypeByName: (name: string) => Promise<string>;
  /** The next requests open new connections. */
  closeKeptConnections: () => Promise<void>;
  copySecret: (text: string) => Promise<void>;
  hideInRecentApplications: (isHidden: boolean) => Promise<void>;
}

/** The application's own native module, in `modules/phone`. */
export const phoneModule = requireNativeModule<PhoneModule>('VorlixPhone');
