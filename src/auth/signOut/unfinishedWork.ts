import { waitPatiently } from '@/platform/patience';

const registered = new Set<() => Promise<unknown>>();

/** For what must reach the service before the session ends, such as a letter that is being sent: a logout waits for it. */
export function finishBeforeLogout(finish: () => Promise<unknown>): () => void {
  registered.add(finish);
  return () => {
    registered.delete(finish);
  };
}

/** A letter with its files may be on its way, or stuck. Whoever has waited so long decides himself. */
const WORK_PATIENCE_MS = 10_000;

export async function finishWork(): Promise<void> {
  const work = Promise.allSettled([...registered].map((finish) => finish()));
  await waitPatiently(work, WORK_PATIENCE_MS);
}

/** What an account has made and only this device has. It outlives the session, unless the user gives it up. */
interface DeviceWork {
  count: (userId: string) => Promise<number>;
  drop: (userId: string) => Promise<void>;
}

const deviceWork = new Set<DeviceWork>();

export function keepBeyondLogout(work: DeviceWork): void {
  deviceWork.add(work);
}

/** Nobody will ever come back for it, or somebody has said so. */
export async function dropDeviceWork(userId: string): Promise<void> {
  await Promise.all([...deviceWork].map(({ drop }) => drop(userId)));
}

/** Asked with the number of letters that nobody else has. */
export type ConfirmLoss = (letters: number) => Promise<boolean>;

/** False when the user would rather stay than lose something. */
export async function giveUpDeviceWork(userId: string, confirm: ConfirmLoss): Promise<boolean> {
  const counts = await Promise.all([...deviceWork].map(({ count }) => count(userId)));
  const letters = counts.reduce((sum, count) => sum + count, 0);
  if (letters > 0 && !(await confirm(letters))) return false;
  await dropDeviceWork(userId);
  return true;
}
