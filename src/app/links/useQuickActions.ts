/*
 * Turns each URL that names a quick action into a step in the navigator, and ignores other URLs.
 * `perform` first waits until the main screen is usable, so an action may run well after its tap.
 */
import { useEffect } from 'react';
import { useStore } from 'react-redux';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { dispatchQuickAction, parseQuickActionUrl, type QuickAction } from '@/navigation/quickActions';
import type { StoreState } from '@/store/state';
import { enterWhenReady, whenUsable } from './enteringApp';
import { openNewLetter } from './openNewLetter';
import { watchUrls } from './watchUrls';

/**
 * Without a current route the name is undefined and the answer is false. A composer in another
 * mode doesn't count, so a new letter still opens above it.
 */
function isWritingNewLetter(): boolean {
  const { name, params } = navigationRef.getCurrentRoute() ?? {};
  return name === Paths.Composer && (params as ComposerRouteParams | undefined)?.mode === 'new';
}

const perform = (action: QuickAction, getState: () => StoreState): Promise<void> =>
  enterWhenReady(whenUsable(getState, Paths.Main), () => {
    if (action === 'compose') {
      if (!isWritingNewLetter()) openNewLetter();
      return;
    }
    // The main screen comes first; if no handler accepts the search yet, it waits for one.
    navigationRef.navigate(Paths.Main);
    dispatchQuickAction('search');
  });

/** Carries out the actions in the menu of the application's icon. */
export function useQuickActions(): void {
  const { getState } = useStore<StoreState>();
  useEffect(
    () =>
      watchUrls((url) => {
        const action = parseQuickActionUrl(url);
        if (action) void perform(action, getState);
      }),
    [getState],
  );
}
