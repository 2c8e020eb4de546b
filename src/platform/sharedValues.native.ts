/** The phone has only one window. */
export const isStorageShared = (): boolean => false;

export const writeBesideOthers = (_key: string, run: () => void): void => run();

export const removeForAll = (_key: string, run: () => void): void => run();

export const followOtherWindows = (_follow: () => void) => () => {};
