import { findBlock, placeCaret, readText } from './caret';
import { isFooterParagraph } from './signature';

const MEDIA = 'img,video,audio,iframe,table';
const LONGEST_TAP_MS = 350;
const FARTHEST_TAP = 10;
const SIGNATURE_START = 'vm-signature-start';
const SIGNATURE_END = 'vm-signature-end';

const isParagraph = (node: Node): node is HTMLElement =>
  node instanceof HTMLParagraphElement || node instanceof HTMLDivElement;

/** The letter without its signature, and where that stands. */
function findOwnNodes(editor: HTMLElement) {
  const own: ChildNode[] = [];
  let signaturePlace: number | undefined;
  let isFenced = false;
  for (const node of Array.from(editor.childNodes)) {
    if (node instanceof Comment) {
      if (node.data === SIGNATURE_START) isFenced = true;
      if (node.data === SIGNATURE_END) isFenced = false;
    }
    if (isFenced || (isParagraph(node) && isFooterParagraph(node))) signaturePlace ??= own.length;
    else if (!(node instanceof Comment)) own.push(node);
  }
  return { own, above: own.slice(0, signaturePlace) };
}

const hasContent = (node: Node) =>
  readText(node) !== '' || (node instanceof Element && (node.matches(MEDIA) || !!node.querySelector(MEDIA)));

/** Whether there is more than empty lines and a signature. */
export const vmEditorHasMeaningfulContent = (editor: HTMLElement) =>
  findOwnNodes(editor).own.some(hasContent);

export function vmPlaceCaretAtEditorStart(editor: HTMLElement) {
  editor.focus({ preventScroll: true });
  placeCaret(findOwnNodes(editor).above.find(isParagraph) ?? editor, 0);
}

/**
 * Whoever taps anywhere into an empty message wants to write at its start. Without this, the caret would go to the end
 * of the signature, which is the text that is nearest. A long press or a drag selects and is left alone.
 */
export function startEmptyMessageAtTop(editor: HTMLElement) {
  let press: { at: number; x: number; y: number } | undefined;
  editor.addEventListener('pointerdown', ({ timeStamp, clientX, clientY }) => {
    press = { at: timeStamp, x: clientX, y: clientY };
  });
  editor.addEventListener('click', ({ target, timeStamp, clientX, clientY }) => {
    const isTap =
      press &&
      timeStamp - press.at < LONGEST_TAP_MS &&
      Math.abs(clientX - press.x) < FARTHEST_TAP &&
      Math.abs(clientY - press.y) < FARTHEST_TAP;
    press = undefined;
    const block = findBlock(editor, target as Node);
    if (!isTap || (block && hasContent(block)) || vmEditorHasMeaningfulContent(editor)) return;
    vmPlaceCaretAtEditorStart(editor);
  });
}
