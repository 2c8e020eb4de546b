/*
 * Turns the phone's library, camera and document picker into one kind of outcome: picked,
 * cancelled or failed. Each system dialog runs inside duringSystemPrompt. Errors from the pickers
 * are logged and returned as a failure, so callers read the outcome instead of catching.
 */
import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerOptions,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import type { PickedFile, PickerOutcome } from './filePickers';
import { deviceFiles } from './files';
import { takeLentFiles } from './lentFiles.native';
import { duringSystemPrompt } from './systemPrompt';

const MEDIA: ImagePickerOptions = { mediaTypes: ['images', 'videos'], quality: 1 };

async function askForMedia(launch: () => Promise<ImagePickerResult>): Promise<PickerOutcome> {
  try {
    const result = await duringSystemPrompt(launch);
    if (result.canceled) return { kind: 'cancelled' };
    // One rejected stat rejects the whole group, and the outcome is then 'failed' without files.
    const files = await Promise.all(
      result.assets.map(async ({ uri, fileName, mimeType, fileSize }) => ({
        uri,
        name: fileName ?? undefined,
        mimeType,
        // For pictures in a cloud the library may not know the size and says 0.
        size: fileSize || (await deviceFiles.stat(uri)).size,
      })),
    );
    return { kind: 'picked', files, failedCount: 0 };
  } catch (error) {
    console.warn('[Files] The picture picker failed:', error);
    // The error is told apart only by its message: "activity" or "camera" in any case gives
    // 'camera_unavailable'.
    const isCameraMissing = /camera|activity/i.test(error instanceof Error ? error.message : '');
    return { kind: 'failed', reason: isCameraMissing ? 'camera_unavailable' : 'other' };
  }
}

export const pickMedia = (): Promise<PickerOutcome> =>
  askForMedia(() => launchImageLibraryAsync({ ...MEDIA, allowsMultipleSelection: true }));

export async function takeMedia(): Promise<PickerOutcome> {
  // A request that rejects counts as a refusal, so the camera isn't launched.
  const granted = await duringSystemPrompt(requestCameraPermissionsAsync).then(
    (permission) => permission.granted,
    () => false,
  );
  return granted ? askForMedia(() => launchCameraAsync(MEDIA)) : { kind: 'failed', reason: 'permission' };
}

export async function pickFiles(): Promise<PickerOutcome> {
  try {
    const result = await duringSystemPrompt(() =>
      getDocumentAsync({ multiple: true, copyToCacheDirectory: false }),
    );
    if (result.canceled) return { kind: 'cancelled' };
    // The picker copies nothing itself. The results are matched to the assets by their position,
    // so both lists must keep the same order.
    const copies = await takeLentFiles(result.assets.map(({ uri }) => uri));
    const files = result.assets.flatMap(({ name, mimeType }, place): PickedFile[] => {
      const copy = copies[place];
      if (copy?.status !== 'fulfilled') return [];
      return [{ name, mimeType, uri: copy.value.uri, size: copy.value.size }];
    });
    // Files without a fulfilled copy were dropped above: of 3 chosen files with 1 rejected, 2 are
    // returned and failedCount is 1.
    return { kind: 'picked', files, failedCount: copies.length - files.length };
  } catch (error) {
    console.warn('[Files] The file picker failed:', error);
    return { kind: 'failed', reason: 'other' };
  }
}
