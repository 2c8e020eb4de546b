/** The phone has only one window. */
export const isStorageShared = (): boolean => false;

export const writeBesideOthers = (write: () => void): void => write();

export const followOtherWindows = (_follow: () => void) => () => {};
