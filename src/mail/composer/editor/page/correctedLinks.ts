import { findTextPlace, getTextOffset, placeCaret } from './caret';
import { findAddress, findWordStart } from './links';

/** The link that the word at the caret belongs to. */
function findLinkAtCaret(): HTMLAnchorElement | undefined {
  const { focusNode: text, focusOffset } = document.getSelection()!;
  if (!(text instanceof Text)) return undefined;
  const before = /\s/.test(text.data.slice(0, focusOffset)) ? null : text.previousSibling;
  const after = /\s/.test(text.data.slice(focusOffset)) ? null : text.nextSibling;
  const links = [text.parentElement?.closest('a'), before, after];
  return links.find((node) => node instanceof HTMLAnchorElement);
}

const readText = (node: Node | null) => (node instanceof Text ? node.data : '');

/** Where the word leads in which the link stands; nothing when that is no longer the link's own text alone. */
function readTarget({ previousSibling, textContent, nextSibling }: HTMLAnchorElement): string | undefined {
  const textBefore = readText(previousSibling);
  const before = textBefore.slice(findWordStart(textBefore));
  const text = textContent ?? '';
  const after = /^\S*/.exec(readText(nextSibling))![0];
  const address = findAddress(before + text + after);
  return address?.start === before.length && address.length === text.length ? address.href : undefined;
}

/**
 * A link that says where it leads goes on doing so when its address is corrected: nobody shall write to "ann@…" where
 * "anna@…" stands. What is no address any more, or only a part of one, is no link either.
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
