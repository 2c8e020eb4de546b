import { parse } from 'tldts';

/** By the list of endings under which everybody can register a name, such as "com.mx" and "github.io". */
const readHost = (host: string) =>
  parse(host, {
    allowPrivateDomains: true,
    extractHostname: false,
    validateHostname: false,
    detectIp: false,
  });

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

/** "package.json" and "Node.js" have endings that no host has. */
export function hasHostEnding(name: string): boolean {
  const { isIcann, isPrivate } = readHost(name);
  return Boolean(isIcann || isPrivate);
}

/** What its owner registered: "mail.shop.example" belongs to "shop.example". Numeric addresses are the caller's to tell. */
export function getRegistrableDomain(host: string): string {
  const name = host.toLowerCase().replace(/\.$/, '');
  return readHost(name).domain ?? name;
}
