let openPrompts = 0;

/**
 * Whether the system is asking something for the application: a fingerprint, a file, a permission. The phone may
 * call that a departure, but the user has gone nowhere.
 */
export const isSystemPromptOpen = (): boolean => openPrompts > 0;

/** Everything that opens such a prompt or picker goes through here. */
export async function duringSystemPrompt<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  openPrompts += 1;
  try {
    return await ask();
  } finally {
    openPrompts -= 1;
  }
}
