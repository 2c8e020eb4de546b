import type { ExpoConfig } from 'expo/config';
import androidFonts from './src/assets/fonts/android-fonts.json';

/** Where the build talks to; empty values mean production. */
const buildSettings = {
  API_BASE_URL: process.env.API_BASE_URL ?? '',
  API_ENV: process.env.API_ENV ?? '',
  IDENTITY_BASE_URL: process.env.IDENTITY_BASE_URL ?? '',
  WS_BASE_URL: process.env.WS_BASE_URL ?? '',
  /** "1" in a build for the local service. */
  LOCAL_SERVICE: process.env.EXPO_PUBLIC_LOCAL_SERVICE ?? '',
};

const config: ExpoConfig = {
  name: 'VorlixMail',
  slug: 'vorlixmail',
  scheme: 'vorlixmail',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  platforms: ['android', 'web'],
  android: {
    package: 'example.vorlix.mail',
    versionCode: 1,
  },
  web: { bundler: 'metro', output: 'single', name: 'Vorlix Mail' },
  plugins: [['expo-font', { android: { fonts: androidFonts } }]],
  extra: buildSettings,
};

export default config;
