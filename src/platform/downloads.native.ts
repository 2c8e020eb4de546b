import { Directory, File } from 'expo-file-system';
// biome-ignore lint/correctness/useReactNativePlatformComponents: the phones are Android phones
import { PermissionsAndroid } from 'react-native';
import BlobUtil from 'react-native-blob-util';
import { deviceInfo } from './deviceInfo';
import { toFileUri } from './filePath';
import { deviceFiles } from './files';
import { duringSystemPrompt } from './systemPrompt';
import type { HandedFile } from './types';

/** Elsewhere for each user of the phone: in a work profile it isn't the one of the phone's owner. */
const downloads = () => new Directory(toFileUri(deviceFiles.downloadsPath));

/**
 * A name left there by another installation cannot be written again, and the text may be all that opens an
 * account: it then gets a name with the time in it.
 */
export async function writeTextToDownloads(name: string, text: string): Promise<string> {
  try {
    write(name, text);
    return name;
  } catch {
    const unused = withTime(name);
    write(unused, text);
    return unused;
  }
}

function write(name: string, text: string): void {
  downloads().createFile(name, 'text/plain').write(text);
}

function withTime(name: string): string {
  const dot = name.lastIndexOf('.');
  const end = dot > 0 ? dot : name.length;
  return `${name.slice(0, end)}(${Date.now()})${name.slice(end)}`;
}

/** From Android 10 on the media store takes the file, and before that the folder itself. */
export async function copyToDownloads({ path, name, mimeType }: HandedFile): Promise<boolean> {
  if ((deviceInfo.apiLevel ?? 0) >= 29) {
    const insert = (as: string) =>
      BlobUtil.MediaCollection.copyToMediaStore({ name: as, parentFolder: '', mimeType }, 'Download', path);
    await insert(name).catch(() => insert(withTime(name)));
    return true;
  }
  if (!(await requestDirectWriteStoragePermission())) return false;
  const toTarget = (as: string) => `${deviceFiles.downloadsPath}/${as}`;
  const target = toTarget((await deviceFiles.exists(toTarget(name))) ? withTime(name) : name);
  await deviceFiles.copy(path, target);
  // Listings that miss the file until the next restart are no failure.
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
