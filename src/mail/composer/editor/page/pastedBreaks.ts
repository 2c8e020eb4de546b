import { findBlock } from './caret';

const isBlank = (letter: string) => /\s/.test(letter);

/**
 * Where something was copied, style sheets may have made lines of elements that make none here. The plain text that
 * comes along tells where lines ended: what has lost its end gets it back.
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
    /** Between two words of one text it has to stand there as well: only then it was one, and no blank. */
    let hasLineEnd = true;
    for (let offset = 0; offset < node.data.length; offset++) {
      const letter = node.data[offset]!;
      if (isBlank(letter)) {
        hasLineEnd ||= letter === '\n';
        continue;
      }
      const start = place;
      while (place < plainText.length && isBlank(plainText[place]!)) place++;
      // Two different texts: nothing can be told from one about the other.
      if (plainText[place] !== letter) return;
      const isLost = !isApart && !isWritten && plainText.slice(start, place).includes('\n');
      if (isLost && hasLineEnd) breaks.push([node, offset]);
      place++;
      isApart = false;
      hasLineEnd = false;
    }
  }
  for (const [text, offset] of breaks.reverse()) text.splitText(offset).before(document.createElement('br'));
}
