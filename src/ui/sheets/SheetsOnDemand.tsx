import { type ReactNode, useEffect } from 'react';
import { useOnDemand } from '@/ui/hooks/useOnDemand';
import { offerSheets } from './sheetRegistry';

/** Holds the sheets of a screen: all of them are made and mounted when one is asked for by its name. */
export function SheetsOnDemand({ children }: { children: () => ReactNode }) {
  const [isMounted, mount] = useOnDemand();
  useEffect(() => (isMounted ? undefined : offerSheets(mount)), [isMounted, mount]);
  return isMounted && children();
}
