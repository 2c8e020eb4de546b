import { findBlock, placeCaret, readText } from './caret';
import { isFooterParagraph } from './signature';

const MEDIA = 'img,video,audio,iframe,table';
const LONGEST_TAP_MS = 350;
const FARTHEST_TAP = 10;
const SIGNATURE_START = 'vm-signature-start';
const SIGNATURE_END = 'vm-signature-end';

const isParagraph = (node: Node): node is HTMLElement =>
  node instanceof HTMLParagraphElement || node instanceof HTMLDivElement;

/** The nodes that don't belong to the signature: all of them, and those above it. */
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

/** Whether the letter has more than empty lines and a signature. */
export const vmEditorHasMeaningfulContent = (editor: HTMLElement) =>
  findOwnNodes(editor).own.some(hasContent);

export function vmPlaceCaretAtEditorStart(editor: HTMLElement) {
  editor.focus({ preventScroll: true });
  placeCaret(findOwnNodes(editor).above.find(isParagraph) ?? editor, 0);
}

/**
 * A tap anywhere into an empty letter puts the caret at its start. The browser would put it at the end of the
 * signature, which is the nearest text. A long press or a drag selects text and is left alone. The tap is recognised by
 * its pointer events: some browsers report the click of a touch at another place.
 */
export function startEmptyLetterAtTop(editor: HTMLElement) {
  let press: PointerEvent | undefined;
  let tapped: Node | undefined;
  editor.addEventListener('pointerdown', (event) => {
    press = event;
    tapped = undefined;
  });
  editor.addEventListener('pointerup', ({ timeStamp, clientX, clientY }) => {
    const isTap =
      press &&
      timeStamp - press.timeStamp < LONGEST_TAP_MS &&
      Math.abs(clientX - press.clientX) < FARTHEST_TAP &&
      Math.abs(clientY - press.clientY) < FARTHEST_TAP;
    tapped = isTap ? (press!.target as Node) : undefined;
  });
  // On `click`, the browser has already placed its own caret.
  editor.addEventListener('click', () => {
    const block = tapped && findBlock(editor, tapped);
    if (!tapped || (block && hasContent(block)) || vmEditorHasMeaningfulContent(editor)) return;
    vmPlaceCaretAtEditorStart(editor);
  });
}
