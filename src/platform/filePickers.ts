export interface PickedFile {
  /** The file's address. It can be read as long as the application runs. */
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

/** The browser has one picker. On a phone it offers the camera as well. */
function pick({ accept = '', capture = '', multiple = false }): Promise<PickerOutcome> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.capture = capture;
  input.multiple = multiple;
  return new Promise((resolve) => {
    input.addEventListener('cancel', () => resolve({ kind: 'cancelled' }));
    input.addEventListener('change', () => {
      const files = Array.from(input.files ?? [], (file) => ({
        uri: URL.createObjectURL(file),
        name: file.name,
        mimeType: file.type || undefined,
        size: file.size,
      }));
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
