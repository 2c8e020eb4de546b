import { isFileName, parseAddress } from '@/mailSafety/domains';

/** Hosts without a scheme, as people write them. */
const BARE_HOST = /^((?:[a-z\d-]+\.)+[a-z]{2,})(?:[/?#]|:\d|$)/i;

/** Stands for the letter itself. */
const LETTER = 'letter.invalid';

/**
 * Where a link leads, as the browser writes it: what has no scheme is meant for the web. What names nothing outside of the
 * letter leads nowhere.
 */
export function readLinkAddress(href: string): string | undefined {
  const text = href.trim();
  const host = BARE_HOST.exec(text)?.[1];
  if (host) return isFileName(host) ? undefined : parseAddress(`https://${text}`)?.href;
  const address = parseAddress(text) ?? parseAddress(text, `https://${LETTER}`);
  return address?.hostname === LETTER ? undefined : address?.href;
}
