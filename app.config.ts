import { cpSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  withAndroidManifest,
  withDangerousMod,
  withGradleProperties,
  withMainActivity,
  withProjectBuildGradle,
} from 'expo/config-plugins';
import androidFonts from './src/assets/fonts/android-fonts.json';

/** Where the build talks to; empty values mean production. */
const buildSettings = {
  API_BASE_URL: process.env.API_BASE_URL ?? '',
  API_ENV: process.env.API_ENV ?? '',
  IDENTITY_BASE_URL: process.env.IDENTITY_BASE_URL ?? '',
  WS_BASE_URL: process.env.WS_BASE_URL ?? '',
  /** "1" for packages that the service hands out itself: their updates come from there too. */
  WEB_DISTRIBUTION: process.env.WEB_DISTRIBUTION ?? '',
  /** "1" in a build for the local service. */
  LOCAL_SERVICE: process.env.EXPO_PUBLIC_LOCAL_SERVICE ?? '',
};

/**
 * The file that ties a build to its analytics and configuration services. Without one the application starts
 * without them.
 */
const googleServicesFile = process.env.GOOGLE_SERVICES_FILE;

/** The one in `src/deployment/hosts.ts`, which can't be read from here. */
const MAIL_DOMAIN = 'vorlix.example';

/** All but plain text: of a single share of that type the library gives the text, and never the file. */
const SHARED_TYPES = [
  ...['application/*', 'audio/*', 'font/*', 'image/*', 'message/*', 'model/*', 'video/*'],
  ...['text/calendar', 'text/css', 'text/csv', 'text/html', 'text/markdown', 'text/vcard', 'text/x-vcard'],
];

const config: ExpoConfig = {
  name: 'VorlixMail',
  slug: 'vorlixmail',
  scheme: 'vorlixmail',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './src/assets/icon/launcher.png',
  platforms: ['android', 'web'],
  android: {
    package: 'example.vorlix.mail',
    versionCode: 1,
    adaptiveIcon: { foregroundImage: './src/assets/icon/foreground.png', backgroundColor: '#000000' },
    // Keys and passwords cannot leave the device, and what they protect must not either.
    allowBackup: false,
    permissions: [
      ...['android.permission.USE_BIOMETRIC', 'android.permission.USE_FINGERPRINT'],
      ...['android.permission.POST_NOTIFICATIONS', 'android.permission.CAMERA'],
      ...(buildSettings.WEB_DISTRIBUTION === '1' ? ['android.permission.REQUEST_INSTALL_PACKAGES'] : []),
    ],
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      // The phone's own pickers hand over what was chosen, and nothing else.
      'android.permission.READ_MEDIA_IMAGES',
      'android.permission.READ_MEDIA_VIDEO',
      'android.permission.READ_MEDIA_AUDIO',
      // Analytics asks for them, to know who saw which advertisement.
      'com.google.android.gms.permission.AD_ID',
      'android.permission.ACCESS_ADSERVICES_AD_ID',
      'android.permission.ACCESS_ADSERVICES_ATTRIBUTION',
    ],
    googleServicesFile,
    // Invitations arrive as links to the service's own site.
    intentFilters: [
      {
        action: 'VIEW',
        autoVerify: true,
        category: ['BROWSABLE', 'DEFAULT'],
        data: [MAIL_DOMAIN, `*.${MAIL_DOMAIN}`].map((host) => ({
          scheme: 'https',
          host,
          pathPrefix: '/app/auth/invitation',
        })),
      },
    ],
  },
  web: {
    bundler: 'metro',
    output: 'single',
    name: 'Vorlix Mail',
    favicon: './src/assets/icon/launcher.png',
  },
  plugins: [
    ['expo-font', { android: { fonts: androidFonts } }],
    [
      'expo-splash-screen',
      {
        backgroundColor: '#FFFFFF',
        dark: { backgroundColor: '#181818' },
        android: { drawable: { icon: './src/assets/icon/no-logo.xml' } },
      },
    ],
    // Its rules name what a backup may hold: here that is nothing.
    ['expo-secure-store', { configureAndroidBackup: false }],
    // Without a word it would ask for the microphone, to film with sound.
    ['expo-image-picker', { microphonePermission: false }],
    // Plays on with the screen off, and records nothing.
    ['expo-audio', { microphonePermission: false, recordAudioAndroid: false }],
    // Else the phone lays a veil of its own under its buttons, and colours them by that.
    ['expo-navigation-bar', { enforceContrast: false }],
    ['expo-notifications', { color: '#0DF189', defaultChannel: 'default-channel-id' }],
    [
      'expo-sharing',
      {
        android: { enabled: true, singleShareMimeTypes: SHARED_TYPES, multipleShareMimeTypes: ['*/*'] },
      },
    ],
    ...(googleServicesFile ? ['@react-native-firebase/app'] : []),
  ],
  extra: buildSettings,
};

const withApplicationFlags = (before: ExpoConfig) =>
  withAndroidManifest(before, (mod) => {
    const flags: Record<string, string | undefined> = AndroidConfig.Manifest.getMainApplicationOrThrow(
      mod.modResults,
    ).$;
    flags['android:dataExtractionRules'] = '@xml/data_extraction_rules';
    // Android 10 lets an application write into Downloads only under the storage rules before it.
    flags['android:requestLegacyExternalStorage'] = 'true';
    // All texts are English. On a phone set to Arabic a mirrored window would page and swipe the wrong way.
    flags['android:supportsRtl'] = 'false';
    // A library that brings another word for these would end the build.
    flags['tools:replace'] = 'android:allowBackup,android:supportsRtl';
    // The local service has no certificate.
    if (buildSettings.LOCAL_SERVICE === '1') flags['android:usesCleartextTraffic'] = 'true';
    return mod;
  });

/**
 * Android tells an activity that it makes anew what opened the former one: after hours in the background a shortcut would
 * open one more letter, and a tap on a notification the message of the tap before. React in turn misses what opens the
 * application while it wakes up, and asks the activity for it later.
 */
const OPENINGS = `
  override fun onNewIntent(intent: Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }

  override fun onCreate(savedInstanceState: Bundle?) {
    if (savedInstanceState != null || intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0) {
      intent = Intent(Intent.ACTION_MAIN)
    }`;

const withOwnActivity = (before: ExpoConfig) =>
  withMainActivity(before, (mod) => {
    const replace = (generated: string, own: string) => {
      if (!mod.modResults.contents.includes(generated)) throw new Error(`No "${generated}" in the activity`);
      mod.modResults.contents = mod.modResults.contents.replace(generated, own);
    };
    replace('import android.os.Bundle', 'import android.content.Intent\nimport android.os.Bundle');
    replace('\n  override fun onCreate(savedInstanceState: Bundle?) {', OPENINGS);
    // It asks for a component of the template's name, which would not be found.
    replace('String = "main"', `String = "${before.slug}"`);
    return mod;
  });

/** The icon of notifications, and what a long press on the application's own icon offers. */
const withResources = (before: ExpoConfig) =>
  withDangerousMod(before, [
    'android',
    (mod) => {
      const resources = join(mod.modRequest.platformProjectRoot, 'app/src/main/res');
      cpSync(join(mod.modRequest.projectRoot, 'src/assets/android'), resources, { recursive: true });
      const shortcuts = join(resources, 'xml/shortcuts.xml');
      // Resources know no placeholders, and a shortcut has to name the application that it opens.
      const text = readFileSync(shortcuts, 'utf8').replaceAll('APPLICATION_ID', mod.android?.package ?? '');
      writeFileSync(shortcuts, text);
      return mod;
    },
  ]);

const withResourceNames = (before: ExpoConfig) =>
  withAndroidManifest(before, (mod) => {
    const { addMetaDataItemToMainApplication, getMainActivityOrThrow, getMainApplicationOrThrow } =
      AndroidConfig.Manifest;
    const application = getMainApplicationOrThrow(mod.modResults);
    const icon = '@drawable/ic_notification';
    for (const library of ['com.google.firebase.messaging', 'expo.modules.notifications']) {
      addMetaDataItemToMainApplication(application, `${library}.default_notification_icon`, icon, 'resource');
    }
    const activity = getMainActivityOrThrow(mod.modResults);
    Object.assign(activity, {
      'meta-data': [{ $: { 'android:name': 'android.app.shortcuts', 'android:resource': '@xml/shortcuts' } }],
    });
    // Nothing on screen depends on them: nobody has to lose their place for a larger font or another language.
    activity.$['android:configChanges'] += '|fontScale|locale|layoutDirection';
    return mod;
  });

const LOADER = 'org.unimodules.core.AppLoader#react-native-headless';

/** What wakes the application for a message: ours in `modules/phone`, in the place of Expo's. */
const withMessageLoader = (before: ExpoConfig) =>
  withAndroidManifest(before, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    const item = { 'android:name': LOADER, 'android:value': 'example.vorlix.phone.MessageLoader' };
    application['meta-data'] ??= [];
    application['meta-data'].push({ $: Object.assign(item, { 'tools:replace': 'android:value' }) });
    return mod;
  });

/** The newest that its makers have tried with the Kotlin of this React Native. */
const FIREBASE = '34.15.0';

const withFirebaseVersion = (before: ExpoConfig) =>
  withProjectBuildGradle(before, (mod) => {
    mod.modResults.contents += `\next.set('react-native', [versions: [firebase: [bom: '${FIREBASE}']]])\n`;
    return mod;
  });

/** Two libraries bring a copy of it, and the build would end there. */
const withOneNitroLibrary = (before: ExpoConfig) =>
  withGradleProperties(before, (mod) => {
    const key = 'android.packagingOptions.pickFirsts';
    mod.modResults.push({ type: 'property', key, value: '**/libNitroModules.so' });
    return mod;
  });

export default [
  ...[withOwnActivity, withApplicationFlags, withResources, withResourceNames],
  ...[withMessageLoader, withFirebaseVersion, withOneNitroLibrary],
].reduce((before, change) => change(before), config);
