import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import type { Signal } from '@/platform/signal';
import type { StoreAccess } from '@/store/state';
import type { UndoHandle, UndoToastOptions } from '@/ui/toasts';

/** What a letter needs of the application around it, also when its composer has gone. */
export interface LetterSurroundings extends StoreAccess {
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
  offerUndo: (options: UndoToastOptions) => UndoHandle;
  /** Ends the time for second thoughts of whatever can still be undone. */
  commitUndo: () => void;
  isUndoOpen: () => boolean;
  showError: (text: string) => void;
  showSuccess: (text: string) => void;
  showInfo: (text: string) => void;
  /** Stays until its end is told. */
  showProgress: (text: string) => () => void;
  /** Says what has become of a letter, for as long as it takes to see it, with a way to open it. */
  offerLetter: (text: string, onOpen: () => void) => void;
  /** Whether the device has a network. */
  isOnline: () => boolean;
  showSent: (text: string, onView: () => void) => void;
  feel: (what: 'light' | 'success' | 'error') => void;
  /** False when it can't be opened, as while another letter is on screen. */
  openComposer: (params: ComposerRouteParams) => boolean;
  openReader: (params: ReaderRouteParams) => void;
  /** A letter has left: told once for each. */
  onSent: () => void;
}

/** By their ids; one that isn't known yet is missing. */
export interface Folders {
  sent?: string;
  drafts?: string;
}
