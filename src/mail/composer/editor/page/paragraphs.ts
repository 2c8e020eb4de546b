import { findBlock, findTextPlace, placeCaret, readText } from './caret';

const isAndroid = () => /android/i.test(navigator.userAgent);

const findCaretBlock = (editor: HTMLElement) => findBlock(editor, document.getSelection()?.focusNode ?? null);

/** Whether the caret is in an empty line of a quote: Enter then leaves the quote. */
function isAtQuoteEnd(editor: HTMLElement): boolean {
  const block = findCaretBlock(editor);
  return !!block && block.matches('blockquote > *') && !block.querySelector('img') && readText(block) === '';
}

/** Enter makes paragraphs through the browser's own command, so that undo and lists work. */
export function keepParagraphs(editor: HTMLElement) {
  document.execCommand('defaultParagraphSeparator', false, 'p');

  let left: { block: Element; next: Element | null } | undefined;
  editor.addEventListener('beforeinput', (event) => {
    const { inputType } = event;
    left = undefined;
    const isBreak = inputType === 'insertParagraph' || (isAndroid() && inputType === 'insertLineBreak');
    if (isBreak && isAtQuoteEnd(editor)) {
      event.preventDefault();
      // Without this class, the browser would copy the quote's colour into the new paragraph.
      editor.classList.add('unquoting');
      document.execCommand('outdent');
      editor.classList.remove('unquoting');
    } else if (isAndroid() && inputType === 'insertLineBreak') {
      // A phone's keyboard has one Enter key, and some report it as a line break instead of a paragraph.
      event.preventDefault();
      document.execCommand('insertParagraph');
    } else if (isAndroid() && inputType === 'insertParagraph') {
      const block = findCaretBlock(editor);
      left = block ? { block, next: block.nextElementSibling } : undefined;
    }
  });

  editor.addEventListener('input', (event) => {
    const { inputType, isComposing } = event as InputEvent;
    if (left) {
      // Some keyboards put the caret back into the old paragraph.
      const { block, next } = left;
      const added = block.nextElementSibling;
      if (added && added !== next && findCaretBlock(editor) === block) placeCaret(added, 0);
      left = undefined;
    }
    const selection = document.getSelection();
    if (isComposing || !selection?.focusNode || findCaretBlock(editor)) return;
    if (inputType.startsWith('insert')) {
      document.execCommand('formatBlock', false, 'p');
    } else if (inputType.startsWith('history') && selection.focusNode === editor) {
      // After an undo at the end of a paragraph, the browser leaves the caret behind that paragraph.
      const block = editor.childNodes[selection.focusOffset - 1];
      if (block instanceof Element) placeCaret(...findTextPlace(block, block.textContent!.length));
    }
  });
}

const STRONG_CHARACTER = /\p{L}/u;
const RIGHT_TO_LEFT = /[\p{Script=Hebrew}\p{Script=Arabic}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}]/u;

/** The first character of a paragraph sets its writing direction, in the editor and for the recipient. */
export function followWritingDirection(editor: HTMLElement) {
  editor.addEventListener('input', () => {
    const block = findCaretBlock(editor);
    const character = block && STRONG_CHARACTER.exec(block.textContent ?? '')?.[0];
    if (character) {
      if (!RIGHT_TO_LEFT.test(character)) block.removeAttribute('dir');
      else if (block.getAttribute('dir') !== 'rtl') block.setAttribute('dir', 'rtl');
    } else if (block && readText(editor) === '') {
      block.removeAttribute('dir');
    }
  });
}
