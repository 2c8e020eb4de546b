import { toPlainLetters } from '@/html/plainLetters';
import { openUrl } from '@/platform/links';
import { type AnchorLink, extractAnchors } from '@/smartcards/htmlText';
import { VorlixAlert } from '@/ui/alerts/alertQueue';
import { type DeceptiveLinkVerdict, findDeceptiveLink, judgeLink } from './deceptiveLink';

/** They would run a script or reach into the device. No letter has a reason to. */
const FORBIDDEN_SCHEMES = new Set(['content', 'data', 'file', 'intent', 'javascript']);

/**
 * Opens what the user tapped in a message or on a card; before a link that looks like a trap, it asks. The text that the
 * link showed is the best witness: other links of the message may have the same address.
 */
export function openEmailLink(url: string, messageHtml = '', shownText?: string): void {
  const address = normalizeAddress(url);
  if (FORBIDDEN_SCHEMES.has(address.split(':', 1)[0]!.toLowerCase())) return;
  // A capital letter or a blank in one of the addresses keeps the plain test from finding the link.
  const readShownLinks = () =>
    shownText === undefined ? readLinks(messageHtml) : [{ href: address, text: toPlainLetters(shownText) }];
  const verdict = findDeceptiveLink(url, messageHtml) ?? judgeLink(address, readShownLinks);
  if (verdict) warn(verdict, () => open(url));
  else open(url);
}

/** Nobody is told of a link that nothing on the device opens. */
function open(url: string): void {
  openUrl(url).catch(() => undefined);
}

function warn(verdict: DeceptiveLinkVerdict, onOpen: () => void): void {
  VorlixAlert.alert('Check this link', describe(verdict), [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Open anyway', style: 'destructive', onPress: onOpen },
  ]);
}

function describe(verdict: DeceptiveLinkVerdict): string {
  const { actualHost } = verdict;
  switch (verdict.reason) {
    case 'text-mismatch':
      return `The link says ${verdict.shownHost}, but it actually opens ${actualHost}. Phishing emails often use this trick.`;
    case 'ip-address':
      return `This link opens a bare IP address (${actualHost}) instead of a website name.`;
    case 'punycode':
      return `This link opens ${actualHost}. Addresses like this can imitate a familiar site with look-alike characters.`;
    case 'credentials':
      return `This link hides where it really goes: it opens ${actualHost}.`;
  }
}

/** As the browser writes it, which is how a tapped link arrives. */
function normalizeAddress(address: string): string {
  try {
    return new URL(address).href;
  } catch {
    return address.trim();
  }
}

const readLinks = (html: string): AnchorLink[] =>
  extractAnchors(html).map((link) => ({ ...link, href: normalizeAddress(link.href) }));
