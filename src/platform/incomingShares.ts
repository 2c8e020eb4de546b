import { createSignal } from './signal';
import type { IncomingFile } from './types';
import { addToDevice } from './vorlixDevice';

export type { IncomingFile } from './types';

const shares = createSignal<readonly IncomingFile[]>([]);
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ shareFiles: shares.set });

/** Called for each share, also for the one that started the application. Returns the removal of the listener. */
export const onIncomingShare = (listener: (files: readonly IncomingFile[]) => void): (() => void) =>
  shares.listen((files) => {
    if (files.length > 0) listener(files);
  });
