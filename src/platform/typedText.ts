/**
 * For a field that shows another text than the one typed, such as small letters for capitals: the browser would put the
 * caret at the end of it. The field has its text before React writes it, and keeps the caret after the same letter.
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
