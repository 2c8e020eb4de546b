/*
 * Recognises an invitation by where the link points, either the app's own scheme or an https page
 * of a default mail domain, and then reads token, address and expiry from the query.
 */
import { isDefaultMailDomain } from '@/accounts/loginIdentity';
import type { InvitationLink } from './types';

const APP_LINK = 'vorlixmail://invitation';
const WEB_PATHS: ReadonlySet<string> = new Set(['/app/auth/invitation', '/app/auth/invitation/login']);
const WEB_LINK = /^https:\/\/([^/?#]+)([^?#]*)/i;

function isInvitation(url: string): boolean {
  if (url.split('?', 1)[0]?.startsWith(APP_LINK)) return true;
  const [, authority = '', path = ''] = WEB_LINK.exec(url) ?? [];
  // Whatever stands before an at sign is no host.
  const host = authority.slice(authority.lastIndexOf('@') + 1).split(':', 1)[0] ?? '';
  // Trailing slashes go first, so /app/auth/invitation/ counts too.
  return isDefaultMailDomain(host) && WEB_PATHS.has(path.replace(/\/+$/, ''));
}

/** The invitation that a link holds; null for any other link. */
export function parseInvitationLink(url: string | null | undefined): InvitationLink | null {
  if (!url || !isInvitation(url)) return null;
  const query = new URLSearchParams(url.split('#', 1)[0]?.split('?').slice(1).join('?'));
  // The last of several equal parameters wins: token=old&token=new gives new, and a missing one
  // gives an empty string.
  const read = (key: string) => query.getAll(key).at(-1)?.trim() ?? '';
  return { token: read('token'), address: read('address').toLowerCase(), expiredAt: read('expiredAt') };
}
