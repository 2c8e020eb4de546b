import type { Feedback } from '@/mail/changes';
import type { SavedDraftRef } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { EmailListItem, RowKey } from '../rows/emailListItem';

/** What the actions need to know of the screen. Each function returns the state at the time of the call. */
export interface ListOnScreen {
  /** The rows of the committed folder, as last drawn. */
  getItems: () => readonly EmailListItem[];
  /** Undefined for a row that is not in the list. */
  getItem: (key: RowKey) => EmailListItem | undefined;
  /** In the order in which they were selected. */
  getSelection: () => readonly RowKey[];
  setSelection: (keys: readonly RowKey[]) => void;
  /** The user drags a page or a row, or has just stopped: a press that arrives now ends the drag and is no tap. */
  isTapGuarded: () => boolean;
}

/** What the actions work with: the store, the screen, sheets and toasts. */
export interface ActionContext extends StoreAccess, Feedback {
  screen: ListOnScreen;
  showSelectionLimit: (message: string) => void;
  openFolderSheet: () => void;
  closeFolderSheet: () => void;
  /** Asks the user before more drafts are discarded than rows are selected. */
  confirmDiscard: (drafts: number) => Promise<boolean>;
  /** Stops the saving of these drafts for good. */
  discardLetters: (drafts: readonly SavedDraftRef[]) => Promise<void>;
}
