import { beforeAccountChange } from '@/accounts/accountChange';
import type { AccountGuard } from '@/accounts/accountGuard';

/**
 * Asks the person on screen something on behalf of an account. The signal takes the question away when that account leaves:
 * whoever comes next would answer for somebody else. Null when there is nobody to ask.
 */
export async function askForAccount<Answer>(
  account: AccountGuard,
  ask: (signal: AbortSignal) => Promise<Answer | null>,
  givenUp?: AbortSignal,
): Promise<Answer | null> {
  if (!account.isCurrent() || givenUp?.aborted) return null;
  const question = new AbortController();
  const takeAway = () => question.abort();
  const stopListening = beforeAccountChange(takeAway);
  givenUp?.addEventListener('abort', takeAway);
  try {
    return await ask(question.signal);
  } finally {
    stopListening();
    givenUp?.removeEventListener('abort', takeAway);
  }
}
