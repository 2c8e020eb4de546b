function findCaretBox(): DOMRect | undefined {
  const selection = document.getSelection();
  if (!selection?.rangeCount) return undefined;
  const range = selection.getRangeAt(0);
  const box = range.getClientRects()[0];
  if (box) return box;
  // A caret in an empty paragraph has no rectangle, so the paragraph's is used.
  const { focusNode } = selection;
  return focusNode instanceof Element ? focusNode.getBoundingClientRect() : undefined;
}

/** Scrolls until the caret is visible above what covers the end of the page. */
export function showCaret(editor: HTMLElement) {
  const caret = document.activeElement === editor && findCaretBox();
  if (!caret) return;
  const covered = Number.parseFloat(getComputedStyle(document.documentElement).scrollPaddingBottom) || 0;
  const below = caret.bottom - (window.innerHeight - covered);
  if (below > 0) window.scrollBy(0, below);
  else if (caret.top < 0) window.scrollBy(0, caret.top);
}
