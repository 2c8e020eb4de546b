import { VORLIX_LANDING_URL } from '@/deployment/hosts';

/** A link into the application, to the page where the account password is changed. */
export const CHANGE_PASSWORD_APP_LINK = 'vorlixmail://change-password';
const WEB_APP = `${VORLIX_LANDING_URL}/app`;

/** System messages link to this page: with the first address for phones, with the second for browsers. */
export function isChangePasswordUrl(url: string): boolean {
  if (url === CHANGE_PASSWORD_APP_LINK) return true;
  const address = url.replace(/\/$/, '');
  return address === WEB_APP || address.startsWith(`${WEB_APP}?`) || address.startsWith(`${WEB_APP}#`);
}
