import { requireNativeModule } from 'expo';

interface PhoneModule {
  /** Empty when the application that lends the file gives it no name. */
  getDisplayName: (address: string) => Promise<string>;
  canInstallPackages: () => Promise<boolean>;
  /** The data of the message whose notification opened the application, as the system's own notification carried it. */
  getPressedMessage: () => Promise<Record<string, string>>;
  /** The address of a new, empty document where the user wants it. Null when none is wanted. */
  chooseDocument: (name: string, mimeType: string) => Promise<string | null>;
  /** Copies the file into the document, which is gone when that fails. */
  fillDocument: (address: string, path: string) => Promise<void>;
}

/** The application's own native part, in `modules/phone`. */
export const phoneModule = requireNativeModule<PhoneModule>('VorlixPhone');
