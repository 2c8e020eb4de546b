import { isDefaultMailDomain } from '@/accounts/loginIdentity';
import type { InvitationLink } from '../types';

const APP_LINK = 'vorlixmail://invitation';
const WEB_PATHS: ReadonlySet<string> = new Set(['/app/auth/invitation', '/app/auth/invitation/login']);
const WEB_LINK = /^https:\/\/([^/?#]+)([^?#]*)/i;
/** Smaller numbers are seconds: as milliseconds they would mean a date before 2002. */
const FIRST_MILLISECONDS = 1_000_000_000_000;

function isInvitation(url: string): boolean {
  if (url.split('?', 1)[0]?.startsWith(APP_LINK)) return true;
  const [, authority = '', path = ''] = WEB_LINK.exec(url) ?? [];
  // The part before an at sign is a user name, not the host.
  const host = authority.slice(authority.lastIndexOf('@') + 1).split(':', 1)[0] ?? '';
  return isDefaultMailDomain(host) && WEB_PATHS.has(path.replace(/(?<!\/)\/+$/, ''));
}

/** Leaves out parameters that can't be decoded. */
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
      // The parameter isn't valid percent-encoded text.
    }
  }
  return values;
}

/** Reads the invitation from a link; null for any other link. */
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
