import { extractAnchors } from '@/html/htmlText';
import { toPlainCharacters } from '@/html/plainCharacters';
import { getUrlHost, parseAddress } from '../domains';
import { readLinkAddress } from './linkAddress';
import { canImitate, toHostAtAGlance, toOwnCharacters, toPlainHost } from './lookalikeHosts';
import { readRedirect } from './redirects';
import { canBeHost, getSite } from './siteOwners';

export type DeceptiveLinkVerdict = {
  /** The host that the link really opens. */
  actualHost: string;
} & (
  | { reason: 'credentials' | 'ip-address' | 'punycode' }
  /** `shownHost` is the host that the link's text names. */
  | { reason: 'text-mismatch'; shownHost: string }
);

/** Why a link of a message looks like a trap. Undefined if it doesn't. */
export function findDeceptiveLink(url: string, html: string): DeceptiveLinkVerdict | undefined {
  return judgeLink(url, () => [findLinkText(url, html) ?? '']);
}

/**
 * Judges first the address itself, and then the texts that the user may have read as the link's target. The first text
 * that names another site's address decides.
 */
export function judgeLink(url: string, readTexts: () => readonly string[]): DeceptiveLinkVerdict | undefined {
  const address = parseAddress(url);
  if (!address || !/^https?:$/.test(address.protocol)) return undefined;
  const way = followRedirects(address);
  const trap = way.map((stop) => judgeAddress(stop.address)).find(Boolean);
  if (trap) return trap;

  const hosts = way.filter(({ isPassed }) => !isPassed).map((stop) => getHost(stop.address));
  for (const shownHost of new Set(readTexts().map(findShownHost))) {
    const actualHost =
      shownHost && hosts.find((host) => getSite(toOwnCharacters(host)) !== getSite(shownHost));
    if (actualHost) return { reason: 'text-mismatch', actualHost, shownHost };
  }
  return undefined;
}

const getHost = ({ href }: URL): string => toPlainHost(getUrlHost(href) ?? '');

const MOST_REDIRECTS = 5;

interface Stop {
  address: URL;
  /** A known redirect. The link's text needn't name its site. */
  isPassed: boolean;
}

/**
 * The address, and all addresses to which it may lead, as far as it contains them. After too many redirects, the next
 * one is judged like a page.
 */
function followRedirects(address: URL, redirectsLeft = MOST_REDIRECTS): Stop[] {
  const redirect = redirectsLeft > 0 ? readRedirect(address) : undefined;
  const targets = redirect?.targets ?? [];
  return [
    { address, isPassed: redirect?.isTrusted === true },
    ...targets.flatMap((target) => followRedirects(target, redirectsLeft - 1)),
  ];
}

function judgeAddress(address: URL): DeceptiveLinkVerdict | undefined {
  const actualHost = getHost(address);
  if (address.username || address.password) return { reason: 'credentials', actualHost };
  if (/^(\d{1,3}\.){3}\d{1,3}$/.test(actualHost) || actualHost.startsWith('[')) {
    return { reason: 'ip-address', actualHost };
  }
  return canImitate(actualHost) ? { reason: 'punycode', actualHost } : undefined;
}

/** The same address may be written with or without a slash at its end. */
function toComparable(address: string): string {
  const written = readLinkAddress(address) ?? address;
  let end = written.length;
  while (written[end - 1] === '/') end -= 1;
  return written.slice(0, end);
}

function findLinkText(url: string, html: string): string | undefined {
  const address = toComparable(url);
  return extractAnchors(html).find(({ href }) => toComparable(href) === address)?.text;
}

const LONGEST_SHOWN_ADDRESS = 300;

/**
 * The host of a text that is nothing but a web address. Punctuation around it and look-alike characters are ignored,
 * because a reader overlooks them too.
 */
function findShownHost(text: string): string | undefined {
  const address = toPlainCharacters(text.slice(0, LONGEST_SHOWN_ADDRESS))
    .toLowerCase()
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}/]+$/gu, '');
  const named = /^(https?:[\\/]*)?([\p{L}\p{N}-]+(?:\.[\p{L}\p{N}-]+)+)\.?(?:[\\/:?#]\S*)?$/u.exec(address);
  if (!named) return undefined;
  const written = toHostAtAGlance(toOwnCharacters(named[2]!));
  const host = written.replace(/^www\./, '');
  // Two words with a full stop between them are usually a missing blank, or the name of a file.
  const isAddress = named[1] || host !== written ? /\.[^\d.]{2,}$/.test(host) : canBeHost(host);
  return isAddress ? host : undefined;
}
