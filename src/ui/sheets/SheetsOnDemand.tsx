import { type ReactNode, useEffect } from 'react';
import { useOnDemand } from '../hooks/useOnDemand';
import { offerSheets } from './sheetRegistry';

/** Mounts all sheets of a screen when one of them is first opened by name. */
export function SheetsOnDemand({ children }: { children: () => ReactNode }) {
  const [isMounted, mount] = useOnDemand();
  useEffect(() => (isMounted ? undefined : offerSheets(mount)), [isMounted, mount]);
  return isMounted && children();
}
