import { isDefaultMailDomain } from '@/accounts/loginIdentity';
import type { InvitationLink } from '../types';

const APP_LINK = 'vorlixmail://invitation';
const WEB_PATHS: ReadonlySet<string> = new Set(['/app/auth/invitation', '/app/auth/invitation/login']);
const WEB_LINK = /^https:\/\/([^/?#]+)([^?#]*)/i;
/** Below it a number of seconds is meant: in milliseconds it would lie in 2001. */
const FIRST_MILLISECONDS = 1_000_000_000_000;

function isInvitation(url: string): boolean {
  if (url.split('?', 1)[0]?.startsWith(APP_LINK)) return true;
  const [, authority = '', path = ''] = WEB_LINK.exec(url) ?? [];
  // Whatever stands before an at sign is no host.
  const host = authority.slice(authority.lastIndexOf('@') + 1).split(':', 1)[0] ?? '';
  return isDefaultMailDomain(host) && WEB_PATHS.has(path.replace(/(?<!\/)\/+$/, ''));
}

/** A piece that can't be decoded is left out; the others still count. */
function readQuery(url: string): Map<string, string> {
  const [address = ''] = url.split('#', 1);
  const start = address.indexOf('?');
  const values = new Map<string, string>();
  for (const piece of start < 0 ? [] : address.slice(start + 1).split('&')) {
    const end = piece.indexOf('=');
    if (end < 1) continue;
    try {
      const value = decodeURIComponent(piece.slice(end + 1).replaceAll('+', ' '));
      values.set(decodeURIComponent(piece.slice(0, end)), value.trim());
    } catch {
      // Not percent-encoded text.
    }
  }
  return values;
}

/** The invitation that a link holds; null for any other link. */
export function parseInvitationLink(url: string | null | undefined): InvitationLink | null {
  if (!url || !isInvitation(url)) return null;
  const query = readQuery(url);
  return {
    token: query.get('token') ?? '',
    address: query.get('address')?.toLowerCase() ?? '',
    expiredAt: query.get('expiredAt') ?? '',
  };
}

export function isInvitationExpired(expiredAt: string, now = Date.now()): boolean {
  const time = expiredAt === '' ? Number.NaN : Number(expiredAt);
  if (!Number.isFinite(time)) return true;
  return now >= (time < FIRST_MILLISECONDS ? time * 1000 : time);
}
