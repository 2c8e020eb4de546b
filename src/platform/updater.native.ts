/*
 * Tells whether a file begins as an Android package, opens the setting that permits installing,
 * and starts the system's installer. Both calls that open a system screen run inside
 * `duringSystemPrompt`, so that leaving the application for them can be told from the user leaving
 * it.
 */
import { applicationId } from 'expo-application';
import Constants from 'expo-constants';
import { File, FileMode } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { toFileUri } from './filePath';
import { beginsAsPackage } from './packageFile';
import { phoneModule } from './phoneModule.native';
import { duringSystemPrompt } from './systemPrompt';

const PACKAGE_TYPE = 'application/vnd.android.package-archive';
/** Android's flag that lets the installer read the file. */
const GRANT_READING = 1;

/**
 * A number 1 and a text "1" both count; a missing setting gives false.
 */
const isDirect = String(Constants.expoConfig?.extra?.WEB_DISTRIBUTION ?? '') === '1';

export const isWebDistribution = (): boolean => isDirect;

export const canInstallPackages = (): Promise<boolean> => phoneModule.canInstallPackages();

export async function openInstallPermissionSettings(): Promise<void> {
  const data = `package:${applicationId}`;
  await duringSystemPrompt(() => startActivityAsync('android.settings.MANAGE_UNKNOWN_APP_SOURCES', { data }));
}

export async function isPackage(path: string): Promise<boolean> {
  const file = new File(toFileUri(path)).open(FileMode.ReadOnly);
  try {
    return beginsAsPackage(file.readBytes(4));
  } finally {
    // Runs also when reading throws, so no file handle stays open.
    file.close();
  }
}

export async function installPackage(path: string): Promise<void> {
  // Android forbids handing a `file:` address to another application, so the installer gets a
  // content address, readable through `GRANT_READING`.
  const data = new File(toFileUri(path)).contentUri;
  await duringSystemPrompt(() =>
    startActivityAsync('android.intent.action.VIEW', { data, type: PACKAGE_TYPE, flags: GRANT_READING }),
  );
}
