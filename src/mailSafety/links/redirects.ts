import { parseAddress } from '@/mailSafety/domains';

/**
 * Addresses that count a click or look at the target on their way to it, by domain and path; some carry the target in
 * their path, where the pattern catches it. A warning at each of them would teach people to ignore it. Whatever else
 * lies under these names is a page like any other: anybody may have put it there.
 */
const REDIRECTS: ReadonlyMap<string, RegExp> = new Map([
  // Senders of newsletters and receipts.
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
  // Gateways that look at the target first.
  ['safelinks.protection.outlook.com', /^\/$/],
  ['urldefense.com', /^\/v3\/__(.+?)__;/],
  // A search engine, whose results lead through itself.
  ['google.com', /^\/url$/],
]);

/** How other sites name what leads out of them. */
const WAY_OUT = /(?:^|\/)(?:away|click|go|goto|leave|link|out|redir|redirect|url)(?:\.\w+)?\/?$/i;

export interface Redirect {
  /** Where it leads, where the address tells. */
  target?: URL;
  /** It never opens what it says, and rightly so. */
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

/** What an address is when it only leads to another one. */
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
