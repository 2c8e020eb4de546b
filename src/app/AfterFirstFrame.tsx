import type { ReactNode } from 'react';
import { useIsFirstFrameOut } from '@/ui/hooks';

/** Mounts what nobody can see or ask for before there is something on screen. */
export function AfterFirstFrame({ children }: { children: ReactNode }) {
  return useIsFirstFrameOut() && children;
}
