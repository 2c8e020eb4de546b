import { Fragment, type ReactNode, useSyncExternalStore } from 'react';
import { getOpenSheets, listenToOpenSheets } from './openSheets';

/** Mounted once around the application, above which it draws the open sheets. */
export function BottomSheetProvider({ children }: { children: ReactNode }) {
  const sheets = useSyncExternalStore(listenToOpenSheets, getOpenSheets);
  return (
    <>
      {children}
      {sheets.map(({ id, content }) => (
        <Fragment key={id}>{content}</Fragment>
      ))}
    </>
  );
}
