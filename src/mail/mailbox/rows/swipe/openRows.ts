/** The rows that a finger has touched and that may therefore stand aside, with what closes each. */
const displacedRows = new Map<object, () => void>();

/** Returns the end of it. */
export function registerRow(row: object, close: () => void): () => void {
  displacedRows.set(row, close);
  return () => displacedRows.delete(row);
}

/** At most one row of the screen is open. */
export function closeOtherRows(row: object): void {
  for (const [other, close] of displacedRows) if (other !== row) close();
}

/** Other rows are on screen now. */
export function closeAllRows(): void {
  for (const close of displacedRows.values()) close();
}
