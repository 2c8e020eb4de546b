const BEGINNING = [0x50, 0x4b, 0x03, 0x04];

/** Packages of applications are archives. */
export const beginsAsPackage = (bytes: Uint8Array): boolean =>
  BEGINNING.every((byte, index) => bytes[index] === byte);
