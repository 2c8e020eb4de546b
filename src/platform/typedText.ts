/**
 * For a field that changes what is typed, such as capitals to lower case. When React writes the new text, the browser
 * moves the caret to the end. This writes the text before React does, and keeps the caret after the same character.
 */
export function rewriteField(field: unknown, rewrite: (typed: string) => string): void {
  if (!(field instanceof HTMLInputElement)) return;
  const { value, selectionStart } = field;
  const written = rewrite(value);
  if (written === value || selectionStart === null) return;
  const caret = rewrite(value.slice(0, selectionStart)).length;
  field.value = written;
  field.setSelectionRange(caret, caret);
}

/**
 * A browser's text field of one line replaces the line ends of a pasted text with blanks, so the rows of a table run
 * together. With this they become line separators (U+2028), which the field keeps. Returns the end of it.
 */
export function keepPastedLines(field: unknown): () => void {
  if (!(field instanceof HTMLInputElement)) return () => {};
  const paste = (event: ClipboardEvent) => {
    const text = event.clipboardData?.getData('text/plain') ?? '';
    if (!/[\r\n]/.test(text)) return;
    event.preventDefault();
    document.execCommand('insertText', false, text.replace(/\r\n?|\n/g, '\u2028'));
  };
  field.addEventListener('paste', paste);
  return () => field.removeEventListener('paste', paste);
}
