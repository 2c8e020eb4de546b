import { createContext, use } from 'react';

/** An update that the application can install by itself. */
export interface InAppUpdateState {
  isWebDistribution: boolean;
  updateAvailable: boolean;
  targetVersion: string;
  status: 'idle' | 'downloading' | 'installing' | 'needsPermission' | 'error';
  /** Of the download, in percent. */
  progress: number;
  isBusy: boolean;
  startUpdate: () => void;
}

/** Provided by the application's root, which looks for updates. */
export const InAppUpdateContext = createContext<InAppUpdateState | null>(null);

export const useOfferedUpdate = (): InAppUpdateState | null => use(InAppUpdateContext);
