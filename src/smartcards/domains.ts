/** Endings of two labels under which everybody can register a name. */
const SECOND_LEVEL_SUFFIXES = new Set([
  ...['co.uk', 'org.uk', 'ac.uk', 'gov.uk', 'com.au', 'net.au', 'co.jp', 'co.kr', 'com.br', 'com.cn'],
  ...['com.tr', 'com.ua', 'co.il', 'co.in', 'co.nz', 'co.za', 'msk.ru', 'spb.ru', 'com.ru'],
]);

/** The host of an address with a scheme and "//", in lower case, without user, port and the dot of the root. */
export function getUrlHost(url: string): string | undefined {
  const authority = /^[a-z][a-z\d+.-]*:\/\/([^/?#]+)/i.exec(url.trim())?.[1];
  if (!authority) return undefined;
  const place = authority.slice(authority.lastIndexOf('@') + 1);
  const host = place.startsWith('[') ? place.slice(0, place.indexOf(']') + 1) : place.split(':', 1)[0]!;
  return host.toLowerCase().replace(/\.$/, '') || undefined;
}

/** What its owner registered: "mail.shop.example" belongs to "shop.example". Numeric addresses are the caller's to tell. */
export function getRegistrableDomain(host: string): string {
  const labels = host.toLowerCase().split('.').filter(Boolean);
  const isUnderSuffix = SECOND_LEVEL_SUFFIXES.has(labels.slice(-2).join('.'));
  return labels.slice(isUnderSuffix ? -3 : -2).join('.');
}
