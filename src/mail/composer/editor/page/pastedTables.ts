/** A single cell is copied as a table, but belongs into the line where the user pastes it. */
export function unwrapCells(body: HTMLElement) {
  for (const table of Array.from(body.querySelectorAll('table'))) {
    const [cell, ...others] = Array.from(table.rows).flatMap((row) => Array.from(row.cells));
    if (!cell || others.length > 0) continue;
    const block = document.createElement('div');
    block.append(...Array.from(cell.childNodes));
    table.replaceWith(block);
  }
}

/** Whether lines part the cells of a table. */
export function hasLines(table: HTMLTableElement): boolean {
  const isLine = (style = '') => /^(?:solid|double|dashed|dotted)$/.test(style);
  const style = table.rows[0]?.cells[0]?.style;
  return Number(table.border) > 0 || (isLine(style?.borderTopStyle) && isLine(style?.borderLeftStyle));
}
