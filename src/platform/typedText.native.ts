/** Android keeps the caret by itself. */
export function rewriteField(): void {}
