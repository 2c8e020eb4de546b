import Constants from 'expo-constants';
import { File } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { toFileUri } from './filePath';

const PACKAGE_TYPE = 'application/vnd.android.package-archive';
/** Lets the installer read a file that belongs to this application. */
const GRANT_READING = 1;

const isDirect = String(Constants.expoConfig?.extra?.WEB_DISTRIBUTION ?? '') === '1';

export const isWebDistribution = (): boolean => isDirect;

/** The installer itself leads to the permission where it is missing. */
export const canInstallPackages = async (): Promise<boolean> => true;

export async function openInstallPermissionSettings(): Promise<void> {
  await startActivityAsync('android.settings.MANAGE_UNKNOWN_APP_SOURCES', {
    data: `package:${Constants.expoConfig?.android?.package}`,
  });
}

export async function installPackage(path: string): Promise<void> {
  await startActivityAsync('android.intent.action.VIEW', {
    data: new File(toFileUri(path)).contentUri,
    type: PACKAGE_TYPE,
    flags: GRANT_READING,
  });
}
