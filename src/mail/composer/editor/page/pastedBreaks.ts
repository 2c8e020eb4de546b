import { findBlock } from './caret';

const isBlank = (character: string) => /\s/.test(character);

/**
 * Restores line breaks in pasted HTML. The source page may have made its lines with style sheets, which are lost here.
 * The plain text that the clipboard also holds shows where the lines ended.
 */
export function restoreLineBreaks(body: HTMLElement, plainText: string) {
  const nodes = document.createNodeIterator(body, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
  const breaks: [text: Text, offset: number][] = [];
  let place = 0;
  let block: Element | null = null;
  let isApart = true;
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    if (!(node instanceof Text)) {
      isApart ||= node.nodeName === 'BR';
      continue;
    }
    const ownBlock = findBlock(body, node);
    isApart ||= ownBlock !== block;
    block = ownBlock;
    const isWritten = !!node.parentElement?.closest('pre');
    /** Within a text node, white space without a line end is a space. Without any, two elements met here. */
    let isSpace = false;
    let hasLineEnd = true;
    for (let offset = 0; offset < node.data.length; offset++) {
      const character = node.data[offset]!;
      if (isBlank(character)) {
        hasLineEnd ||= character === '\n';
        isSpace = !hasLineEnd;
        continue;
      }
      const start = place;
      while (place < plainText.length && isBlank(plainText[place]!)) place++;
      // The plain text differs from the HTML, so it can't tell where lines ended.
      if (plainText[place] !== character) return;
      const isLost = !isApart && !isWritten && plainText.slice(start, place).includes('\n');
      if (isLost && !isSpace) breaks.push([node, offset]);
      place++;
      isApart = false;
      isSpace = false;
      hasLineEnd = false;
    }
  }
  for (const [text, offset] of breaks.reverse()) text.splitText(offset).before(document.createElement('br'));
}
