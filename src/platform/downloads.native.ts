import { Directory, File } from 'expo-file-system';
// biome-ignore lint/correctness/useReactNativePlatformComponents: the phones are Android phones
import { PermissionsAndroid } from 'react-native';
import { deviceInfo } from './deviceInfo';
import { toFileUri } from './filePath';
import { deviceFiles } from './files';
import { phoneModule } from './phoneModule.native';
import { duringSystemPrompt } from './systemPrompt';
import type { HandedFile } from './types';

/** Each user of the phone has another path. In a work profile it isn't the path of the phone's owner. */
const downloads = () => new Directory(toFileUri(deviceFiles.downloadsPath));

/** From Android 10 on, the system's media store takes the files, and the folder shows the application only its own. */
const hasMediaStore = () => (deviceInfo.apiLevel ?? 0) >= 29;

/**
 * When a file can't be written under its name, its name gets the time added. The text may be a recovery phrase, so it
 * must be saved somehow.
 */
export async function writeTextToDownloads(name: string, text: string): Promise<string> {
  const write = async (as: string) => {
    if (hasMediaStore()) return phoneModule.writeIntoDownloads(as, text);
    downloads().createFile(as, 'text/plain').write(text);
    return as;
  };
  return write(name).catch(() => write(withTime(name)));
}

function withTime(name: string): string {
  const dot = name.lastIndexOf('.');
  const end = dot > 0 ? dot : name.length;
  return `${name.slice(0, end)}(${Date.now()})${name.slice(end)}`;
}

export async function copyToDownloads({ path, name }: HandedFile): Promise<boolean> {
  if (hasMediaStore()) {
    const copy = (as: string) => phoneModule.copyIntoDownloads(as, path);
    await copy(name).catch(() => copy(withTime(name)));
    return true;
  }
  if (!(await requestDirectWriteStoragePermission())) return false;
  const toTarget = (as: string) => `${deviceFiles.downloadsPath}/${as}`;
  const target = toTarget((await deviceFiles.exists(toTarget(name))) ? withTime(name) : name);
  await deviceFiles.copy(path, target).catch(async (failure) => {
    // Half of the file would look like all of it.
    await deviceFiles.remove(target).catch(() => undefined);
    throw failure;
  });
  // If the scan fails, file managers show the file after the next restart of the phone.
  await deviceFiles.scan(target).catch(() => undefined);
  return true;
}

export async function isInDownloads(name: string): Promise<boolean> {
  return new File(downloads(), name).exists;
}

export async function requestDirectWriteStoragePermission(): Promise<boolean> {
  if ((deviceInfo.apiLevel ?? 0) >= 30) return true;
  try {
    const answer = await duringSystemPrompt(() =>
      PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE, {
        title: 'Storage Permission',
        message: 'Vorlix Mail needs permission to save files',
        buttonNeutral: 'Ask Me Later',
        buttonNegative: 'Cancel',
        buttonPositive: 'OK',
      }),
    );
    return answer === PermissionsAndroid.RESULTS.GRANTED;
  } catch (error) {
    console.error('Permission request failed:', error);
    return false;
  }
}
