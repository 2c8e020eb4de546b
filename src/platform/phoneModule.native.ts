import { requireNativeModule } from 'expo';

interface PhoneModule {
  /** Empty when the application that lends the file gives it no name. */
  getDisplayName: (address: string) => Promise<string>;
  canInstallPackages: () => Promise<boolean>;
}

/** The application's own native part, in `modules/phone`. */
export const phoneModule = requireNativeModule<PhoneModule>('VorlixPhone');
