import { beforeAccountChange } from '@/accounts/accountChange';
import type { AccountGuard } from '@/accounts/accountGuard';

/**
 * Asks the user something for an account. The signal closes the question when another account becomes active, whose
 * user must not answer it. Returns null if the account is no longer on screen.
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
