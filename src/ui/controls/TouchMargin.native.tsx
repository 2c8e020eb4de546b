/** The phone itself heeds how far around a control it may be touched. */
export const TouchMargin = (): null => null;
