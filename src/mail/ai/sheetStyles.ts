/**
 * Readonly literal values for the `titleStyle` of a sheet's header.
 */
export const AI_SHEET_TITLE = { fontSize: 22, lineHeight: 26, letterSpacing: 0 } as const;
