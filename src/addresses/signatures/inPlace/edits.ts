/** Replaces the HTML from `start` to `end`. */
export interface Edit {
  /**
   * Offsets into the unchanged HTML, with `end` exclusive; equal offsets insert without removing.
   */
  start: number;
  end: number;
  html: string;
}

export function applyEdits(html: string, edits: readonly Edit[], from = 0, to = html.length): string {
  let result = '';
  let copied = from;
  for (const edit of edits) {
    // Needs edits sorted by `start`. One that overlaps the last applied edit, or reaches outside
    // `from` to `to`, is skipped, so the earlier wins.
    if (edit.start < copied || edit.end > to) continue;
    result += html.slice(copied, edit.start) + edit.html;
    copied = edit.end;
  }
  return result + html.slice(copied, to);
}
