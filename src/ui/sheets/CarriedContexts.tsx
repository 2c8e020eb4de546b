import {
  NavigationContainerRefContext,
  NavigationContext,
  NavigationRouteContext,
} from '@react-navigation/native';
import { type Context, type ReactNode, use } from 'react';
import { ContextMenuContext } from '../menu/ContextMenuProvider';
import { ThemeContext } from '../theme/ThemeProvider';

type AnyContext = Context<unknown>;

/**
 * Sheets are drawn at the root of the application, outside the contexts of their screen. These contexts are passed on
 * to them.
 */
const CARRIED = [
  ThemeContext,
  ContextMenuContext,
  NavigationContainerRefContext,
  NavigationContext,
  NavigationRouteContext,
] as AnyContext[];

type Surroundings = ReadonlyMap<AnyContext, unknown>;

export function useSurroundings(): Surroundings {
  return new Map(CARRIED.map((context) => [context, use(context)]));
}

export function CarriedContexts({ from, children }: { from: Surroundings; children: ReactNode }) {
  let inside = children;
  for (const [Carried, value] of from) inside = <Carried value={value}>{inside}</Carried>;
  return inside;
}
