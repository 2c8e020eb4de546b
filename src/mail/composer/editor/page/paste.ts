import { escapeHtml } from '@/html/escapeHtml';
import { WIDTH_STYLE } from '@/html/imageWidth';
import { linkifyPlainTextUrls } from '@/html/linkify';
import { LINK_STYLE } from '@/html/linkStyle';
import { findWordStart } from './links';
import { cleanPastedHtml, parse } from './pastedHtml';
import { readPicture } from './pastedPicture';

/** HTML drops leading spaces and shows several in a row as one, so non-breaking ones replace them. */
const keepBlanks = (text: string) => text.replace(/\t/g, '    ').replace(/^ | (?= )/gm, '\u00a0');

const MOST_LOOSE_PARTS = 50;

/** The browser needs seconds to insert many paragraphs side by side, but inserts a single element at once. */
const bundle = ({ childNodes, innerHTML }: HTMLElement) =>
  childNodes.length > MOST_LOOSE_PARTS ? `<div>${innerHTML}</div>` : innerHTML;

/** Marks the links of pasted addresses until they are in the letter. */
const NEW_LINK = 'data-new-link';

/** `execCommand` lets the user undo it, but drops styles that the page has too. */
function insert(editor: HTMLElement, html: string) {
  editor.addEventListener('input', () => restoreStyles(editor), { capture: true, once: true });
  document.execCommand('insertHTML', false, html);
}

function restoreStyles(editor: HTMLElement) {
  for (const link of Array.from(editor.querySelectorAll(`[${NEW_LINK}]`))) {
    link.removeAttribute(NEW_LINK);
    link.setAttribute('style', LINK_STYLE);
  }
  for (const image of Array.from(editor.querySelectorAll('img:not([style])')))
    image.setAttribute('style', WIDTH_STYLE);
}

const markNewLinks = (html: string) => html.replaceAll(`style="${LINK_STYLE}"`, NEW_LINK);

/**
 * Returns pasted text as HTML with links for its addresses. The last word stays plain, since the user may go on typing
 * it. Returns undefined for a short text without addresses, which the browser pastes itself.
 */
function linkPastedText(text: string): string | undefined {
  const lastWord = findWordStart(text);
  const plain = escapeHtml(keepBlanks(text.slice(0, lastWord)));
  const linked = linkifyPlainTextUrls(plain);
  const lines = (linked + escapeHtml(text.slice(lastWord))).split(/\r?\n/);
  if (linked === plain && lines.length <= MOST_LOOSE_PARTS) return undefined;
  const html = lines.length === 1 ? lines[0]! : lines.map((line) => `<p>${line || '<br>'}</p>`).join('');
  return bundle(parse(markNewLinks(html)));
}

const findImage = ({ items }: DataTransfer) =>
  Array.from(items)
    .find(({ type, kind }) => kind === 'file' && type.startsWith('image'))
    ?.getAsFile();

async function insertImage(editor: HTMLElement, file: File) {
  const source = await readPicture(file);
  if (!source.startsWith('data:image')) return;
  const image = document.createElement('img');
  image.src = source;
  editor.focus();
  insert(editor, image.outerHTML);
}

export function takePastedContent(editor: HTMLElement) {
  editor.addEventListener('paste', (event) => {
    const { clipboardData } = event;
    if (!clipboardData) return;
    const plainText = clipboardData.getData('text/plain');
    const markup = clipboardData.getData('text/html');
    const content = cleanPastedHtml(markup, plainText);
    const image = findImage(clipboardData);
    // Word processors put a picture of the copied text beside the text. It is used only if there is no text.
    if (image && !content.textContent?.trim()) {
      event.preventDefault();
      void insertImage(editor, image);
      return;
    }
    content.innerHTML = markNewLinks(linkifyPlainTextUrls(content.innerHTML));
    const html = bundle(content) || linkPastedText(plainText);
    if (html) {
      event.preventDefault();
      insert(editor, html);
    } else if (markup) {
      // Nothing of it can be pasted, such as a picture on a disk. The browser would leave an empty frame.
      event.preventDefault();
    }
  });
  // Without this, the browser would open a dropped file in place of the letter.
  document.addEventListener('drop', (event) => {
    if (event.dataTransfer?.files.length) event.preventDefault();
  });
}
