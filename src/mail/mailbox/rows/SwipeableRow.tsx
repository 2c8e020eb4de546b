import type { SwipeableRowProps } from '../types';

export function SwipeableRow({ children }: SwipeableRowProps) {
  return children;
}
