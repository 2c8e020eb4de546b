/**
 * Whose links never open what they say, and rightly so: they count clicks or check the target on the way to it. A
 * warning at each of them would teach people to ignore it.
 */
const ALLOWED_LINK_DOMAINS: ReadonlySet<string> = new Set([
  // Senders of newsletters and receipts.
  ...[
    'activehosted.com',
    'awstrack.me',
    'cmail19.com',
    'cmail20.com',
    'createsend.com',
    'customeriomail.com',
  ],
  ...['exct.net', 'hubspotlinks.com', 'klclick.com', 'list-manage.com', 'mailgun.org', 'mandrillapp.com'],
  ...['mjt.lu', 'mlsend.com', 'pstmrk.it', 'rs6.net', 'sendgrid.net', 'sendibt2.com', 'sparkpostmail.com'],
  'getresponse.com',
  // Gateways that look at the target first.
  ...['urldefense.com', 'safelinks.protection.outlook.com'],
  // A search engine, whose results lead through itself.
  'google.com',
]);

export function isAllowedHost(host: string): boolean {
  const labels = host.split('.');
  return labels.some((_, first) => ALLOWED_LINK_DOMAINS.has(labels.slice(first).join('.')));
}
