import { findTextPlace, getTextOffset, placeCaret } from './caret';

const isSame = (a: Node | undefined, b: Node | undefined) => !!a && !!b && a.isEqualNode(b);

/**
 * Replaces only the part of the editor's text that differs, so that a caret elsewhere stays where it is. A caret in the
 * replaced part moves to the same place in the new text. Empty lines count there too.
 */
export function writeContent(editor: HTMLElement, html: string) {
  const template = document.createElement('template');
  template.innerHTML = html;
  const before = Array.from(editor.childNodes);
  const after = Array.from(template.content.childNodes);
  let start = 0;
  while (isSame(before[start], after[start])) start++;
  let kept = 0;
  while (
    kept < Math.min(before.length, after.length) - start &&
    isSame(before.at(-1 - kept), after.at(-1 - kept))
  ) {
    kept++;
  }

  const selection = document.getSelection();
  const focused = selection?.focusNode ?? null;
  const replaced = before.slice(start, before.length - kept);
  const carrier = replaced.findIndex((node) => node.contains(focused));
  const offset = carrier === -1 ? 0 : getTextOffset(replaced[carrier]!, focused!, selection!.focusOffset);

  const next = before[before.length - kept] ?? null;
  for (const node of replaced) node.remove();
  const added = after.slice(start, after.length - kept);
  for (const node of added) editor.insertBefore(node, next);

  if (carrier === -1) return;
  const home =
    added.find((node) => node.textContent !== '' && isSame(node, replaced[carrier])) ??
    added[Math.min(carrier, added.length - 1)];
  if (home) placeCaret(...findTextPlace(home, offset));
  else placeCaret(editor, start);
}
