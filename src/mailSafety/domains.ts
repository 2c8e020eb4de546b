import { parse } from 'tldts';

/**
 * Splits a host by the public list of endings under which anyone can register a name, such as "com.mx" and "github.io".
 */
const readHost = (host: string) =>
  parse(host, {
    allowPrivateDomains: true,
    extractHostname: false,
    validateHostname: false,
    detectIp: false,
  });

/** Reads an address exactly as browsers do, even with odd spelling: `https:\\shop.example` also leads to the shop. */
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

/** Whether a name is a file's: `report.pdf` looks like a host, but no host has this ending. */
export const isFileName = (name: string): boolean =>
  /\.(?:csv|docx?|eml|gif|html?|ics|jpe?g|pdf|php|png|pptx?|txt|xlsx?)$/i.test(name);

/** Whether hosts with this ending exist. "package.json" and "Node.js" have none. */
export function hasHostEnding(name: string): boolean {
  const { isIcann, isPrivate } = readHost(name);
  return Boolean(isIcann || isPrivate);
}

/**
 * The part of a host that its owner registered: "shop.example" for "mail.shop.example". The caller has to handle IP
 * addresses.
 */
export function getRegistrableDomain(host: string): string {
  const name = host.toLowerCase().replace(/\.$/, '');
  return readHost(name).domain ?? name;
}
