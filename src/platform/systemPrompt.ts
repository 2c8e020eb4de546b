/** Begins before the prompt is seen, which may take a slow phone a while. */
const LEADS_AWAY_WITHIN_MS = 60_000;

const openPrompts = new Set<{ begin: number }>();

/**
 * Whether the system is about to ask something for the application: a fingerprint, a file, a permission. The phone may call
 * that a departure, but the user has gone nowhere. Whoever leaves later does so by himself: some prompts never say that
 * they have closed.
 */
export const isSystemPromptOpening = (): boolean =>
  [...openPrompts].some(({ begin }) => Math.abs(Date.now() - begin) < LEADS_AWAY_WITHIN_MS);

/** Everything that opens such a prompt or picker goes through here. */
export async function duringSystemPrompt<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const prompt = { begin: Date.now() };
  openPrompts.add(prompt);
  try {
    return await ask();
  } finally {
    openPrompts.delete(prompt);
  }
}
