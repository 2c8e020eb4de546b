import { withTimeLimit } from '@/platform/timeLimit';

const registered = new Set<() => Promise<unknown>>();

/**
 * Registers work that must reach the service before a session ends, such as a letter being sent. A logout waits for it.
 */
export function finishBeforeLogout(finish: () => Promise<unknown>): () => void {
  registered.add(finish);
  return () => {
    registered.delete(finish);
  };
}

/** A letter with attachments may take long or hang. After this time the user is asked. */
const WORK_PATIENCE_MS = 10_000;

export async function finishWork(): Promise<void> {
  const work = Promise.allSettled([...registered].map((finish) => finish()));
  await withTimeLimit(work, WORK_PATIENCE_MS);
}

/**
 * Work of an account that only this device has, such as unsaved letters. It stays after a logout unless the user gives
 * it up.
 */
interface DeviceWork {
  count: (userId: string) => Promise<number>;
  drop: (userId: string) => Promise<void>;
}

const deviceWork = new Set<DeviceWork>();

export function keepBeyondLogout(work: DeviceWork): void {
  deviceWork.add(work);
}

/** Called when the account can't return to this device, or the user has agreed to lose the work. */
export async function dropDeviceWork(userId: string): Promise<void> {
  await Promise.all([...deviceWork].map(({ drop }) => drop(userId)));
}

/** Asks the user whether this number of unsaved letters may be lost. */
export type ConfirmLoss = (letters: number) => Promise<boolean>;

/** False if the user decides to keep the work and stay signed in. */
export async function giveUpDeviceWork(userId: string, confirm: ConfirmLoss): Promise<boolean> {
  const counts = await Promise.all([...deviceWork].map(({ count }) => count(userId)));
  const letters = counts.reduce((sum, count) => sum + count, 0);
  if (letters > 0 && !(await confirm(letters))) return false;
  await dropDeviceWork(userId);
  return true;
}
