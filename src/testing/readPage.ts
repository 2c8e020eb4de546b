import { type DefaultTreeAdapterTypes, parse, defaultTreeAdapter as tree } from 'parse5';

interface PageElement {
  name: string;
  attributes: Record<string, string>;
  /** The text directly inside the element. */
  text: string;
  parent?: string;
}

/** All elements that a browser makes of a text, in document order. Includes the hidden content of templates. */
export function readPage(html: string): PageElement[] {
  const elements: PageElement[] = [];
  const visit = (node: DefaultTreeAdapterTypes.ParentNode, parent?: string) => {
    for (const child of node.childNodes) {
      if (!tree.isElementNode(child)) continue;
      const text = child.childNodes.map((inner) => (tree.isTextNode(inner) ? inner.value : '')).join('');
      const attributes = Object.fromEntries(child.attrs.map(({ name, value }) => [name, value]));
      elements.push({ name: child.tagName, attributes, text, parent });
      visit(child, child.tagName);
      if ('content' in child) visit(child.content as DefaultTreeAdapterTypes.DocumentFragment, 'template');
    }
  };
  visit(parse(html));
  return elements;
}
