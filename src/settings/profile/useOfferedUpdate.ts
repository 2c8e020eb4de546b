import { createContext, use } from 'react';

/** An update that the application can install by itself. */
export interface InAppUpdate {
  isWebDistribution: boolean;
  updateAvailable: boolean;
  targetVersion: string;
  status: 'idle' | 'downloading' | 'installing' | 'needsPermission' | 'error';
  /** Of the download, in per cent. */
  progress: number;
  isBusy: boolean;
  startUpdate: () => void;
}

/** Provided by the application's root, which knows what is due. */
export const InAppUpdateContext = createContext<InAppUpdate | null>(null);

export const useOfferedUpdate = (): InAppUpdate | null => use(InAppUpdateContext);
