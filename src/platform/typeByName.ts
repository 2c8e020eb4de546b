/** What browsers show and what letters may contain, beside the types in `attachments/fileTypes`. */
const TYPES = new Map([
  ['aac', 'audio/aac'],
  ['avi', 'video/x-msvideo'],
  ['bmp', 'image/bmp'],
  ['flac', 'audio/flac'],
  ['log', 'text/plain'],
  ['ogg', 'audio/ogg'],
  ['opus', 'audio/ogg'],
]);

/** The type that the device knows for the ending of a file's name. */
export const getTypeByName = async (name: string): Promise<string> =>
  TYPES.get(name.slice(name.lastIndexOf('.') + 1).toLowerCase()) ?? 'application/octet-stream';
