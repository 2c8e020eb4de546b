import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import type { RecordStore } from '@/platform/recordStore';
import type { Signal } from '@/platform/signal';
import type { LockWish, WindowLock } from '@/platform/windowLocks';
import type { StoreAccess } from '@/store/state';
import type { UndoHandle, UndoToastOptions } from '@/ui/toasts';

/** Other windows that show the same application. */
export interface Windows {
  takeLock: (name: string, wish: LockWish) => Promise<WindowLock>;
  tryLock: (name: string, wish: LockWish) => Promise<WindowLock | null>;
}

/** What the outbox needs of the application around it, whichever screen is there. */
export interface OutboxSurroundings extends StoreAccess {
  /** All windows share it. */
  records: RecordStore;
  windows: Windows;
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
  /** Whether the device has a network. */
  connectivity: Pick<Signal<boolean>, 'get' | 'listen'>;
  offerUndo: (options: UndoToastOptions) => UndoHandle;
  /** Ends the time of whatever can still be undone. */
  commitUndo: () => void;
  isUndoOpen: () => boolean;
  showError: (text: string) => void;
  showSuccess: (text: string) => void;
  showInfo: (text: string) => void;
  /** Stays until its end is told. */
  showProgress: (text: string) => () => void;
  /** Says what has become of a letter, for as long as it takes to see it, with a way to open it. */
  offerLetter: (text: string, onOpen: () => void) => void;
  showSent: (text: string, onView: () => void) => void;
  feel: (what: 'light' | 'success' | 'error') => void;
  /** False when it can't be opened, as while another letter is on screen. */
  openComposer: (params: ComposerRouteParams) => boolean;
  openReader: (params: ReaderRouteParams) => void;
  /** A letter has left: told once for each. */
  onSent: () => void;
}
