import { openLink } from '@/accounts/leavingApp';
import { VorlixAlert } from '@/ui/alerts/alertQueue';
import { type DeceptiveLinkVerdict, findDeceptiveLink, judgeLink } from './deceptiveLink';
import { readLinkAddress } from './linkAddress';

/** These would run a script or reach into the device. No message needs them. */
const FORBIDDEN_SCHEMES = new Set(['content', 'data', 'file', 'intent', 'javascript']);

/**
 * Opens a link that the user has tapped in a message or on a card. If it looks like a trap, the user is asked first.
 * `shownTexts` are the texts at the tapped link. Without them, the texts that the message has for this address are
 * judged.
 */
export function openEmailLink(url: string, messageHtml = '', shownTexts?: readonly string[]): void {
  const address = readLinkAddress(url);
  if (!address || FORBIDDEN_SCHEMES.has(address.split(':', 1)[0]!)) return;
  const verdict =
    shownTexts === undefined ? findDeceptiveLink(address, messageHtml) : judgeLink(address, () => shownTexts);
  if (verdict) warn(verdict, () => open(address));
  else open(address);
}

/** If no application on the device opens the link, nothing happens. */
function open(url: string): void {
  openLink(url).catch(() => undefined);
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
