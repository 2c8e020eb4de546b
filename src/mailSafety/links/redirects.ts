import { parseAddress } from '../domains';

/**
 * Addresses that lead to another one, because they count the click or check the target. They are known by domain and
 * path, and some have the target in their path, which the pattern then captures. If we warned of each of them, users
 * would learn to ignore the warning. Other pages of these domains may belong to anyone, and are judged like any page.
 */
const REDIRECTS: ReadonlyMap<string, RegExp> = new Map([
  // Services that send newsletters and receipts.
  ['activehosted.com', /^\/(?:lt\.php|prod\/link-tracker)/i],
  ['awstrack.me', /^\/l0\/([^/]+)/i],
  ['cmail19.com', /^\/t\/(?!viewemail)/i],
  ['cmail20.com', /^\/t\/(?!viewemail)/i],
  ['createsend.com', /^\/t\/(?!viewemail)/i],
  ['customeriomail.com', /^\/e\/c\//i],
  ['exct.net', /^\/(?:$|\?)/],
  ['getresponse.com', /^\/click\.html/i],
  ['hubspotlinks.com', /^\/ctc\//i],
  ['klclick.com', /^\/(?:l|ls\/click)(?:\/|$)/i],
  ['list-manage.com', /^\/track\/click/i],
  ['mailgun.org', /^\/c\//i],
  ['mandrillapp.com', /^\/track\/click\/\d+\/([^/]+)/i],
  ['mjt.lu', /^\/lnk\//i],
  ['mlsend.com', /^\/link\/c\//i],
  ['pstmrk.it', /^\/\d?s?\/([^/]+)/i],
  ['rs6.net', /^\/tn\.jsp/i],
  ['sendgrid.net', /^\/(?:ls|wf)\/click/i],
  ['sendibt2.com', /^\/tr\/cl\//i],
  ['sparkpostmail.com', /^\/f\/a\//i],
  // Gateways that check the target first.
  ['safelinks.protection.outlook.com', /^\/$/],
  ['urldefense.com', /^\/v3\/__(.+?)__;/],
  // A search engine, for its results.
  ['google.com', /^\/url$/],
]);

/** The usual paths of redirects on other sites. */
const WAY_OUT = /(?:^|\/)(?:away|click|go|goto|leave|link|out|redir|redirect|url)(?:\.\w+)?\/?$/i;

interface Redirect {
  /** Where it leads, if the address contains that. */
  target?: URL;
  /** A known service, for which it is normal that the link's text names another site. */
  isTrusted: boolean;
}

function findPattern(host: string): RegExp | undefined {
  const labels = host.split('.');
  return labels.map((_, first) => REDIRECTS.get(labels.slice(first).join('.'))).find(Boolean);
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

const parseWebAddress = (text: string) => (/^https?:/i.test(text.trim()) ? parseAddress(text) : undefined);

const findWebAddress = (address: URL): URL | undefined =>
  Array.from(address.searchParams.values(), parseWebAddress).find(Boolean);

/** The redirect behind an address. Undefined for an ordinary page. */
export function readRedirect(address: URL): Redirect | undefined {
  const { hostname, pathname } = address;
  const match = findPattern(hostname.replace(/\.$/, ''))?.exec(pathname);
  if (match) {
    const inPath = match[1] && decode(match[1]);
    const target = inPath
      ? (parseWebAddress(inPath) ?? parseAddress(`https://${inPath}`))
      : findWebAddress(address);
    return { target, isTrusted: true };
  }
  const target = WAY_OUT.test(pathname) ? findWebAddress(address) : undefined;
  return target && { target, isTrusted: false };
}
