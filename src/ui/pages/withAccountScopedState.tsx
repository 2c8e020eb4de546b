import type { ComponentType } from 'react';
import { useAppSelector } from '@/store/hooks';

/** A screen that begins anew when another account becomes the active one: nothing typed or pending passes over to it. */
export function withAccountScopedState<Props extends object>(Screen: ComponentType<Props>) {
  const ScopedScreen = (props: Props) => {
    const userId = useAppSelector((state) => state.user.activeUserId);
    return <Screen key={userId ?? 'single-account'} {...props} />;
  };
  ScopedScreen.displayName = `withAccountScopedState(${Screen.displayName ?? Screen.name})`;
  return ScopedScreen;
}
