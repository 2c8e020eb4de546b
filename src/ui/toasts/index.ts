export { floatingTop, keepToastsAbove, setToastBottomChromeVisible } from './bottomChrome';
export { copyText } from './copyText';
export {
  commitOpenUndo,
  dismissToast,
  holdToasts,
  isUndoOpen,
  showActionToast,
  showBlacklistToast,
  showCopyToast,
  showErrorToast,
  showInfoToast,
  showLastingToast,
  showMessageSentToast,
  showProcessingToast,
  showSecureIsEnabledToast,
  showSelectionLimitToast,
  showSuccessToast,
  // Not called `useUndo`, because linters would take it for a hook.
  showUndoToast,
  showUndoToast as useUndo,
  whenUndoEnded,
} from './showToasts';
export { Toaster } from './Toaster';
export type { ToastId } from './toastPresenter';
export type { UndoHandle, UndoToastOptions } from './undo';
export { useToastBottomChromeVisible } from './useToastBottomChromeVisible';
