import { findTextPlace, getTextOffset, placeCaret } from './caret';
import { findAddress, findWordStart } from './links';

/** The link in or directly beside the word at the caret. */
function findLinkAtCaret(): HTMLAnchorElement | undefined {
  const { focusNode: text, focusOffset } = document.getSelection()!;
  if (!(text instanceof Text)) return undefined;
  const before = /\s/.test(text.data.slice(0, focusOffset)) ? null : text.previousSibling;
  const after = /\s/.test(text.data.slice(focusOffset)) ? null : text.nextSibling;
  const links = [text.parentElement?.closest('a'), before, after];
  return links.find((node) => node instanceof HTMLAnchorElement);
}

const readText = (node: Node | null) => (node instanceof Text ? node.data : '');

/**
 * Where the link's text leads. Undefined if that text is no complete address, or only a part of the word around it.
 */
function readTarget({ previousSibling, textContent, nextSibling }: HTMLAnchorElement): string | undefined {
  const textBefore = readText(previousSibling);
  const before = textBefore.slice(findWordStart(textBefore));
  const text = textContent ?? '';
  const after = /^\S*/.exec(readText(nextSibling))![0];
  const address = findAddress(before + text + after);
  return address?.start === before.length && address.length === text.length ? address.href : undefined;
}

/**
 * A link whose text is its own address follows when the user corrects that text. Otherwise "anna@…" could still write
 * to "ann@…". The link is removed when its text is no complete address any more.
 */
export function correctLinks(editor: HTMLElement) {
  let link: HTMLAnchorElement | undefined;
  function remember() {
    link = findLinkAtCaret();
    if (link && readTarget(link) !== link.getAttribute('href')) link = undefined;
  }
  function correct() {
    const corrected = link;
    link = undefined;
    if (!corrected || !editor.contains(corrected)) return;
    const target = readTarget(corrected);
    if (target) {
      corrected.setAttribute('href', target);
      return;
    }
    const selection = document.getSelection()!;
    const caret = getTextOffset(editor, selection.focusNode!, selection.focusOffset);
    // The browser would give the link's look to the text that remains.
    corrected.removeAttribute('style');
    selection.selectAllChildren(corrected);
    document.execCommand('unlink');
    placeCaret(...findTextPlace(editor, caret));
  }

  editor.addEventListener('compositionstart', remember);
  editor.addEventListener('beforeinput', ({ isComposing }) => {
    if (!isComposing) remember();
  });
  editor.addEventListener('input', (event) => {
    if (!(event as InputEvent).isComposing) correct();
  });
  editor.addEventListener('compositionend', correct);
}
