import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from 'expo-sharing';
import { getAppState, onAppStateChange } from './appState';
import type { IncomingFile } from './incomingShares';

/** What lies in the application's own folders was never shared: another application could name any file there. */
const CONTENT_ADDRESS = /^content:/i;

async function takeShare(): Promise<IncomingFile[]> {
  if (getSharedPayloads().length === 0) return [];
  const payloads = await getResolvedSharedPayloadsAsync();
  // Taken once: coming back to the application later must not share it again.
  clearSharedPayloads();
  return payloads.flatMap(({ value, contentUri, originalName }) =>
    contentUri && CONTENT_ADDRESS.test(value) ? [{ uri: contentUri, fileName: originalName ?? '' }] : [],
  );
}

export function onIncomingShare(listener: (files: readonly IncomingFile[]) => void): () => void {
  const look = async () => {
    try {
      const files = await takeShare();
      if (files.length > 0) listener(files);
    } catch (error) {
      console.warn('[Shares] Shared files could not be read:', error);
    }
  };
  if (getAppState() === 'active') void look();
  return onAppStateChange((state) => {
    if (state === 'active') void look();
  });
}
