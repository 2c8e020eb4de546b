import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import type { StoreAccess } from '@/store/state';
import type { Haptics } from '@/ui/hooks/haptics';
import type { UndoHandle, UndoToastOptions } from '@/ui/toasts';
import type { PendingChange } from './types';

/** The toasts that a change shows. */
export interface Feedback {
  getHaptics: () => Haptics;
  offerUndo: (options: UndoToastOptions) => UndoHandle;
  showError: (message: string) => void;
  /** Resolves when no undo is open. */
  whenUndoEnded: () => Promise<void>;
}

export interface UndoOffer {
  /** On the toast, such as "Moved to Trash". */
  title: string;
  /** The toast when the service refuses. */
  failure: string;
  /**
   * `first`: the change is sent at once, and the toast shows at once. `confirmed`: the toast waits for the service's
   * answer. `last`: the change is sent when the toast closes, because the service can't undo it.
   */
  sends: 'first' | 'confirmed' | 'last';
  /** Shows the seconds that are left. */
  showTimer?: boolean;
  /** After Undo or a refusal: the caller restores what it has changed outside of the store. */
  onReturn?: () => void;
}

/** Shown when another device had changed the messages before. */
export const TOO_LATE = 'Already moved or deleted on another device';

/** The user may have made another change since. An error would end its Undo, and seem to be about it. */
async function reportFailure(account: AccountGuard, feedback: Feedback, failure: string): Promise<void> {
  await feedback.whenUndoEnded();
  if (!account.isCurrent()) return;
  feedback.getHaptics().triggerError();
  feedback.showError(failure);
}

/** Follows a change without Undo, and tells the user if it fails. Resolves like the change. */
export async function tellFailure(
  { getState }: Pick<StoreAccess, 'getState'>,
  change: Promise<boolean>,
  feedback: Feedback,
  getFailure: () => string,
): Promise<boolean> {
  const account = guardAccount(getState);
  const isDone = await change;
  if (!isDone) void reportFailure(account, feedback, getFailure());
  return isDone;
}

/**
 * Sends a change and offers Undo. After a refusal the former state shows again, Undo is no longer offered, and the user
 * is told.
 */
export async function sendWithUndo(
  store: StoreAccess,
  change: PendingChange,
  feedback: Feedback,
  { title, failure, sends, showTimer = false, onReturn }: UndoOffer,
): Promise<void> {
  const account = guardAccount(store.getState);
  let isUndone = false;
  let offer: UndoHandle | undefined;

  const report = () => reportFailure(account, feedback, change.isLate() ? TOO_LATE : failure);
  const send = async () => {
    const isDone = await change.send();
    if (isDone || isUndone) return isDone;
    offer?.withdraw();
    onReturn?.();
    void report();
    return false;
  };
  const undo = async () => {
    feedback.getHaptics().triggerLight();
    isUndone = true;
    onReturn?.();
    if (!(await change.undo())) void report();
  };
  const offerUndo = () =>
    feedback.offerUndo({
      title,
      showTimer,
      onUndo: undo,
      ...(sends === 'last' && { onClose: async () => void (await send()) }),
    });

  if (sends !== 'confirmed') offer = offerUndo();
  if (sends === 'last') return;
  const isDone = await send();
  if (sends === 'confirmed' && isDone && account.isCurrent()) offerUndo();
}
