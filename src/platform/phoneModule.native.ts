import { requireNativeModule } from 'expo';

interface PhoneModule {
  /**
   * Copies what another application lends to `path`, unless it is larger. The name may be empty. Rejects when the other
   * application hasn't handed over the file within so many milliseconds.
   */
  takeLentFile: (
    address: string,
    path: string,
    largest: number,
    patience: number,
  ) => Promise<{ name: string; size: number }>;
  canInstallPackages: () => Promise<boolean>;
  /** The data of the message whose notification opened the application, as the system's own notification carried it. */
  getPressedMessage: () => Promise<Record<string, string>>;
  /** The address of a new, empty document where the user wants it. Null when none is wanted. */
  chooseDocument: (name: string, mimeType: string) => Promise<string | null>;
  /** Copies the file into the document. When that fails, a document that was new is gone. */
  fillDocument: (address: string, path: string) => Promise<void>;
  /** From Android 10 on. Resolves to the name that the file got. */
  writeIntoDownloads: (name: string, text: string) => Promise<string>;
  copySecret: (text: string) => Promise<void>;
  hideInRecentApplications: (isHidden: boolean) => Promise<void>;
}

/** The application's own native part, in `modules/phone`. */
export const phoneModule = requireNativeModule<PhoneModule>('VorlixPhone');
