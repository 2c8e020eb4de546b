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
