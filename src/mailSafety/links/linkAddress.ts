import { isFileName, parseAddress } from '../domains';

/** Hosts without a scheme, as people write them. */
const BARE_HOST = /^((?:[a-z\d-]+\.)+[a-z]{2,})(?:[/?#]|:\d|$)/i;

/** The host of addresses that point into the message itself. */
const MESSAGE = 'message.invalid';

/**
 * Where a link leads, as a browser writes it. An address without a scheme leads to the web. Undefined for a link that
 * points into the message itself.
 */
export function readLinkAddress(href: string): string | undefined {
  const text = href.trim();
  const host = BARE_HOST.exec(text)?.[1];
  if (host) return isFileName(host) ? undefined : parseAddress(`https://${text}`)?.href;
  const address = parseAddress(text) ?? parseAddress(text, `https://${MESSAGE}`);
  return address?.hostname === MESSAGE ? undefined : address?.href;
}
