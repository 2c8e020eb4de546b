import { findBlock, findTextPlace, placeCaret, readText } from './caret';

const isAndroid = () => /android/i.test(navigator.userAgent);

const findCaretBlock = (editor: HTMLElement) => findBlock(editor, document.getSelection()?.focusNode ?? null);

/** Whoever leaves a line of a quote empty wants to get out of it. */
function isAtQuoteEnd(editor: HTMLElement): boolean {
  const block = findCaretBlock(editor);
  return !!block && block.matches('blockquote > *') && !block.querySelector('img') && readText(block) === '';
}

/** The Enter key makes paragraphs that undo and lists know: the platform's own, told which kind we want. */
export function keepParagraphs(editor: HTMLElement) {
  document.execCommand('defaultParagraphSeparator', false, 'p');

  let left: { block: Element; next: Element | null } | undefined;
  editor.addEventListener('beforeinput', (event) => {
    const { inputType } = event;
    left = undefined;
    const isBreak = inputType === 'insertParagraph' || (isAndroid() && inputType === 'insertLineBreak');
    if (isBreak && isAtQuoteEnd(editor)) {
      event.preventDefault();
      // What leaves a quote would take its colour along.
      editor.classList.add('unquoting');
      document.execCommand('outdent');
      editor.classList.remove('unquoting');
    } else if (isAndroid() && inputType === 'insertLineBreak') {
      // Phones' keyboards have one key for both breaks and don't agree on which of them it is.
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
      // Some keyboards take the caret back into the paragraph that it has just left.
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
      // Undoing what was typed at the end of a paragraph leaves the caret behind it.
      const block = editor.childNodes[selection.focusOffset - 1];
      if (block instanceof Element) placeCaret(...findTextPlace(block, block.textContent!.length));
    }
  });
}

const STRONG_LETTER = /\p{L}/u;
const RIGHT_TO_LEFT = /[\p{Script=Hebrew}\p{Script=Arabic}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}]/u;

/** A paragraph runs the way of its first letter, here and at whoever reads it. */
export function followWritingDirection(editor: HTMLElement) {
  editor.addEventListener('input', () => {
    const block = findCaretBlock(editor);
    const letter = block && STRONG_LETTER.exec(block.textContent ?? '')?.[0];
    if (letter) {
      if (!RIGHT_TO_LEFT.test(letter)) block.removeAttribute('dir');
      else if (block.getAttribute('dir') !== 'rtl') block.setAttribute('dir', 'rtl');
    } else if (block && readText(editor) === '') {
      block.removeAttribute('dir');
    }
  });
}
