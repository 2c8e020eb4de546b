/** Counted from the call. On a slow phone the prompt takes a while to appear. */
const LEADS_AWAY_WITHIN_MS = 60_000;

const openPrompts = new Set<{ begin: number }>();

/**
 * Whether the system is opening a prompt for the application: for a fingerprint, a file, a permission. The phone may
 * report that as leaving the application, though the user hasn't left. After a minute, leaving counts again: some
 * prompts never report that they have closed.
 */
export const isSystemPromptOpening = (): boolean =>
  [...openPrompts].some(({ begin }) => Math.abs(Date.now() - begin) < LEADS_AWAY_WITHIN_MS);

/** Every call that opens such a prompt or picker must run in here. */
export async function duringSystemPrompt<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const prompt = { begin: Date.now() };
  openPrompts.add(prompt);
  try {
    return await ask();
  } finally {
    openPrompts.delete(prompt);
  }
}
