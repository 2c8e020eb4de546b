interface Replacement {
  start: number;
  end: number;
  added: string[];
}

/**
 * Compares two lists: which entries of the first were replaced by which of the second, in order. Keeps as many entries
 * as possible.
 */
export function findReplacements(before: readonly string[], after: readonly string[]): Replacement[] {
  const kept = countKept(before, after);
  const replacements: Replacement[] = [];
  let open: Replacement | undefined;
  for (let row = 0, column = 0; row < before.length || column < after.length; ) {
    const isKept = row < before.length && column < after.length && before[row] === after[column];
    if (isKept) {
      open = undefined;
      row++;
      column++;
      continue;
    }
    if (!open) {
      open = { start: row, end: row, added: [] };
      replacements.push(open);
    }
    const isRemoved =
      column === after.length || (row < before.length && kept(row + 1, column) >= kept(row, column + 1));
    if (isRemoved) open.end = ++row;
    else open.added.push(after[column++]!);
  }
  return replacements;
}

/** For two positions, the length of the longest common subsequence of the lists' remaining entries. */
function countKept(before: readonly string[], after: readonly string[]) {
  const width = after.length + 1;
  const counts = new Uint16Array((before.length + 1) * width);
  const read = (row: number, column: number) => counts[row * width + column]!;
  for (let row = before.length - 1; row >= 0; row--) {
    for (let column = after.length - 1; column >= 0; column--) {
      counts[row * width + column] =
        before[row] === after[column]
          ? read(row + 1, column + 1) + 1
          : Math.max(read(row + 1, column), read(row, column + 1));
    }
  }
  return read;
}
