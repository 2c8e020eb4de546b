import { useEffect } from 'react';
import { setToastBottomChromeVisible } from '@/ui/toasts';
import { navigationRef } from './navigation/navigationRef';
import { Paths } from './navigation/paths';

const routesWithToolbar = new Set<string>([Paths.Main, Paths.Reader]);

/** Toasts stand above the toolbar on the screens that have one. */
export function useToastClearance(): void {
  useEffect(() => {
    const update = () => {
      if (!navigationRef.isReady()) return;
      setToastBottomChromeVisible(routesWithToolbar.has(navigationRef.getCurrentRoute()?.name ?? ''));
    };
    update();
    // A new container, as after signing in, says that it is ready and nothing of its first state.
    const endings = [navigationRef.addListener('ready', update), navigationRef.addListener('state', update)];
    return () => {
      for (const end of endings) end();
    };
  }, []);
}
