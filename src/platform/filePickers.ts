import { toPath } from './filePath';
import { LARGEST_COPY } from './lentCopies';
import { writeStream } from './pageFiles';

export interface PickedFile {
  /** The file's address. The device can read it until `releaseLentFiles` is called. */
  uri: string;
  name?: string;
  mimeType?: string;
  /** In bytes, if the device knows it. */
  size?: number;
}

export type PickerFailure = 'camera_unavailable' | 'permission' | 'other';

export type PickerOutcome =
  | {
      kind: 'picked';
      files: PickedFile[] /** Files that were chosen but can't be read. */;
      failedCount: number;
    }
  | { kind: 'cancelled' }
  | { kind: 'failed'; reason: PickerFailure };

/** The file's address ends with the page. So the device gets a copy, in case the letter isn't stored by then. */
async function take(file: File): Promise<PickedFile> {
  const uri = URL.createObjectURL(file);
  if (file.size <= LARGEST_COPY) {
    await writeStream(toPath(uri), file.stream()).catch((error) =>
      console.warn('[Files] A picked file could not be copied:', error),
    );
  }
  return { uri, name: file.name, mimeType: file.type || undefined, size: file.size };
}

/** The browser has one picker. On a phone it offers the camera as well. */
function pick({ accept = '', capture = '', multiple = false }): Promise<PickerOutcome> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.capture = capture;
  input.multiple = multiple;
  return new Promise((resolve) => {
    input.addEventListener('cancel', () => resolve({ kind: 'cancelled' }));
    input.addEventListener('change', async () => {
      const files = await Promise.all(Array.from(input.files ?? [], take));
      resolve({ kind: 'picked', files, failedCount: 0 });
    });
    input.click();
  });
}

const MEDIA = 'image/*,video/*';

/** Any number of photos and videos from the device's library. */
export const pickMedia = (): Promise<PickerOutcome> => pick({ accept: MEDIA, multiple: true });

/** One photo or video, taken now. */
export const takeMedia = (): Promise<PickerOutcome> => pick({ accept: MEDIA, capture: 'environment' });

export const pickFiles = (): Promise<PickerOutcome> => pick({ multiple: true });
