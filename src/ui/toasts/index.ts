export { floatingTop, keepToastsAbove, setToastBottomChromeVisible } from './bottomChrome';
export {
  commitOpenUndo,
  dismissToast,
  isUndoOpen,
  showActionToast,
  showBlacklistToast,
  showCopyToast,
  showErrorToast,
  showInfoToast,
  showMessageSentToast,
  showProcessingToast,
  showSecureIsEnabledToast,
  showSelectionLimitToast,
  showSuccessToast,
  // The name `useUndo` is for hooks and components; linters take it for a hook in any other function.
  showUndoToast,
  showUndoToast as useUndo,
} from './showToasts';
export { Toaster } from './Toaster';
export type { ToastId, ToastOptions } from './toastPresenter';
export type { UndoHandle, UndoToastOptions } from './undo';
export { useToastBottomChromeVisible } from './useToastBottomChromeVisible';
