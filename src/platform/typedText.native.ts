/** Android keeps the caret in place. */
export function rewriteField(): void {}

/** Android's text field keeps them. */
export const keepPastedLines = (): (() => void) => () => {};
