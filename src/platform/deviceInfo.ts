import { buildManifest } from './buildManifest';

export interface DeviceInfo {
  platform: 'android' | 'web';
  /** The installed application's version, dotted numbers. */
  appVersion: string;
  /** The system's version, such as "15". Empty when the device doesn't tell it. */
  osVersion: string;
  /** Android's API level; null in a browser. */
  apiLevel: number | null;
  /** The model's name, such as "Pixel 9". */
  model: string;
}

export const deviceInfo: DeviceInfo = {
  platform: 'web',
  appVersion: buildManifest.version ?? '0.0.0',
  osVersion: '',
  apiLevel: null,
  model: 'Browser',
};

/** The whole screen in density-independent units; undefined when it cannot be read. */
export function getScreenSize(): { width: number; height: number } | undefined {
  if (typeof screen === 'undefined') return undefined;
  return { width: Math.round(screen.width), height: Math.round(screen.height) };
}
