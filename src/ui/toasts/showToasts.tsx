import { deviceClock } from '@/platform/clock';
import { createHeldClock } from './heldClock';
import { ProcessingToast, type ProcessingToastIcon } from './ProcessingToast';
import { SecureIsEnabledToast } from './SecureIsEnabledToast';
import {
  ActionToast,
  CopyToast,
  ErrorToast,
  InfoToast,
  MessageSentToast,
  SuccessToast,
} from './toastContents';
import { createToastPresenter, type ToastId, type ToastOptions } from './toastPresenter';
import { UndoToastContent } from './UndoToastContent';
import { createUndo } from './undo';

const clock = createHeldClock(deviceClock);

/** For what hides the toasts. Until the returned function is called, a new toast doesn't use up its time. */
export const holdToasts = clock.hold;

export const toasts = createToastPresenter(clock);

/** Does nothing without an id, or if another toast has replaced this one. */
export function dismissToast(id: ToastId | null | undefined): void {
  if (id !== null && id !== undefined) toasts.dismiss(id);
}

export function showSuccessToast(message: string, options?: ToastOptions): void {
  toasts.show(() => <SuccessToast message={message} onClose={toasts.dismissAll} />, options);
}

export function showErrorToast(message: string): ToastId {
  return toasts.show(() => <ErrorToast message={message} onClose={toasts.dismissAll} />);
}

export function showInfoToast(message: string, options?: ToastOptions): void {
  toasts.show(() => <InfoToast message={message} onClose={toasts.dismissAll} />, options);
}

/** At the top, because the toast would cover the rows that the user is selecting. */
export function showSelectionLimitToast(message: string): void {
  toasts.show(() => <ErrorToast message={message} onClose={toasts.dismissAll} />, {
    position: 'top-center',
  });
}

export function showCopyToast(message = 'Email address is copied', options?: ToastOptions): void {
  toasts.show(() => <CopyToast message={message} onClose={toasts.dismissAll} />, options);
}

interface ToastAction {
  label: string;
  onPress: () => void;
}

/**
 * For something that the user must not miss: the toast stays until the user presses its button or another toast
 * replaces it.
 */
export function showActionToast(message: string, { label, onPress }: ToastAction): void {
  toasts.show(
    (id) => {
      const close = () => toasts.dismiss(id);
      const act = () => {
        close();
        onPress();
      };
      return <ActionToast message={message} label={label} onPress={act} onClose={close} />;
    },
    { duration: Number.POSITIVE_INFINITY },
  );
}

export function showMessageSentToast(message: string, onViewPress?: () => void): void {
  toasts.show(() => <MessageSentToast message={message} onViewPress={onViewPress} />);
}

export function showSecureIsEnabledToast(message: string): ToastId {
  return toasts.show((id) => <SecureIsEnabledToast message={message} onClose={() => toasts.dismiss(id)} />);
}

/** Stays until it is dismissed by its id, or another toast replaces it. */
export function showProcessingToast(message: string, iconType?: ProcessingToastIcon): ToastId {
  return toasts.show(
    (id) => <ProcessingToast message={message} iconType={iconType} onClose={() => toasts.dismiss(id)} />,
    { duration: Number.POSITIVE_INFINITY },
  );
}

/** For work that may take minutes: the toast comes back after each other one, until it is dismissed. */
export const showLastingToast = (message: string): ToastId =>
  toasts.keep((id) => (
    <ProcessingToast message={message} iconType="spinner" onClose={() => toasts.dismiss(id)} />
  ));

export function showBlacklistToast(isBlock = true): void {
  if (isBlock) showErrorToast("You won't get emails from this sender anymore");
  else showSuccessToast('Sender unblocked successfully');
}

export const {
  offer: showUndoToast,
  commitOpen: commitOpenUndo,
  isOpen: isUndoOpen,
  whenEnded: whenUndoEnded,
} = createUndo(toasts, clock, (props) => <UndoToastContent {...props} />);
