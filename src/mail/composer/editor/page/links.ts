import { linkifyPlainTextUrls } from '@/html/linkify';
import { LINK_STYLE } from '@/html/linkStyle';
import { findTextPlace, getTextOffset } from './caret';

const BLANK = /\s/;

export function findAddress(word: string): { href: string; start: number; length: number } | undefined {
  const template = document.createElement('template');
  const plain = document.createElement('p');
  plain.textContent = word;
  const html = linkifyPlainTextUrls(plain.outerHTML);
  if (html === plain.outerHTML) return undefined;
  template.innerHTML = html;
  const link = template.content.querySelector('a');
  if (!link) return undefined;
  const start = getTextOffset(template.content, link, 0);
  return { href: link.getAttribute('href')!, start, length: link.textContent!.length };
}

/**
 * The start of the word that ends at `end`. It searches backwards: a pattern would start again at every character of a
 * long word.
 */
export function findWordStart(text: string, end = text.length): number {
  let start = end;
  while (start > 0 && !BLANK.test(text[start - 1]!)) start--;
  return start;
}

interface Word {
  text: Text;
  start: number;
  word: string;
}

/**
 * The word around this place, unless it is part of a link or of program code. Editing can split a text into several
 * nodes, so the word is counted from the first of them.
 */
function findWord(node: Node | null, offset: number): Word | undefined {
  if (!(node instanceof Text) || node.parentElement?.closest('a,code,pre')) return undefined;
  const data = node.wholeText;
  let text = node;
  let place = Math.min(offset, node.length);
  while (text.previousSibling instanceof Text) {
    text = text.previousSibling;
    place += text.length;
  }
  const start = findWordStart(data, place);
  let end = start;
  while (end < data.length && !BLANK.test(data[end]!)) end++;
  return start < end ? { text, start, word: data.slice(start, end) } : undefined;
}

/** A place in a text that may be split into several nodes. */
function findPlace(text: Text, offset: number): [Text, number] {
  const next = text.nextSibling;
  return offset > text.length && next instanceof Text
    ? findPlace(next, offset - text.length)
    : [text, offset];
}

/** The word that the user has just ended with a space or a new paragraph. */
function findFinishedWord(editor: HTMLElement, caret: Node, offset: number, isNewLine: boolean) {
  if (isNewLine) {
    const texts = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT);
    texts.currentNode = caret;
    const text = texts.previousNode() as Text | null;
    return findWord(text, text?.length ?? 0);
  }
  const isEnded = caret instanceof Text && BLANK.test(caret.data[offset - 1] ?? '');
  return isEnded ? findWord(caret, offset - 1) : undefined;
}

/**
 * Returns a function that selects again what is selected now. Turning a part of `text` into a link moves the places
 * beside it.
 */
function keepSelection(editor: HTMLElement, text: Text): () => void {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = document.getSelection()!;
  const keep = (node: Node, offset: number): (() => [Node, number]) => {
    const isBeside = node instanceof Text && node.parentNode === text.parentNode;
    if (!isBeside) return () => [node, offset];
    const textOffset = getTextOffset(editor, node, offset);
    return () => findTextPlace(editor, textOffset);
  };
  if (!anchorNode || !focusNode) return () => {};
  const getAnchor = keep(anchorNode, anchorOffset);
  const getFocus = keep(focusNode, focusOffset);
  return () => document.getSelection()!.setBaseAndExtent(...getAnchor(), ...getFocus());
}

/**
 * Turns an address into a link when a space or a new line follows it: before that, "ann@example.co" may still become
 * "ann@example.com". The last one becomes a link when the user leaves the text. The caret stays, and the first undo
 * removes the link only.
 */
export function linkFinishedAddresses(editor: HTMLElement) {
  /** Where the user has written since the editor got the focus. */
  const written = new Map<Node, number>();

  function linkWord(finished: Word | undefined) {
    const address = finished && findAddress(finished.word);
    if (!address) return;
    const { text } = finished;
    const start = finished.start + address.start;
    const selectAgain = keepSelection(editor, text);
    document
      .getSelection()!
      .setBaseAndExtent(...findPlace(text, start), ...findPlace(text, start + address.length));
    document.execCommand('createLink', false, address.href);
    selectAgain();
  }
  function linkLastWord(isNewLine: boolean) {
    const { isCollapsed, focusNode, focusOffset } = document.getSelection()!;
    if (isCollapsed && focusNode) linkWord(findFinishedWord(editor, focusNode, focusOffset, isNewLine));
  }

  editor.addEventListener('input', (event) => {
    const { inputType, isComposing } = event as InputEvent;
    const selection = document.getSelection()!;
    if (inputType === 'insertLink') {
      selection.anchorNode?.parentElement?.closest('a')?.setAttribute('style', LINK_STYLE);
      return;
    }
    const isNewLine = inputType === 'insertParagraph' || inputType === 'insertLineBreak';
    if (!isComposing && (isNewLine || inputType === 'insertText')) linkLastWord(isNewLine);
    // A link that the user has undone doesn't come back.
    if (inputType.startsWith('history')) written.clear();
    else if (selection.focusNode) written.set(selection.focusNode, selection.focusOffset);
  });
  // Some keyboards insert a word and the space behind it in one step.
  editor.addEventListener('compositionend', () => linkLastWord(false));

  editor.addEventListener('blur', () => {
    const isLeft = document.activeElement !== editor;
    // Selecting an address returns the focus to the editor. The application must not hear of that.
    const silence = (event: Event) => event.stopImmediatePropagation();
    for (const type of ['focus', 'blur']) editor.addEventListener(type, silence, true);
    for (const [node, offset] of written) if (editor.contains(node)) linkWord(findWord(node, offset));
    if (isLeft) editor.blur();
    for (const type of ['focus', 'blur']) editor.removeEventListener(type, silence, true);
    written.clear();
  });
}
