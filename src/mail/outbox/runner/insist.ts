import type { ApiError } from '@/api/types';
import { waitAtMost } from '@/platform/clock';
import { pause } from './lookForCopy';
import { isPassing, type LetterAtWork } from './work';

/** For questions whose wrong answer does harm: a letter could leave twice, or without its encryption. */
export const LONG_PATIENCE_MS = 15_000;
const RETRY_MS = 1000;

/** Repeats a failed request. If that takes too long, `otherwise` is the answer. */
export async function insist<Answer>(
  work: Pick<LetterAtWork, 'app' | 'get'>,
  patienceMs: number,
  ask: () => Promise<Answer>,
  otherwise: Answer,
): Promise<Answer> {
  let isOver = false;
  const attempt = async (): Promise<Answer> => {
    try {
      return await ask();
    } catch (error) {
      if (isOver || !isPassing(work, error as ApiError)) return otherwise;
      await pause(work.app.retryClock, RETRY_MS);
      return isOver ? otherwise : attempt();
    }
  };
  const answer = await waitAtMost(work.app.clock, patienceMs, attempt(), otherwise);
  isOver = true;
  return answer;
}
