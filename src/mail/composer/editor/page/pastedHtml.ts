import { writeQuote } from '@/html/quoteWriter';
import { cleanHtml } from '@/html/sanitizer';
import { restoreLineBreaks } from './pastedBreaks';
import { restoreLists } from './pastedLists';
import { createEmptyLine, isBlock, listMargins, spaceParagraphs } from './pastedSpaces';
import { hasLines, unwrapCells } from './pastedTables';

const KEPT_ELEMENTS = new Set(
  (
    'A B BLOCKQUOTE BR CODE DD DEL DIV DL DT EM H1 H2 H3 H4 H5 H6 HR I IMG INS LI OL P PRE S SPAN STRIKE STRONG SUB ' +
    'SUP TABLE TBODY TD TFOOT TH THEAD TR U UL'
  ).split(' '),
);
/** Block elements that become plain `div`s when pasted. */
const OTHER_BLOCKS =
  'address,article,aside,caption,center,dir,figcaption,figure,footer,header,hgroup,main,menu,nav,section';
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
const KEPT_STYLES = ['font-style', 'font-weight', 'text-decoration-line'] as const;
const SAFE_LINK = /^(?:https?|mailto|tel):/i;
/** Includes the letter's own attachments, since the user may cut and paste them within the letter. */
const SAFE_IMAGE = /^(?:https?:|data:image\/|attachment:|cid:)/i;

const EMPHASIS = 'a,b,del,em,h1,h2,h3,h4,h5,h6,i,ins,s,strike,strong,th,u';
/** These values say something only within emphasised text. */
const NORMAL = /^(?:400|left|none|normal|start)$/;

function cleanElement(element: HTMLElement) {
  const parent = element.parentElement!;
  const isEmphasized = element.matches(EMPHASIS) || !!parent.closest(`${EMPHASIS},[style]`);
  const kept = [...KEPT_STYLES, ...(isBlock(element) ? ['text-align'] : []), ...listMargins(element)];
  const styles = kept.flatMap((name) => {
    const value = element.style.getPropertyValue(name);
    return value && (isEmphasized || !NORMAL.test(value)) ? [`${name.replace('-line', '')}:${value}`] : [];
  });
  const isLined = element instanceof HTMLTableElement && hasLines(element);
  for (const { name, value } of Array.from(element.attributes)) {
    const isDeadLink = name === 'href' && !SAFE_LINK.test(value);
    const isUsualDirection = name === 'dir' && value === 'ltr' && !parent.closest('[dir]');
    if (isDeadLink || isUsualDirection || !KEPT_ATTRIBUTES.has(name)) element.removeAttribute(name);
  }
  if (isLined) {
    element.setAttribute('border', '1');
    element.setAttribute('cellpadding', '4');
    styles.push('border-collapse:collapse');
  }
  if (styles.length) element.setAttribute('style', styles.join(';'));
}

/** Whether the element changes nothing: some programs put a `b` of normal weight around all. */
function saysNothing(element: HTMLElement): boolean {
  if (element.tagName === 'A') return !element.hasAttribute('href');
  if (element.tagName === 'B') return /^(?:normal|400)$/.test(element.style.fontWeight);
  return element.tagName === 'SPAN' && element.attributes.length === 0;
}

function cleanElements(body: HTMLElement) {
  for (const element of Array.from(body.querySelectorAll<HTMLElement>('*'))) {
    const isKept = KEPT_ELEMENTS.has(element.tagName);
    if (isKept) cleanElement(element);
    if (!isKept || saysNothing(element)) element.replaceWith(...Array.from(element.childNodes));
  }
}

/** Removes the blanks around blocks: the browser would make paragraphs of them. */
function removeBlanks(body: HTMLElement) {
  const isEdge = (sibling: Node | null, { parentNode }: Text) =>
    sibling ? isBlock(sibling) || sibling.nodeName === 'BR' : parentNode === body || isBlock(parentNode);
  const texts = document.createNodeIterator(body, NodeFilter.SHOW_TEXT);
  for (let text = texts.nextNode() as Text; text; text = texts.nextNode() as Text) {
    if (text.parentElement!.closest('pre')) continue;
    let data = text.data.replace(/[ \n\r\f]+/g, ' ');
    if (isEdge(text.previousSibling, text)) data = data.replace(/^ /, '');
    if (isEdge(text.nextSibling, text)) data = data.replace(/ $/, '');
    if (data) text.data = data;
    else text.remove();
  }
}

const HOLDS_NOTHING = 'br,hr,img,td,th';

/** Whether it is the only paragraph of a list's item. The sign of a checklist may stand before it. */
function isTextOfItem({ tagName, parentElement, previousSibling, nextSibling }: Element): boolean {
  if (tagName !== 'P' || parentElement?.tagName !== 'LI') return false;
  const isLast = !nextSibling || ['OL', 'UL'].includes(nextSibling.nodeName);
  return isLast && (!previousSibling || previousSibling.nodeName === 'IMG');
}

function removeEmptyElements(body: HTMLElement) {
  for (const element of Array.from(body.querySelectorAll('*')).reverse()) {
    const content = Array.from(element.childNodes);
    const isNeedless = element.tagName === 'DIV' ? content.every(isBlock) : isTextOfItem(element);
    if (content.length === 0 && !element.matches(HOLDS_NOTHING)) element.remove();
    else if (isNeedless && element.attributes.length === 0) element.replaceWith(...content);
  }
}

/** Chats copy emoji as pictures, which only their own pages can load. */
const EMOJI = /^(?:[\p{Extended_Pictographic}\p{Regional_Indicator}\p{Emoji_Modifier}]|\u200d|\ufe0f)+$/u;

function cleanImage(image: HTMLImageElement) {
  const width = /^([\d.]+)px$/.exec(image.style.width)?.[1];
  if (EMOJI.test(image.alt)) image.replaceWith(image.alt);
  // Word processors name pictures on the disk, which no page can read.
  else if (!SAFE_IMAGE.test(image.getAttribute('src') ?? '')) image.remove();
  else if (width) image.width = Math.round(Number(width));
}

export const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;

/**
 * Pasted HTML keeps its structure and emphasis. It loses fonts, colours that may be unreadable on our background, and
 * classes that would make it count as quoted text.
 */
export function cleanPastedHtml(html: string, plainText: string): HTMLElement {
  // Style sheets are written into their elements here, and lines that only styles keep as HTML.
  const body = parse(writeQuote(restoreLists(cleanHtml(html.replace(/\t/g, '    ')))));
  for (const image of Array.from(body.querySelectorAll('img'))) cleanImage(image);
  for (const element of Array.from(body.querySelectorAll<HTMLElement>(OTHER_BLOCKS))) {
    const block = document.createElement('div');
    block.style.cssText = element.style.cssText;
    block.append(...Array.from(element.childNodes));
    element.replaceWith(block);
  }
  unwrapCells(body);
  spaceParagraphs(body);
  cleanElements(body);
  restoreLineBreaks(body, plainText);
  removeBlanks(body);
  removeEmptyElements(body);
  while (body.lastChild?.nodeName === 'BR') body.lastChild.remove();
  // Otherwise the user would go on writing in the last cell.
  if (body.lastElementChild?.matches('table')) body.append(createEmptyLine());
  return body;
}
