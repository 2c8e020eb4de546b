const EMOJI = /\p{Emoji}/u;

/** True when any part of a text is an emoji; digits count as such. */
export function isEmoji(text?: string | null): boolean {
  return EMOJI.test(text ?? '');
}

/** The letter that stands for a name. Of an emoji built of several parts it takes the first. */
export function getFirstCharacter(text?: string | null): string {
  const [first = ''] = text?.trim() ?? '';
  return isEmoji(first) ? first : first.toUpperCase();
}
