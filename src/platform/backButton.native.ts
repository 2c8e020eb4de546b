import { BackHandler } from 'react-native';
import type { onBackButton as onBackButtonInPage } from './backButton';

/** The handlers of the open dialogs, the topmost last. */
let dialogs: readonly (() => boolean)[] = [];

/** The phone asks the handler registered last first. If that is a screen's, it passes the press on to an open dialog. */
export const onBackButton: typeof onBackButtonInPage = (handler, { isDialog = false } = {}) => {
  if (isDialog) dialogs = [...dialogs, handler];
  const press = isDialog ? handler : () => dialogs.at(-1)?.() || handler();
  const subscription = BackHandler.addEventListener('hardwareBackPress', press);
  return () => {
    subscription.remove();
    dialogs = dialogs.filter((dialog) => dialog !== handler);
  };
};

export const onLeaveMode = (leave: () => void): (() => void) =>
  onBackButton(() => {
    leave();
    return true;
  });
