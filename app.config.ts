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

/** The servers that the build uses. Empty values mean production. */
const buildSettings = {
  API_BASE_URL: process.env.API_BASE_URL ?? '',
  API_ENV: process.env.API_ENV ?? '',
  IDENTITY_BASE_URL: process.env.IDENTITY_BASE_URL ?? '',
  WS_BASE_URL: process.env.WS_BASE_URL ?? '',
  /** "1" for packages that the service itself offers for download. They load their updates from there, too. */
  WEB_DISTRIBUTION: process.env.WEB_DISTRIBUTION ?? '',
  /** "1" in a build for the local service. */
  LOCAL_SERVICE: process.env.EXPO_PUBLIC_LOCAL_SERVICE ?? '',
};

/**
 * Connects the build to its Firebase project, for push, remote configuration and analytics. Without the file the
 * application works without them.
 */
const googleServicesFile = process.env.GOOGLE_SERVICES_FILE;

/** The domain in `src/deployment/hosts.ts`, which can't be imported here. */
const MAIL_DOMAIN = 'vorlix.example';

/** All types but `text/plain`: of a single shared file of that type, the library passes the text and not the file. */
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
    // A backup never contains keys and passwords, so it must not contain the data that they protect either.
    allowBackup: false,
    permissions: [
      ...['android.permission.USE_BIOMETRIC', 'android.permission.USE_FINGERPRINT'],
      ...['android.permission.POST_NOTIFICATIONS', 'android.permission.CAMERA'],
      ...(buildSettings.WEB_DISTRIBUTION === '1' ? ['android.permission.REQUEST_INSTALL_PACKAGES'] : []),
    ],
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      // Files are chosen in the phone's own pickers, which need no permission.
      'android.permission.READ_MEDIA_IMAGES',
      'android.permission.READ_MEDIA_VIDEO',
      'android.permission.READ_MEDIA_AUDIO',
      // The analytics library adds these. They tell advertisers who the user is.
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
    // It would set its own rules for backups. Ours are in `data_extraction_rules.xml` and exclude everything.
    ['expo-secure-store', { configureAndroidBackup: false }],
    // By default it asks for the microphone, to record videos with sound.
    ['expo-image-picker', { microphonePermission: false }],
    // The application plays sound, but never records any.
    ['expo-audio', { microphonePermission: false, recordAudioAndroid: false }],
    // Otherwise Android draws a half-transparent bar behind its buttons, and colours them to match it.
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
    // Android 10 lets an application write into Downloads only under the storage rules of earlier versions.
    flags['android:requestLegacyExternalStorage'] = 'true';
    // All texts are English. On a phone set to Arabic, Android would mirror the window, and swipes would go the wrong
    // way.
    flags['android:supportsRtl'] = 'false';
    // Otherwise the build fails when a library sets another value for these.
    flags['tools:replace'] = 'android:allowBackup,android:supportsRtl';
    // The local service has no certificate.
    if (buildSettings.LOCAL_SERVICE === '1') flags['android:usesCleartextTraffic'] = 'true';
    return mod;
  });

/**
 * When Android creates the activity again, as after hours in the background, it repeats the intent that opened the
 * application. A shortcut would open another new letter, and an old notification its message again. On the other hand,
 * React Native asks the activity late for an intent that arrives while the application starts. So the activity must
 * keep the newest one.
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
    // The template starts a component named "main". Ours has the name of the application.
    replace('String = "main"', `String = "${before.slug}"`);
    return mod;
  });

/** Adds the icon of notifications, and the shortcuts that a long press on the application's icon shows. */
const withResources = (before: ExpoConfig) =>
  withDangerousMod(before, [
    'android',
    (mod) => {
      const resources = join(mod.modRequest.platformProjectRoot, 'app/src/main/res');
      cpSync(join(mod.modRequest.projectRoot, 'src/assets/android'), resources, { recursive: true });
      const shortcuts = join(resources, 'xml/shortcuts.xml');
      // A shortcut must name the id of the application, and resource files have no placeholder for it.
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
    // Otherwise Android restarts the activity when the user changes the font size or the language, and the open screen
    // is lost.
    activity.$['android:configChanges'] += '|fontScale|locale|layoutDirection';
    return mod;
  });

const LOADER = 'org.unimodules.core.AppLoader#react-native-headless';

/** Our loader in `modules/phone` replaces the one of Expo. It starts the application when a push message arrives. */
const withMessageLoader = (before: ExpoConfig) =>
  withAndroidManifest(before, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    const item = { 'android:name': LOADER, 'android:value': 'example.vorlix.phone.MessageLoader' };
    application['meta-data'] ??= [];
    application['meta-data'].push({ $: Object.assign(item, { 'tools:replace': 'android:value' }) });
    return mod;
  });

/** The newest version that was tested with the Kotlin version of this React Native. */
const FIREBASE = '34.15.0';

const withFirebaseVersion = (before: ExpoConfig) =>
  withProjectBuildGradle(before, (mod) => {
    mod.modResults.contents += `\next.set('react-native', [versions: [firebase: [bom: '${FIREBASE}']]])\n`;
    return mod;
  });

/** Two libraries contain a copy of this file. Without this setting the build fails. */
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
