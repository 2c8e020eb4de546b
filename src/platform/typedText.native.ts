/** Android keeps the caret in place. */
export function rewriteField(): void {}
