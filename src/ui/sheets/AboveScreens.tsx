import { type ReactNode, useId, useLayoutEffect } from 'react';
import { CarriedContexts, useSurroundings } from './CarriedContexts';
import { drawSheet, removeSheet } from './openSheets';

/** Draws its children above the screens and open sheets, wherever it is mounted itself. */
export function AboveScreens({ children }: { children: ReactNode }) {
  const id = useId();
  const surroundings = useSurroundings();
  useLayoutEffect(() => drawSheet(id, <CarriedContexts from={surroundings}>{children}</CarriedContexts>));
  useLayoutEffect(() => () => removeSheet(id), [id]);
  return null;
}
