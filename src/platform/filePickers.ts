export interface PickedFile {
  /** Where the bytes can be read for as long as the application runs. */
  uri: string;
  name?: string;
  mimeType?: string;
  /** Bytes, where the device says so. */
  size?: number;
}

export type PickerFailure = 'camera_unavailable' | 'permission' | 'other';

export type PickerOutcome =
  | { kind: 'picked'; files: PickedFile[] /** Chosen but not to be read. */; failedCount: number }
  | { kind: 'cancelled' }
  | { kind: 'failed'; reason: PickerFailure };

/** The browser has one picker, which offers the camera where there is one. */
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

/** Photos and videos of the device's library, any number. */
export const pickMedia = (): Promise<PickerOutcome> => pick({ accept: MEDIA, multiple: true });

/** One photo or video, taken now. */
export const takeMedia = (): Promise<PickerOutcome> => pick({ accept: MEDIA, capture: 'environment' });

/** Files of any kind, any number. */
export const pickFiles = (): Promise<PickerOutcome> => pick({ multiple: true });
