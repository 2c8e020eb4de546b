import { linkifyPlainTextUrls } from '@/html/linkify';
import { findTextPlace, getTextOffset, placeCaret } from './caret';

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

/** The word that the user has just ended with a space or a new paragraph. */
function findFinishedWord(editor: HTMLElement, caret: Node, offset: number, isNewLine: boolean) {
  let text: Node | null = caret;
  let end = offset;
  if (isNewLine) {
    const texts = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT);
    texts.currentNode = caret;
    text = texts.previousNode();
    end = (text as Text | null)?.length ?? 0;
  } else {
    end--;
  }
  if (!(text instanceof Text) || text.parentElement?.closest('a,code,pre')) return undefined;
  const { data } = text;
  if (!isNewLine && !BLANK.test(data[end] ?? '')) return undefined;
  const start = findWordStart(data, end);
  return start < end ? { text, start, word: data.slice(start, end) } : undefined;
}

/**
 * Turns an address into a link when a space or a new line follows it: before that, "ann@example.co" may still become
 * "ann@example.com". The caret stays, and the first undo removes the link only.
 */
export function linkFinishedAddresses(editor: HTMLElement) {
  function linkLastWord(isNewLine: boolean) {
    const selection = document.getSelection();
    if (!selection?.isCollapsed || !selection.focusNode) return;
    const { focusNode, focusOffset } = selection;

    const finished = findFinishedWord(editor, focusNode, focusOffset, isNewLine);
    const address = finished && findAddress(finished.word);
    if (!address) return;
    const { text, start } = finished;
    const caret = isNewLine ? undefined : getTextOffset(editor, focusNode, focusOffset);
    selection.setBaseAndExtent(text, start + address.start, text, start + address.start + address.length);
    document.execCommand('createLink', false, address.href);
    if (caret === undefined) placeCaret(focusNode, focusOffset);
    else placeCaret(...findTextPlace(editor, caret));
  }

  editor.addEventListener('input', (event) => {
    const { inputType, isComposing } = event as InputEvent;
    const isNewLine = inputType === 'insertParagraph' || inputType === 'insertLineBreak';
    if (!isComposing && (isNewLine || inputType === 'insertText')) linkLastWord(isNewLine);
  });
  // Some keyboards insert a word and the space behind it in one step.
  editor.addEventListener('compositionend', () => linkLastWord(false));
}
