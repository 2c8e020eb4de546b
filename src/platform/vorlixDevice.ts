import type { IncomingFile, NotificationPermissionStatus, PushMessage, ShownNotification } from './types';

/**
 * `window.vorlixDevice` simulates what happens to a phone from outside the application, for tests and for trying things
 * out in the browser. It exists only in builds for the local service. Every capability adds its part when it is loaded,
 * behind a check of `process.env.EXPO_PUBLIC_LOCAL_SERVICE` written out in full, so that the bundler drops it from all
 * other builds.
 */
export interface VorlixDevice {
  /** The application leaves the screen ("background") or comes back ("active"). */
  setAppState: (state: 'active' | 'inactive' | 'background') => void;
  /** The state of the network as the application sees it. Requests still work. */
  setOnline: (online: boolean) => void;
  /** The appearance chosen in the device's settings; null when the device reports none. */
  setColorScheme: (scheme: 'light' | 'dark' | null) => void;
  /** Sets the text for the next paste. */
  setClipboard: (text: string) => void;
  /** What the application copied last, or what `setClipboard` put there since. */
  getClipboard: () => string;
  /** Every haptic so far, oldest first: "light", "success" … */
  haptics: string[];
  /** Another application takes the speaker, such as a call. */
  takeSpeaker: () => void;
  /** Presses the device's back button. False when no handler took the press. */
  pressBack: () => boolean;
  /** Another application opens this address in the running one. */
  openLink: (url: string) => void;
  /** A sensor with an enrolled user; null for none, which is the default. Survives a reload. */
  setBiometrics: (kind: 'FaceID' | 'TouchID' | 'Biometrics' | null) => void;
  /** How the next biometric check ends. All others succeed. */
  answerBiometrics: (answer: 'accept' | 'refuse' | 'cancel') => void;
  /** The titles of all biometric checks so far, oldest first. */
  biometricPrompts: string[];
  /** The system ends the process of every web page on screen. */
  loseWebPages: () => void;
  /**
   * Simulates a phone that gets push messages, from the first token on. `answer` is the user's answer to the system's
   * question.
   */
  setPush: (phone: {
    token?: string | null;
    permission?: NotificationPermissionStatus;
    answer?: boolean;
  }) => void;
  /** The push service delivers a message. */
  deliverPush: (message: PushMessage) => void;
  /** The notifications that the phone shows, oldest first. */
  notifications: readonly (ShownNotification & { id: string })[];
  /** The user presses a notification, or the button on it. */
  pressNotification: (id: string, actionId?: string) => void;
  /** Another application shares files into this one. */
  shareFiles: (files: readonly IncomingFile[]) => void;
  /** What the remote configuration service answers from now on. Null: it can't be reached. */
  setRemoteConfig: (values: Record<string, string> | null) => void;
  /**
   * Simulates a build whose packages come from the service's own site. `installed` collects the files handed to the
   * installer.
   */
  setPackageInstaller: (installer: { canInstall: boolean; installed: string[] }) => void;
  /** How often the application asked the store for a rating. */
  storeReviews: number;
  /** The newest usage events, oldest first. */
  analyticsEvents: { name: string; params: Record<string, string | number | boolean> }[];
}

declare global {
  interface Window {
    vorlixDevice?: VorlixDevice;
  }
}

const device = {} as VorlixDevice;

export function addToDevice(part: Partial<VorlixDevice>): void {
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE !== '1') return;
  // Copies the getters, not their current values: some of them count on.
  Object.defineProperties(device, Object.getOwnPropertyDescriptors(part));
}

/** `load` loads the modules that add their parts. A test may use the device before the application has needed them. */
export function offerDevice(load: () => void): void {
  const get = () => {
    load();
    return device;
  };
  Object.defineProperty(window, 'vorlixDevice', { get, configurable: true });
}
