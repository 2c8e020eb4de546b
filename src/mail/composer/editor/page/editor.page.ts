/*
 * Runs the letter's editor inside a page that the application steers through messages. `start`
 * attaches the helpers to one editor element, `obey` carries out the orders that arrive, and
 * `post` sends the answers as JSON text. The helpers work on the same DOM, so the order in which
 * they add their listeners decides who handles an event first. A write carries the number of the
 * change it is based on and is refused if the user has changed the text since.
 */
import type { GrammarMessage, PageMessage, PageOrder } from '../protocol';
import { tellChanges } from './changes';
import { copyPictures } from './copiedPictures';
import { correctLinks } from './correctedLinks';
import {
  startEmptyLetterAtTop,
  vmEditorHasMeaningfulContent,
  vmPlaceCaretAtEditorStart,
} from './emptyLetter';
import { markGrammar } from './grammar';
import { createInsertionUndo } from './insertionUndo';
import { linkFinishedAddresses } from './links';
import { followWritingDirection, keepParagraphs } from './paragraphs';
import { takePastedContent } from './paste';
import { showCaret } from './showCaret';
import { createSignatureWatch } from './signature';
import { writeContent } from './writeContent';

/** Defined by the script that the page runs first. */
declare function postToApp(text: string): void;

const post = (message: PageMessage | GrammarMessage) => postToApp(JSON.stringify(message));

function start() {
  const editor = document.getElementById('editor')!;
  const quote = document.getElementById('quote')!;
  const theme = document.getElementById('vm-composer-editor-theme')!;
  const pictures = document.getElementById('vm-composer-editor-pictures')!;
  const signature = createSignatureWatch(editor);
  // Content reports and the answer to a write both read the letter here, so the application gets
  // the same form of HTML from either.
  const vmGetMainEditorHtml = () => signature.withoutTouchedFences(editor.innerHTML);
  let isComposing = false;
  let waiting: Extract<PageOrder, { type: 'write' }> | undefined;

  // These change what was just typed. They listen before `tellChanges`, so that it reports the result.
  keepParagraphs(editor);
  followWritingDirection(editor);
  correctLinks(editor);
  linkFinishedAddresses(editor);
  takePastedContent(editor);
  copyPictures(editor);
  startEmptyLetterAtTop(editor);

  const insertionUndo = createInsertionUndo(editor);
  const grammar = markGrammar(editor, post);
  const changes = tellChanges(editor, vmGetMainEditorHtml, post);

  function write(order: Extract<PageOrder, { type: 'write' }>) {
    // While the keyboard composes a word, a changed text would make it lose that word.
    if (isComposing) {
      // Only the latest order is kept. It is checked against the change count when composing ends,
      // so input that arrived meanwhile makes it stale.
      waiting = order;
      return;
    }
    // Sends a delayed report first, so that the application has the user's latest text before it
    // learns whether its write was taken.
    changes.finish();
    // An order based on change 7 is refused once an eighth input has been counted. The editor then
    // stays as it is, and the answer carries its current HTML.
    const isTaken = order.change === changes.getChange();
    if (isTaken) {
      insertionUndo.record(() => writeContent(editor, order.html));
      editor.contentEditable = 'true';
      signature.remember();
    }
    post({ type: 'written', isTaken, html: vmGetMainEditorHtml() });
  }

  editor.addEventListener('compositionstart', () => {
    isComposing = true;
  });
  function endComposing() {
    isComposing = false;
    if (waiting) write(waiting);
    waiting = undefined;
  }
  editor.addEventListener('compositionend', endComposing);
  // Some keyboards send no `compositionend` when the user leaves a word or splits it.
  editor.addEventListener('blur', endComposing);
  // `tellChanges` added its `input` listener earlier, so this input is already counted when the
  // waiting write is tried.
  editor.addEventListener('input', (event) => {
    if (isComposing && !(event as InputEvent).isComposing) endComposing();
  });
  editor.addEventListener('focus', () => post({ type: 'focus', focused: true }));
  // Runs after the blur listeners above: the last address is linked and delayed text reported
  // before the application hears that the focus is gone.
  editor.addEventListener('blur', () => post({ type: 'focus', focused: false }));
  // After the lock screen, the focus returns to the page, not to the editor within it.
  window.addEventListener('focus', () => {
    // While the focus is inside the quote's frame, the active element is that frame, so the editor
    // doesn't take the focus away.
    const isLeft = document.activeElement === document.body;
    if (isLeft && editor.contains(document.getSelection()?.anchorNode ?? null)) editor.focus();
  });

  /** The quote scrolls only after the letter above it has been scrolled to its end. */
  function joinScrolling() {
    const { scrollHeight, scrollTop, clientHeight } = document.scrollingElement!;
    // `scrollTop` can be a fraction while the heights are rounded. With heights of 1000 and 600, a
    // `scrollTop` of 399.5 counts as the end, because 999.5 is not below 999.
    quote.classList.toggle('below', scrollTop + clientHeight < scrollHeight - 1);
  }
  window.addEventListener('scroll', joinScrolling, { passive: true });

  function obey(order: PageOrder) {
    switch (order.type) {
      case 'write':
        return write(order);
      case 'offer-undo':
        return insertionUndo.offer();
      case 'tell':
        // Any delayed content goes out before `told`, which thus marks the point where nothing is
        // held back.
        changes.finish();
        post({ type: 'told' });
        return;
      case 'theme':
        theme.textContent = order.css;
        return;
      case 'spacing':
        document.documentElement.style.setProperty('--free-below', `${order.bottom}px`);
        return showCaret(editor);
      case 'quote':
        quote.querySelector('iframe')!.srcdoc = order.html;
        quote.hidden = !order.html;
        document.body.classList.toggle('quoted', !quote.hidden);
        return joinScrolling();
      case 'pictures':
        pictures.textContent = order.css;
        return;
      case 'focus':
        editor.focus();
        // A letter with content keeps its caret where it was.
        if (!vmEditorHasMeaningfulContent(editor)) vmPlaceCaretAtEditorStart(editor);
        return;
      case 'highlight-grammar':
        return grammar.vmHighlightGrammarErrors(order.errors);
      case 'click-grammar':
        return grammar.vmClickGrammarError(order.id);
      case 'apply-grammar':
        return grammar.vmApplyGrammarCorrection(order.id);
      case 'dismiss-grammar':
        return grammar.vmDismissGrammarError(order.id);
      case 'blur':
        editor.blur();
    }
  }

  // An open keyboard makes the page lower.
  window.addEventListener('resize', () => {
    showCaret(editor);
    joinScrolling();
  });
  window.addEventListener('message', ({ data }) => obey(JSON.parse(data)));
  // Sent last, when the listener for orders is in place, so an order sent in reply finds it.
  post({ type: 'ready' });
}

document.addEventListener('DOMContentLoaded', start);
export default '';
