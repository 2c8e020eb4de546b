import { isFileName, parseAddress } from '@/mailSafety/domains';

/** Hosts without a scheme, as people write them. */
const BARE_HOST = /^((?:[a-z\d-]+\.)+[a-z]{2,})(?:[/?#]|:\d|$)/i;

/** Stands for the message itself. */
const MESSAGE = 'message.invalid';

/**
 * Where a link leads, as the browser writes it: what has no scheme is meant for the web. What names nothing outside of the
 * letter leads nowhere.
 */
export function readLinkAddress(href: string): string | undefined {
  const text = href.trim();
  const host = BARE_HOST.exec(text)?.[1];
  if (host) return isFileName(host) ? undefined : parseAddress(`https://${text}`)?.href;
  const address = parseAddress(text) ?? parseAddress(text, `https://${MESSAGE}`);
  return address?.hostname === MESSAGE ? undefined : address?.href;
}
