import type { ReactNode } from 'react';
import { InAppUpdateContext } from '@/settings/profile/useOfferedUpdate';
import { useInAppUpdate } from './useInAppUpdate';

/** For whoever offers the update beside its own prompts. */
export function InAppUpdateProvider({ children }: { children: ReactNode }) {
  return <InAppUpdateContext value={useInAppUpdate()}>{children}</InAppUpdateContext>;
}
