import { storage } from '@/platform/storage';

const UNTOLD_LOGOUTS_KEY = 'vorlix-untold-logouts';

/** Accounts that the user logged out here while the service could not be told. Their sessions still exist there. */
export function readUntoldLogouts(): string[] {
  try {
    const userIds: unknown = JSON.parse(storage.getString(UNTOLD_LOGOUTS_KEY) || '[]');
    return Array.isArray(userIds) ? userIds : [];
  } catch {
    return [];
  }
}

export function noteLogout(userId: string, isTold: boolean): void {
  const others = readUntoldLogouts().filter((other) => other !== userId);
  const userIds = isTold ? others : [...others, userId];
  try {
    if (userIds.length > 0) storage.set(UNTOLD_LOGOUTS_KEY, JSON.stringify(userIds));
    else storage.remove(UNTOLD_LOGOUTS_KEY);
  } catch (error) {
    console.error('[Accounts] An unfinished logout could not be stored:', error);
  }
}
