import { createSignal } from '@/platform/signal';

/** The open dialogs, sheets and menus, the topmost last. */
const openDialogs = createSignal<readonly object[]>([]);

/** The returned function removes the dialog again. */
export function pushDialog(dialog: object): () => void {
  openDialogs.set([...openDialogs.get(), dialog]);
  return () => openDialogs.set(openDialogs.get().filter((open) => open !== dialog));
}

export const listenToDialogs = openDialogs.listen;

/** Whether an open dialog lies above this one or, without `dialog`, above the screens. */
export function isBehindDialog(dialog?: object): boolean {
  const open = openDialogs.get();
  return dialog ? open.slice(0, -1).includes(dialog) : open.length > 0;
}
