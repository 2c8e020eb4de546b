import { escapeHtml } from '@/html/escapeHtml';
import { LINK_STYLE, linkifyPlainTextUrls } from '@/html/linkify';
import { findWordStart } from './links';
import { restoreLineBreaks } from './pastedBreaks';

const DROPPED = 'script,style,meta,link,title,template,iframe,object,embed,noscript,svg';
const KEPT_ELEMENTS = new Set(
  (
    'A B BLOCKQUOTE BR CODE DD DEL DIV DL DT EM H1 H2 H3 H4 H5 H6 HR I IMG INS LI OL P PRE S SPAN STRIKE STRONG SUB ' +
    'SUP TABLE TBODY TD TFOOT TH THEAD TR U UL'
  ).split(' '),
);
/** Block elements that become plain `div`s when pasted. */
const OTHER_BLOCKS = new Set(
  (
    'ADDRESS ARTICLE ASIDE CAPTION CENTER DETAILS DIALOG FIELDSET FIGCAPTION FIGURE FOOTER FORM HEADER HGROUP LEGEND MAIN ' +
    'MENU NAV SEARCH SECTION SUMMARY'
  ).split(' '),
);
const KEPT_ATTRIBUTES = new Set([
  'alt',
  'colspan',
  'dir',
  'height',
  'href',
  'rowspan',
  'src',
  'start',
  'width',
]);
const KEPT_STYLES = [
  ['font-style', 'font-style'],
  ['font-weight', 'font-weight'],
  ['text-align', 'text-align'],
  ['text-decoration-line', 'text-decoration'],
] as const;
const SAFE_LINK = /^(?:https?|mailto|tel):/i;
/** Includes the letter's own attachments, since the user may cut and paste them within the letter. */
const SAFE_IMAGE = /^(?:https?:|data:image\/|attachment:|cid:)/i;

function cleanElement(element: HTMLElement) {
  const styles = KEPT_STYLES.flatMap(([name, written]) => {
    const value = element.style.getPropertyValue(name);
    return value ? [`${written}:${value}`] : [];
  });
  for (const { name, value } of Array.from(element.attributes)) {
    const isSafe = name === 'href' ? SAFE_LINK.test(value) : name !== 'src' || SAFE_IMAGE.test(value);
    if (!isSafe || !KEPT_ATTRIBUTES.has(name)) element.removeAttribute(name);
  }
  if (styles.length) element.setAttribute('style', styles.join(';'));
}

/** HTML drops leading spaces and shows several in a row as one, so non-breaking ones replace them. */
const keepBlanks = (text: string) => text.replace(/\t/g, '    ').replace(/^ | (?= )/gm, '\u00a0');

/** Copied program code keeps its indentation. */
function keepIndents(body: HTMLElement) {
  for (const element of Array.from(body.querySelectorAll<HTMLElement>('[style*="white-space"]'))) {
    if (!/^(?:pre|pre-wrap|break-spaces)$/.test(element.style.whiteSpace) || element.closest('pre')) continue;
    const texts = document.createNodeIterator(element, NodeFilter.SHOW_TEXT);
    for (let text = texts.nextNode(); text; text = texts.nextNode())
      text.nodeValue = keepBlanks(text.nodeValue!);
  }
}

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;

/**
 * Pasted HTML keeps its structure and emphasis. It loses fonts, colours that may be unreadable on our background, and
 * classes that would make it count as quoted text.
 */
function cleanPastedHtml(html: string): HTMLElement {
  const body = parse(html);
  for (const element of Array.from(body.querySelectorAll(DROPPED))) element.remove();
  keepIndents(body);
  const comments = document.createNodeIterator(body, NodeFilter.SHOW_COMMENT);
  for (let comment = comments.nextNode(); comment; comment = comments.nextNode())
    (comment as Comment).remove();
  for (const element of Array.from(body.querySelectorAll<HTMLElement>('*'))) {
    const { tagName } = element;
    if (KEPT_ELEMENTS.has(tagName)) cleanElement(element);
    const saysNothing =
      tagName === 'A' ? !element.hasAttribute('href') : tagName === 'SPAN' && !element.attributes.length;
    if (!saysNothing && KEPT_ELEMENTS.has(tagName)) continue;
    const content = Array.from(element.childNodes);
    if (OTHER_BLOCKS.has(tagName)) {
      const block = document.createElement('div');
      block.append(...content);
      element.replaceWith(block);
    } else element.replaceWith(...content);
  }
  return body;
}

const MOST_LOOSE_PARTS = 50;

/** The browser needs seconds to insert many paragraphs side by side, but inserts a single element at once. */
const bundle = ({ childNodes, innerHTML }: HTMLElement) =>
  childNodes.length > MOST_LOOSE_PARTS ? `<div>${innerHTML}</div>` : innerHTML;

/** Marks the links of pasted addresses until they are in the letter: the browser drops half of their style on the way. */
const NEW_LINK = 'data-new-link';

function styleNewLinks(editor: HTMLElement) {
  for (const link of Array.from(editor.querySelectorAll(`[${NEW_LINK}]`))) {
    link.removeAttribute(NEW_LINK);
    link.setAttribute('style', LINK_STYLE);
  }
}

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
  return bundle(parse(html.replaceAll(`style="${LINK_STYLE}"`, NEW_LINK)));
}

const findImage = ({ items }: DataTransfer) =>
  Array.from(items)
    .find(({ type, kind }) => kind === 'file' && type.startsWith('image'))
    ?.getAsFile();

function insertImage(editor: HTMLElement, source: unknown) {
  if (typeof source !== 'string' || !source.startsWith('data:image')) return;
  const image = document.createElement('img');
  image.src = source;
  image.setAttribute('style', 'max-width:100%;height:auto;');
  editor.focus();
  document.execCommand('insertHTML', false, image.outerHTML);
}

/** Everything is inserted with `execCommand`, so that the user can undo it. */
export function takePastedContent(editor: HTMLElement) {
  editor.addEventListener('paste', (event) => {
    const { clipboardData } = event;
    if (!clipboardData) return;
    const content = cleanPastedHtml(clipboardData.getData('text/html'));
    restoreLineBreaks(content, clipboardData.getData('text/plain'));
    const image = findImage(clipboardData);
    // Word processors put a picture of the copied text beside the text. It is used only if there is no text.
    if (image && !content.textContent?.trim()) {
      event.preventDefault();
      const reader = new FileReader();
      reader.onload = () => insertImage(editor, reader.result);
      reader.readAsDataURL(image);
      return;
    }
    const html = bundle(content).trim() || linkPastedText(clipboardData.getData('text/plain'));
    if (!html) return;
    event.preventDefault();
    editor.addEventListener('input', () => styleNewLinks(editor), { capture: true, once: true });
    document.execCommand('insertHTML', false, html);
  });
  // Without this, the browser would open a dropped file in place of the letter.
  document.addEventListener('drop', (event) => {
    if (event.dataTransfer?.files.length) event.preventDefault();
  });
}
