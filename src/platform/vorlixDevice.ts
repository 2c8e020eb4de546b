import type { IncomingFile, NotificationPermissionStatus, PushMessage, ShownNotification } from './types';

/**
 * `window.vorlixDevice`: what happens to a phone from outside the application, for tests and for trying
 * things out in the browser. It exists only in builds for the local service; every capability adds its part
 * when it is loaded, behind a check of `process.env.EXPO_PUBLIC_LOCAL_SERVICE` written out in full, so that
 * the bundler drops it from all other builds.
 */
export interface VorlixDevice {
  /** The application leaves the screen ("background") or comes back ("active"). */
  setAppState: (state: 'active' | 'inactive' | 'background') => void;
  /** What the application is told about the network; requests themselves go on working. */
  setOnline: (online: boolean) => void;
  /** The appearance chosen in the device's settings; null when the device reports none. */
  setColorScheme: (scheme: 'light' | 'dark' | null) => void;
  /** What the next paste finds. */
  setClipboard: (text: string) => void;
  /** What the application copied last, or what `setClipboard` put there since. */
  getClipboard: () => string;
  /** Every haptic so far, oldest first: "light", "success" … */
  haptics: string[];
  /** Something else takes the speaker, such as a call. */
  takeSpeaker: () => void;
  /** The device's back button. False when nothing in the application took the press. */
  pressBack: () => boolean;
  /** Another application opens this address in the running one. */
  openLink: (url: string) => void;
  /** The sensor with an enrolled person, or null for none (as at first). Survives a reload. */
  setBiometrics: (kind: 'FaceID' | 'TouchID' | 'Biometrics' | null) => void;
  /** How the next biometric check ends; all others are accepted. */
  answerBiometrics: (answer: 'accept' | 'refuse' | 'cancel') => void;
  /** The titles of all biometric checks so far, oldest first. */
  biometricPrompts: string[];
  /** The system ends the process of every web page on screen. */
  loseWebPages: () => void;
  /** A phone that gets push messages; none is pretended before a token is set. `answer`: to the system's question. */
  setPush: (phone: {
    token?: string | null;
    permission?: NotificationPermissionStatus;
    answer?: boolean;
  }) => void;
  /** The push service delivers a message. */
  deliverPush: (message: PushMessage) => void;
  /** What the phone's list of notifications holds, oldest first. */
  notifications: readonly (ShownNotification & { id: string })[];
  /** The user presses a notification, or the button on it. */
  pressNotification: (id: string, actionId?: string) => void;
  /** Another application shares files into this one. */
  shareFiles: (files: readonly IncomingFile[]) => void;
  /** What the remote configuration service answers from now on; null: it can't be reached. */
  setRemoteConfig: (values: Record<string, string> | null) => void;
  /** Makes this a build whose packages come from the service itself, and lists what was handed to the installer. */
  setPackageInstaller: (installer: { canInstall: boolean; installed: string[] }) => void;
  /** How often the store was told to ask for a rating. */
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
  // Not their present values: some parts go on counting.
  Object.defineProperties(device, Object.getOwnPropertyDescriptors(part));
}

/** `load` runs what adds the parts: whoever drives the device may come before the application has needed them. */
export function offerDevice(load: () => void): void {
  const get = () => {
    load();
    return device;
  };
  Object.defineProperty(window, 'vorlixDevice', { get, configurable: true });
}
