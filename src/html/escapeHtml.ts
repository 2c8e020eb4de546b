const ESCAPES = new Map([
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  ['"', '&quot;'],
]);

/** Makes a text safe between tags and in double quotes, but not in single quotes. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"]/g, (character) => ESCAPES.get(character)!);
}

/** Makes a text safe between tags and in any quotes. */
export const escapePlainText = (text: string): string => escapeHtml(text).replace(/'/g, '&#39;');
