import { VORLIX_LANDING_URL } from '@/deployment/hosts';

/** The application's own link to where the account password is changed. */
export const CHANGE_PASSWORD_APP_LINK = 'vorlixmail://change-password';
const WEB_APP = `${VORLIX_LANDING_URL}/app`;

/** The service's letters lead there, on the phone by the first address and on the web by the second. */
export function isChangePasswordUrl(url: string): boolean {
  if (url === CHANGE_PASSWORD_APP_LINK) return true;
  const address = url.replace(/\/$/, '');
  return address === WEB_APP || address.startsWith(`${WEB_APP}?`) || address.startsWith(`${WEB_APP}#`);
}
