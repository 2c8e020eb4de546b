import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import type { MailboxRecord } from '@/mail/folders/types';
import type { StoreAccess } from '@/store/state';
import type { Haptics } from '@/ui/hooks/haptics';
import type { UndoHandle, UndoToastOptions } from '@/ui/toasts';
import { isListOnScreen, selectCurrentListQuery } from '../../lists/messageListSelectors';
import type { ListOnScreen } from '../types';

/** What the list's actions work with: the store, the screen, and the ways to tell the user something. */
export interface ActionContext extends StoreAccess {
  screen: ListOnScreen;
  getHaptics: () => Haptics;
  offerUndo: (options: UndoToastOptions) => UndoHandle;
  showError: (message: string) => void;
  showSelectionLimit: (message: string) => void;
  openFolderSheet: () => void;
  closeFolderSheet: () => void;
}

/**
 * The list in which an action begins. Whatever comes of it later concerns this list and this account alone, however far
 * the user has gone on.
 */
export interface ActionOrigin {
  folder: MailboxRecord;
  query: string;
  account: AccountGuard;
}

/** Nothing while no folder is open. */
export function captureOrigin({ getState }: StoreAccess): ActionOrigin | null {
  const state = getState();
  const folder = state.mailbox.selected;
  return folder && { folder, query: selectCurrentListQuery(state), account: guardAccount(getState) };
}

/** Whether the list on screen is still the one in which the action began. */
export function isOriginOnScreen({ getState }: StoreAccess, { folder, query }: ActionOrigin): boolean {
  const state = getState();
  return isListOnScreen(state, folder.id, query) && state.message.dataMailboxId === folder.id;
}
