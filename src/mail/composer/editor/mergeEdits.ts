interface Edit {
  start: number;
  /** Like `start`, a place in the text before the edit. */
  end: number;
  inserted: string;
}

function findEdit(before: string, after: string): Edit {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let kept = 0;
  while (kept < shorter - start && before.at(-1 - kept) === after.at(-1 - kept)) kept++;
  return { start, end: before.length - kept, inserted: after.slice(start, after.length - kept) };
}

/**
 * Merges what the user typed with what the application changed in the same text, such as its signature. If both changed
 * the same words, the user's text wins. If both added text in the same place, the user's comes first.
 */
export function mergeEdits(before: string, typed: string, changed: string): string {
  const own = findEdit(before, typed);
  const other = findEdit(before, changed);
  if (other.start >= own.end) {
    return typed.slice(0, typed.length - (before.length - own.end)) + changed.slice(own.end);
  }
  if (other.end <= own.start) {
    return changed.slice(0, changed.length - (before.length - other.end)) + typed.slice(other.end);
  }
  return typed;
}
