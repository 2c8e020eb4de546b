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
  /** Every haptic so far, oldest first: "light", "success", "selection" … */
  haptics: string[];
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
  /** The newest usage events, oldest first. */
  analyticsEvents: { name: string; params: Record<string, string | number | boolean> }[];
}

declare global {
  interface Window {
    vorlixDevice?: VorlixDevice;
  }
}

export function addToDevice(part: Partial<VorlixDevice>): void {
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE !== '1' || typeof window === 'undefined') return;
  window.vorlixDevice = Object.assign(window.vorlixDevice ?? ({} as VorlixDevice), part);
}
