import type { SavedDraftRef } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { Feedback } from '../../changes';
import type { EmailListItem, RowKey } from '../rows/emailListItem';

/** What the actions on rows see of the screen. Every function answers for the moment at which it is called. */
export interface ListOnScreen {
  /** The live rows of the committed folder as last drawn. */
  getItems: () => readonly EmailListItem[];
  /** Nothing for a row of another folder. */
  getItem: (key: RowKey) => EmailListItem | undefined;
  /** In the order in which they were selected. */
  getSelection: () => readonly RowKey[];
  setSelection: (keys: readonly RowKey[]) => void;
  /** A pager or row gesture is under way or has just ended: what looks like a tap is its end. */
  isTapGuarded: () => boolean;
}

/** What the list's actions work with: the store, the screen, and the ways to tell the user something. */
export interface ActionContext extends StoreAccess, Feedback {
  screen: ListOnScreen;
  showSelectionLimit: (message: string) => void;
  openFolderSheet: () => void;
  closeFolderSheet: () => void;
  /** Asked where the rows stand for more drafts than can be seen. */
  confirmDiscard: (drafts: number) => Promise<boolean>;
  /** The letters of these drafts are never stored again. */
  discardLetters: (drafts: readonly SavedDraftRef[]) => Promise<void>;
}
