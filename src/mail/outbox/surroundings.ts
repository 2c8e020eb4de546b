import type { SensitiveContentReveals } from '@/mail/ai/writing/sensitiveContent';
import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import type { RecordStore } from '@/platform/recordStore';
import type { Signal } from '@/platform/signal';
import type { LockWish, WindowLock } from '@/platform/windowLocks';
import type { StoreAccess } from '@/store/state';
import type { UndoHandle, UndoToastOptions } from '@/ui/toasts';
import type { ComposerForm } from './types';

/** The locks that all windows of the application share. */
interface Windows {
  takeLock: (name: string, wish: LockWish) => Promise<WindowLock>;
  tryLock: (name: string, wish: LockWish) => Promise<WindowLock | null>;
  tellWindows: (topic: string, text: string) => void;
  listenToWindows: (topic: string, hear: (text: string) => void) => () => void;
}

/** What the outbox needs from the rest of the application. Tests give it their own. */
export interface OutboxSurroundings extends StoreAccess {
  /** All windows share it. */
  records: RecordStore;
  windows: Windows;
  clock: Clock;
  /** For the pauses between two attempts. */
  retryClock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
  /** Whether the device has a network. */
  connectivity: Pick<Signal<boolean>, 'get' | 'listen'>;
  /** Checks an unencrypted letter. Null if the service finds nothing, or doesn't answer soon. */
  findSensitiveContent: (letter: ComposerForm) => Promise<SensitiveContentReveals | null>;
  offerUndo: (options: UndoToastOptions) => UndoHandle;
  /** Ends the open undo as if its time had run out. */
  commitUndo: () => void;
  isUndoOpen: () => boolean;
  /** After signing in, the user is first asked for a PIN or fingerprint. */
  isLockBeingSetUp: () => boolean;
  showError: (text: string) => void;
  showSuccess: (text: string) => void;
  showInfo: (text: string) => void;
  /** The text comes back after each other notice, until the returned function is called or the user closes it. */
  showProgress: (text: string) => () => void;
  /** Shows a toast with a button that opens the letter. */
  offerLetter: (text: string, onOpen: () => void) => void;
  showSent: (text: string, onView: () => void) => void;
  feel: (what: 'light' | 'success' | 'error') => void;
  /** False while another letter is on screen, for example. */
  canOpenComposer: () => boolean;
  /** False if it can't open now. */
  openComposer: (params: ComposerRouteParams) => boolean;
  openReader: (params: ReaderRouteParams) => void;
  /** Called once for each letter that was sent. */
  onSent: () => void;
}
