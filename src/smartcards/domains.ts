/** Endings of two labels under which everybody can register a name. */
const SECOND_LEVEL_SUFFIXES = new Set([
  ...['co.uk', 'org.uk', 'ac.uk', 'gov.uk', 'com.au', 'net.au', 'co.jp', 'co.kr', 'com.br', 'com.cn'],
  ...['com.tr', 'com.ua', 'co.il', 'co.in', 'co.nz', 'co.za', 'msk.ru', 'spb.ru', 'com.ru'],
]);

/** An address as the browser takes it, however it is spelled: `https:\\shop.example` leads to a shop as well. */
export function parseAddress(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base);
  } catch {
    return undefined;
  }
}

/** The host of an address with a scheme, in lower case, without user, port and the dot of the root. */
export const getUrlHost = (url: string): string | undefined =>
  parseAddress(url)?.hostname.toLowerCase().replace(/\.$/, '') || undefined;

/** `report.pdf` looks like a host, and no host ends so. */
export const isFileName = (name: string): boolean =>
  /\.(?:csv|docx?|eml|gif|html?|ics|jpe?g|pdf|php|png|pptx?|txt|xlsx?)$/i.test(name);

/** What its owner registered: "mail.shop.example" belongs to "shop.example". Numeric addresses are the caller's to tell. */
export function getRegistrableDomain(host: string): string {
  const labels = host.toLowerCase().split('.').filter(Boolean);
  const isUnderSuffix = SECOND_LEVEL_SUFFIXES.has(labels.slice(-2).join('.'));
  return labels.slice(isUnderSuffix ? -3 : -2).join('.');
}
