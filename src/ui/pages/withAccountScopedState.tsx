import type { ComponentType } from 'react';
import { useAppSelector } from '@/store/hooks';

/**
 * Mounts the screen anew when another account becomes active, so that its input and pending state never reach that
 * account.
 */
export function withAccountScopedState<Props extends object>(Screen: ComponentType<Props>) {
  const ScopedScreen = (props: Props) => {
    const userId = useAppSelector((state) => state.user.activeUserId);
    return <Screen key={userId ?? 'single-account'} {...props} />;
  };
  ScopedScreen.displayName = `withAccountScopedState(${Screen.displayName ?? Screen.name})`;
  return ScopedScreen;
}
