import { getAttribute } from '@/html/characterReferences';
import { extractAnchors } from '@/html/htmlText';
import { MarkupReader } from '@/html/markup';

/**
 * What a letter shows or leads to besides its text. The service may write the same address in another way, so only what
 * a user would call another picture or another link may differ here.
 */

function decodeAddress(address: string): string {
  try {
    return decodeURI(address);
  } catch {
    return address;
  }
}

const toTarget = (address: string): string =>
  decodeAddress(address)
    .replace(/\s+/g, '')
    .replace(/^(?:https?:\/\/|mailto:|tel:)/i, '')
    .replace(/\/$/, '')
    .toLowerCase();

/** Without links that show their own address: services and editors make these of plain text. */
export function listLinks(html: string): string[] {
  const links = extractAnchors(html, Number.POSITIVE_INFINITY).map(({ href, text }) => ({
    target: toTarget(href),
    shown: toTarget(text),
  }));
  const targets = links.filter(({ target, shown }) => target !== shown).map(({ target }) => target);
  return [...new Set(targets)].sort();
}

/**
 * A picture from an attached file has a new address at each place where the letter is stored. It is the same everywhere
 * here, because the mark also covers the files.
 */
function toPicture(source: string): string {
  if (/^data:/i.test(source)) return source.replace(/\s+/g, '');
  return /^(?:https?:)?\/\//i.test(source) ? toTarget(source) : 'file';
}

export function listPictures(html: string): string[] {
  const pictures: string[] = [];
  const reader = new MarkupReader(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== 'img') continue;
    const source = getAttribute(reader, 'src')?.trim();
    if (source) pictures.push(toPicture(source));
  }
  return pictures;
}
