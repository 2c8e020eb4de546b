/** A place in an element's text, counted in characters, so that it stays valid when the markup changes. */
export function getTextOffset(root: Node, container: Node, offset: number): number {
  const before = document.createRange();
  before.selectNodeContents(root);
  before.setEnd(container, offset);
  return before.toString().length;
}

/** Between two text nodes, returns the end of the first one. */
export function findTextPlace(root: Node, textOffset: number): [Node, number] {
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  let left = textOffset;
  let last: Node | null = null;
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const { length } = text as Text;
    if (left <= length && (left > 0 || textOffset === 0)) return [text, left];
    left -= length;
    last = text;
  }
  return last ? [last, (last as Text).length] : [root, 0];
}

export function placeCaret(container: Node, offset: number) {
  document.getSelection()?.collapse(container, offset);
}

/** The paragraph, list item or other block that contains a node. */
export function findBlock(editor: Element, node: Node | null): Element | null {
  const element = node instanceof Element ? node : node?.parentElement;
  const block = element?.closest('p,div,li,h1,h2,h3,h4,h5,h6,pre,td,th,blockquote') ?? null;
  return block && block !== editor && editor.contains(block) ? block : null;
}

/** The text as the browser shows it: any run of white space is one space. */
export const readText = (node: Node) =>
  (node.textContent ?? '')
    .replace(/\u200b/g, '')
    .replace(/\s+/g, ' ')
    .trim();
