import { BackHandler } from 'react-native';

export function onBackButton(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}

export const onLeaveMode = (leave: () => void): (() => void) =>
  onBackButton(() => {
    leave();
    return true;
  });
