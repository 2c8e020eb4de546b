import { applicationId } from 'expo-application';
import { getPendingResultAsync } from 'expo-image-picker';
import { clearSharedPayloads, getSharedPayloads } from 'expo-sharing';
import { getAppState, onAppStateChange } from './appState';
import type { IncomingFile } from './incomingShares';
import { takeLentFiles } from './lentFiles.native';
import { onUrl } from './links';

const LENT_FILE = /^content:\/\/(?:\d+@)?([\w.-]+)\//;

/**
 * Another application could share the address of a file in this application's own folders, and so get it into a letter.
 * Only addresses that lend a file of the other application count.
 */
function isLent(address: string): boolean {
  const lender = LENT_FILE.exec(address)?.[1];
  return lender !== undefined && lender !== applicationId && !lender.startsWith(`${applicationId}.`);
}

/**
 * While the camera or the gallery is open, the system may end this application. These are the files chosen meanwhile.
 */
async function takeLeftMedia(): Promise<IncomingFile[]> {
  const left = await getPendingResultAsync();
  if (!left || !('assets' in left) || !left.assets) return [];
  return left.assets.map(({ uri, fileName, fileSize: size }) => ({
    uri,
    fileName: fileName || uri,
    size: size || undefined,
  }));
}

export function onIncomingShare(listener: (files: readonly IncomingFile[]) => void): () => void {
  const look = async () => {
    const addresses = getSharedPayloads().map(({ value }) => value);
    if (addresses.length === 0) return;
    // Cleared before the first wait: another share may arrive while these files are copied.
    clearSharedPayloads();
    const files: IncomingFile[] = [];
    for (const file of await takeLentFiles(addresses.filter(isLent))) {
      if (file.status === 'rejected') console.warn('[Shares] A file could not be read:', file.reason);
      else files.push({ uri: file.value.uri, fileName: file.value.name, size: file.value.size });
    }
    if (files.length > 0) listener(files);
  };
  takeLeftMedia().then(
    (files) => files.length > 0 && listener(files),
    (error) => console.warn('[Shares] A picture could not be read:', error),
  );
  if (getAppState() === 'active') void look();
  const endings = [
    onAppStateChange((state) => state === 'active' && void look()),
    // On a split screen the application may have been active all the time, so no change of state reports the share.
    onUrl(() => void look()),
  ];
  return () => {
    for (const end of endings) end();
  };
}
