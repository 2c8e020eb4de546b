import { type ReactNode, useId, useLayoutEffect } from 'react';
import { CarriedContexts, useSurroundings } from './CarriedContexts';
import { drawSheet, removeSheet } from './openSheets';

/** Draws a page of its own above the screens and the sheets that are open, wherever it stands itself. */
export function AboveScreens({ children }: { children: ReactNode }) {
  const id = useId();
  const surroundings = useSurroundings();
  useLayoutEffect(() => drawSheet(id, <CarriedContexts from={surroundings}>{children}</CarriedContexts>));
  useLayoutEffect(() => () => removeSheet(id), [id]);
  return null;
}
