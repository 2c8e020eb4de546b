const BEGINNING = [0x50, 0x4b, 0x03, 0x04];

/** Android's packages are ZIP archives. */
export const beginsAsPackage = (bytes: Uint8Array): boolean =>
  BEGINNING.every((byte, index) => bytes[index] === byte);
