/** On the phone, `hitSlop` does this. */
export const TouchMargin = (): null => null;
