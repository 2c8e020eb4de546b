import { onAccountDeparture } from '@/accounts/accountDeparture';

const MAX_MESSAGES = 40;

/** Ordered by use: the entry used last stands at the end. */
const SmartCardCache = new Map<string, unknown>();

/**
 * Remembers a result for the messages shown last, so that scrolling back computes nothing again. One key must always
 * stand for the same kind of result.
 */
export function memoizeForMessage<Result>(key: string, compute: () => Result): Result {
  const value = SmartCardCache.has(key) ? (SmartCardCache.get(key) as Result) : compute();
  SmartCardCache.delete(key);
  SmartCardCache.set(key, value);
  if (SmartCardCache.size > MAX_MESSAGES) SmartCardCache.delete(SmartCardCache.keys().next().value!);
  return value;
}

export const recallForMessage = <Result>(key: string): Result | undefined =>
  SmartCardCache.get(key) as Result | undefined;

export const clearSmartCardCache = (): void => SmartCardCache.clear();

/** Called once at start-up. */
export function forgetSmartCardsWithDevice(): void {
  onAccountDeparture((who) => {
    if (who === 'everyone') clearSmartCardCache();
  });
}
