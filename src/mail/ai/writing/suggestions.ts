/**
 * Holds the ready-made prompts that a user can pick, one list for new letters and one for replies,
 * both numbered by the same helper.
 */
export interface PromptSuggestion {
  id: number;
  label: string;
}

/**
 * Ids count from 1 in each list, so they are unique only within it: 5 is "Ask for more details"
 * among the replies. Inserting a label shifts the ids after it.
 */
const number = (labels: string[]): PromptSuggestion[] =>
  labels.map((label, index) => ({ id: index + 1, label }));

export const WRITING_PROMPT_SUGGESTIONS = number([
  'Polite email to decline invitation',
  'Ask manager for feedback on presentation',
  'Formal email to request a meeting',
  'Apology email for missing deadline',
  'Ask for a letter of recommendation',
  'Professional follow-up after no response',
  'Resignation email to manager',
  'Inquire about a job opening',
  'Status update email to team',
]);

export const REPLY_PROMPT_SUGGESTIONS = number([
  'Reply in a friendly tone',
  'Politely decline and thank them',
  'Summarize the key points and respond',
  'Acknowledge and express appreciation',
  'Ask for more details',
  'Add your perspective to the discussion',
  'Write an answer with clear next steps',
  'Suggest a time/place for a follow-up',
]);
