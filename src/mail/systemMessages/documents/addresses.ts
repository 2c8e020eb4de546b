import { APP_CDN, APP_PRODUCTION_HOSTNAME, VORLIX_LANDING_URL } from '@/deployment/hosts';

/** The addresses to which the links of system messages lead. */

export const COMPANION_CHAT_URL = `https://chat.${APP_PRODUCTION_HOSTNAME}/`;
export const COMPANION_VPN_URL = `https://vpn.${APP_PRODUCTION_HOSTNAME}/`;
export const SUPPORT_ADDRESS = `support@${APP_PRODUCTION_HOSTNAME}`;

export const TERMS_URL = `${VORLIX_LANDING_URL}/terms-of-service`;
export const PRIVACY_URL = `${VORLIX_LANDING_URL}/privacy-policy`;

export const ICONS_URL = `${APP_CDN}/icons`;
export const PICTURES_URL = `${APP_CDN}/welcome`;

/** The company's name and postal address, at the end of each message. */
export const COMPANY_IMPRINT = 'VORLIX LABS<br>1 HARBOUR STREET, 00100 NORTHPORT';

export interface SocialPage {
  name: string;
  icon: string;
  url: string;
}

const toPage = (name: string, icon: string): SocialPage => ({
  name,
  icon: `${icon}.png`,
  url: `${VORLIX_LANDING_URL}/community/${icon}`,
});

export const DISCORD = toPage('Discord', 'discord');
export const REDDIT = toPage('Reddit', 'reddit');
export const LINKEDIN = toPage('LinkedIn', 'linkedin');
export const TELEGRAM = toPage('Telegram', 'telegram');
export const X = toPage('X', 'x');

/** The applications by platform, with the icon of each store. */
export const DOWNLOADS = [
  { name: 'Google Play', icon: 'google-play-icon.png', url: `${VORLIX_LANDING_URL}/download/android` },
  { name: 'App Store', icon: 'apple-icon.png', url: `${VORLIX_LANDING_URL}/download/ios` },
  { name: 'Windows', icon: 'windows-icon.png', url: `${VORLIX_LANDING_URL}/download/windows` },
  { name: 'macOS', icon: 'macos-icon.png', url: `${VORLIX_LANDING_URL}/download/macos` },
];
