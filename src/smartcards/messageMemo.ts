import { onAccountDeparture } from '@/accounts/accountDeparture';

const MAX_MESSAGES = 40;

/** The message used last stands at the end. */
const SmartCardCache = new Map<string, unknown>();

/** What was found out about a message is known when it is shown again. A key always names the same kind of result. */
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
