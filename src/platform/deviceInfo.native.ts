/*
 * Describes the Android phone by values read once at load, with fallbacks for missing ones, and
 * measures the screen anew at each call.
 */
import { nativeApplicationVersion } from 'expo-application';
import { modelName, osVersion, platformApiLevel } from 'expo-device';
import { Dimensions } from 'react-native';
import type { DeviceInfo } from './deviceInfo';

export const deviceInfo: DeviceInfo = {
  platform: 'android',
  appVersion: nativeApplicationVersion ?? '0.0.0',
  osVersion: osVersion ?? '',
  apiLevel: platformApiLevel,
  model: modelName ?? '',
};

export function getScreenSize(): { width: number; height: number } | undefined {
  const { width, height } = Dimensions.get('screen');
  // A side of zero counts as unreadable.
  return width > 0 && height > 0 ? { width: Math.round(width), height: Math.round(height) } : undefined;
}
