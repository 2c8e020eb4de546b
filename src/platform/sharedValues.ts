import { foreignChanges } from './foreignChanges';
import { findLocks } from './pageLocks';
import { findPageStorage } from './pageStorage';

const TURN = 'vorlix-storage';
/** The keys of the default store begin with it. */
const DEFAULT_STORE = 'default/';

/** Whether other windows may change stored values too. */
export const isStorageShared = (): boolean => findPageStorage() !== undefined;

/** How long the browser may take to bring one window's value to the others. In a test it took up to five milliseconds. */
const ARRIVAL_MS = 20;

const untilArrival = () => new Promise((resolve) => setTimeout(resolve, ARRIVAL_MS));

interface Write {
  key: string;
  run: () => void;
}

/** Writes that another window may have overwritten at the same moment. */
let uncertain: Write[] = [];
let repeating: Promise<void> | undefined;

async function repeatWrites(locks: LockManager): Promise<void> {
  while (uncertain.length > 0) {
    await locks.request(TURN, async () => {
      await untilArrival();
      const writes = uncertain;
      uncertain = [];
      for (const { run } of writes) run();
      await untilArrival();
    });
  }
}

/**
 * For a value that several windows change. `run` reads it, makes its own change and stores the result. It runs at once,
 * and again when no other window writes: the browser can't lock its storage, so of two windows that write at the same
 * moment, one would otherwise lose its change.
 */
export function writeBesideOthers(key: string, run: () => void): void {
  run();
  const locks = findLocks();
  if (!locks) return;
  uncertain.push({ key, run });
  repeating ??= repeatWrites(locks)
    .catch((error) => console.error('[Storage] A change could not be stored again:', error))
    .finally(() => {
      repeating = undefined;
    });
}

/** Removes such a value, and with it the changes that this window has made before. */
export function removeForAll(key: string, run: () => void): void {
  uncertain = uncertain.filter((write) => write.key !== key);
  writeBesideOthers(key, run);
}

/**
 * Calls `follow` after another window has changed a value of the default store, or a secret. By then the storage holds
 * this window's own changes too. Returns the removal of the listener.
 */
export function followOtherWindows(follow: () => void): () => void {
  if (!isStorageShared()) return () => {};
  let isDue = false;
  const followSoon = async () => {
    if (isDue) return;
    isDue = true;
    while (repeating) await repeating;
    isDue = false;
    follow();
  };
  const report = (error: unknown) => console.error('[Storage] Another window could not be followed:', error);
  const stopListening = foreignChanges.listen(() => void followSoon().catch(report));
  const hear = ({ key }: StorageEvent) => {
    if (key === null || key.startsWith(DEFAULT_STORE)) foreignChanges.announce();
  };
  // A page that the browser has kept after the user left it was told nothing meanwhile.
  const comeBack = ({ persisted }: PageTransitionEvent) => persisted && foreignChanges.announce();
  window.addEventListener('storage', hear);
  window.addEventListener('pageshow', comeBack);
  return () => {
    stopListening();
    window.removeEventListener('storage', hear);
    window.removeEventListener('pageshow', comeBack);
  };
}
