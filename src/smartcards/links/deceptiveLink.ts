import { getRegistrableDomain, getUrlHost } from '@/smartcards/domains';
import { type AnchorLink, extractAnchors } from '@/smartcards/htmlText';
import { isAllowedHost } from './allowedDomains';

export type DeceptiveLinkVerdict = {
  /** The host that the link really opens. */
  actualHost: string;
} & (
  | { reason: 'credentials' | 'ip-address' | 'punycode' }
  /** With the host that the link's text names. */
  | { reason: 'text-mismatch'; shownHost: string }
);

/** What makes a link of a message look like a trap; nothing for a link that doesn't. */
export function findDeceptiveLink(url: string, html: string): DeceptiveLinkVerdict | undefined {
  return judgeLink(url, () => extractAnchors(html));
}

/** The links of the message are read only when the address itself raises no doubt. */
export function judgeLink(url: string, readLinks: () => AnchorLink[]): DeceptiveLinkVerdict | undefined {
  const actualHost = getUrlHost(url);
  if (!actualHost || !/^https?:/i.test(url)) return undefined;
  if (/^https?:\/\/[^/?#]*@/i.test(url)) return { reason: 'credentials', actualHost };
  if (/^(\d{1,3}\.){3}\d{1,3}$/.test(actualHost) || actualHost.startsWith('[')) {
    return { reason: 'ip-address', actualHost };
  }
  if (actualHost.split('.').some((label) => label.startsWith('xn--'))) {
    return { reason: 'punycode', actualHost };
  }
  if (isAllowedHost(actualHost)) return undefined;

  const address = toComparable(url);
  const link = readLinks().find(({ href }) => toComparable(href) === address);
  const shownHost = link && findShownHost(link.text);
  if (!shownHost || getRegistrableDomain(shownHost) === getRegistrableDomain(actualHost)) return undefined;
  return { reason: 'text-mismatch', actualHost, shownHost };
}

/** Pages write one address with and without a slash at its end. */
function toComparable(address: string): string {
  const trimmed = address.trim();
  let end = trimmed.length;
  while (trimmed[end - 1] === '/') end -= 1;
  return trimmed.slice(0, end);
}

/** The host of a text that is a web address from its first letter to its last. */
function findShownHost(text: string): string | undefined {
  const address = /^(?:https?:\/\/)?(?:www\.)?((?:[a-z\d-]+\.)+[a-z]{2,})(?:[/:?#]\S*)?$/i;
  return address.exec(text)?.[1]?.toLowerCase();
}
