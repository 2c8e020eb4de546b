import type { ReactNode } from 'react';
import { InAppUpdateContext } from '@/settings/profile/useOfferedUpdate';
import { useInAppUpdate } from './useInAppUpdate';

/** Provides the update to components that offer it beside the prompts. */
export function InAppUpdateProvider({ children }: { children: ReactNode }) {
  return <InAppUpdateContext value={useInAppUpdate()}>{children}</InAppUpdateContext>;
}
