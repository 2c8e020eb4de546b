import { parseAddress } from '../domains';

/** Some services have a row of domains, such as "cmail1.com" to "cmail20.com". Higher numbers may be anyone's. */
const row = (name: string, last: number): string =>
  Array.from({ length: last }, (_, index) => `${name}${index + 1}.com`).join(' ');

/**
 * Addresses that lead to another one, because they count the click or check the target: what follows the host, and the
 * domains of the services. Most contain the target, and are judged by it. The pattern captures it where it has no
 * scheme, or no place of its own.
 *
 * If we warned of each of them, users would learn to ignore the warning. Other pages of these domains may belong to
 * anyone, and are judged like any page. So a pattern must match nothing else.
 */
const REDIRECTS: readonly (readonly [path: RegExp, domains: string])[] = [
  // Services that send newsletters and receipts.
  [/^\/(?:(?:ls|wf)\/click|ss\/c\/)/i, 'sendgrid.net beehiiv.com'],
  [/^\/(?:l|ls\/click)(?:[/?]|$)/i, `klclick.com ${row('klclick', 3)}`],
  [/^\/(?:tr|mk)\/cl\//i, `sendibt2.com sendibt3.com ${row('sendibm', 3)} sp1-brevo.net tsp1-brevo.net`],
  [/^\/t\/(?!viewemail)/i, `createsend.com ${row('createsend', 5)} ${row('cmail', 20)}`],
  [/^\/track\/click/i, 'list-manage.com list-manage1.com list-manage2.com'],
  [/^\/track\/click\/\d+\/([^/?]+)/i, 'mandrillapp.com'],
  [/^\/ctc\//i, 'hubspotlinks.com hubspotlinksfree.com hubspotlinksstarter.com'],
  [/^\/(?:lt\.php|prod\/link-tracker)/i, 'activehosted.com acemlna.com acemlnb.com acemlnc.com acemlnd.com'],
  [/^\/c?l0\//i, 'awstrack.me govdelivery.com'],
  [/^\/e\/c\//i, 'customeriomail.com customer.io'],
  [/^\/f\/a\//i, 'sparkpostmail.com sparkpostmail1.com'],
  [/^\/(?:redirect\/|c\/ej)/i, 'substack.com'],
  [/^\/c\//i, 'mailgun.org dripemail2.com'],
  [/^\/c\/l\?/i, 'benchmarkurl.com bmetrack.com'],
  [/^\/(?:link\/c|click)\//i, 'mlsend.com maillist-manage.com e2ma.net'],
  [/^\/(?:[^/]+\/){2}ahr0c/i, 'convertkit-mail.com convertkit-mail2.com convertkit-mail4.com kit-mail3.com'],
  [/^\/\d?s?\/([^/?]+)/i, 'pstmrk.it'],
  [/^\/app\/linkclick\//i, 'infusionsoft.com'],
  [/^\/ce\/c\//i, 'soundestlink.com'],
  [/^\/click\.html/i, 'getresponse.com'],
  [/^\/l\//i, 'lnks.gd'],
  [/^\/lnk\//i, 'mjt.lu'],
  [/^\/tn\.jsp/i, 'rs6.net'],
  [/^\/u\/click/i, 'links.iterable.com'],
  [/^\/via\/e/i, 'intercom-clicks.com'],
  [/^\/y\/ct\//i, 'clicks.aweber.com'],
  [/^\/\?/, 'exct.net'],
  // Gateways that check the target first.
  [/^\/(?:ap\/[^/]+\/)?\?/i, 'safelinks.protection.outlook.com protection.sophos.com'],
  [/^\/v[12]\/url\?/i, 'urldefense.proofpoint.com protect2.fireeye.com'],
  [/^\/v\d\/(?:r\d+\/)?_{2,3}([^_].*?)__/i, 'urldefense.com urldefense.us protect.checkpoint.com'],
  [/^\/s\/[^?]*(?:\?domain=([^&]+))?/i, 'mimecast.com mimecastprotect.com link.edgepilot.com'],
  [/^\/url\?/i, 'linkprotect.cudasvc.com'],
  [/^\//, 'clicktime.symantec.com secure-web.cisco.com'],
  // Sites that count how their users leave.
  [/^\/url\?.*=https?(?::|%3a)/i, 'google.com'],
  [/^\/l\.php\?.*=https?(?::|%3a)/i, 'l.facebook.com l.instagram.com'],
  [/^\/(?:redir\/)?redirect\?.*=https?(?::|%3a)/i, 'youtube.com linkedin.com'],
];

const PATHS: ReadonlyMap<string, RegExp> = new Map(
  REDIRECTS.flatMap(([path, domains]) => domains.split(' ').map((domain) => [domain, path] as const)),
);

/** The usual paths of redirects on other sites. */
const WAY_OUT = /(?:^|\/)(?:away|click|go|goto|leave|link|out|redir|redirect|url)(?:\.\w+)?\/?$/i;

interface Redirect {
  /** Where it leads, as far as the address tells. With several, it isn't known which one counts. */
  targets: readonly URL[];
  /** A known service, for which it is normal that the link's text names another site. */
  isTrusted: boolean;
}

/** The most labels in the names above. A hostile host may have thousands. */
const MOST_LABELS = 4;

function findPath(host: string): RegExp | undefined {
  const labels = host.split('.').slice(-MOST_LABELS);
  return labels.map((_, first) => PATHS.get(labels.slice(first).join('.'))).find(Boolean);
}

function attempt(decode: (text: string) => string, text: string): string {
  try {
    return decode(text);
  } catch {
    return text;
  }
}

const decodeBase64 = (text: string) => attempt(atob, text.replace(/-/g, '+').replace(/_/g, '/'));

/** The beginnings of "http" and of a record, in base64. */
const BASE64 = /^(?:aHR0c|eyJ)/;

/** The web address that a part of an address contains, in any of the usual codes. */
function readTarget(part: string): URL | undefined {
  const text = attempt(decodeURIComponent, part).trim();
  if (/^https?:/i.test(text)) return parseAddress(text);
  // One gateway writes "https-3A__shop.example_a".
  if (/^https?-3a/i.test(text)) return readTarget(text.replace(/_/g, '/').replace(/-/g, '%'));
  if (!BASE64.test(text)) return undefined;
  const [address = ''] =
    /https?:[^"\s]+/i.exec(text.split('.').map(decodeBase64).join(' ').replace(/\\/g, '')) ?? [];
  return parseAddress(address);
}

const isFound = (target: URL | undefined): target is URL => target !== undefined;

/** The redirect behind an address. Undefined for an ordinary page. */
export function readRedirect(address: URL): Redirect | undefined {
  const { hostname, pathname, search, searchParams } = address;
  const values = Array.from(searchParams.values());
  const match = findPath(hostname.replace(/\.$/, ''))?.exec(pathname + search);
  if (match) {
    const [, named] = match;
    const parts = named ? [named.replace(/^(?!https?:)/i, 'https://')] : [...values, ...pathname.split('/')];
    return { targets: parts.map(readTarget).filter(isFound), isTrusted: true };
  }
  const targets = WAY_OUT.test(pathname) ? values.map(readTarget).filter(isFound) : [];
  return targets.length > 0 ? { targets, isTrusted: false } : undefined;
}
