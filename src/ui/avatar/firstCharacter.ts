const EMOJI = /\p{Emoji}/u;

/** Whether a text contains an emoji. Digits count as emoji. */
export function isEmoji(text?: string | null): boolean {
  return EMOJI.test(text ?? '');
}

/** The letter shown for a name. Of an emoji that consists of several parts it takes the first. */
export function getFirstCharacter(text?: string | null): string {
  const [first = ''] = text?.trim() ?? '';
  return isEmoji(first) ? first : first.toUpperCase();
}
