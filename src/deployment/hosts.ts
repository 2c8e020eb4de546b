/**
 * The hosts, keys and names of one deployment of the service. These are the values of the local service. Hosts that it
 * doesn't replace are examples. Change them for a real deployment.
 */

interface EnvironmentHosts {
  api: string;
  identity: string;
  ws: string;
}

/** Both staging environments share one identity service. */
export const STAGING_IDENTITY = 'https://identity-stg.vorlix.example';

/** The API hosts of staging contain "api-stg". A custom environment counts as staging by that. */
export const ENVIRONMENTS = {
  prod: {
    api: 'https://api.vorlix.example',
    identity: 'https://identity.vorlix.example',
    ws: 'wss://api.vorlix.example',
  },
  stg1: {
    api: 'https://api-stg1.vorlix.example',
    identity: STAGING_IDENTITY,
    ws: 'wss://api-stg1.vorlix.example',
  },
  stg2: {
    api: 'https://api-stg2.vorlix.example',
    identity: STAGING_IDENTITY,
    ws: 'wss://api-stg2.vorlix.example',
  },
} as const satisfies Record<string, EnvironmentHosts>;

/** For builds for the local service without another address. */
export const LOCAL_SERVICE = {
  apiBaseUrl: 'http://127.0.0.1:4600',
  identityBaseUrl: 'http://127.0.0.1:4600/identity',
  wsBaseUrl: 'ws://127.0.0.1:4600',
} as const;

/** The content host of the system mail templates: logos, icons and template bodies. */
export const APP_CDN = 'https://content.vorlix.example';

/** The sources of new versions: the pages of the stores, and the package on the service's own site. */
export const UPDATE_URLS = {
  ios: 'https://apps.vorlix.example/ios',
  android: 'https://apps.vorlix.example/android',
  androidWeb: `${APP_CDN}/update/vorlixmail.apk`,
} as const;

/** The service's own mail domain. `app.config.ts` names it too, for links that open the application. */
export const APP_PRODUCTION_HOSTNAME = 'vorlix.example';

export const VORLIX_LANDING_URL = 'https://vorlix.example';

/** The article that explains signing in with a second factor. */
export const TWO_FACTOR_HELP_URL = `${VORLIX_LANDING_URL}/what-is-two-factor-authentication-and-how-does-it-work`;

/** The site keys of the captcha, by what it protects. */
export const HCAPTCHA_SITE_KEY = {
  registration: '00000000-0000-4000-8000-000000000001',
  sendSubmit: '00000000-0000-4000-8000-000000000002',
  alias: '00000000-0000-4000-8000-000000000003',
} as const;

/** The salt of every account's password key. All clients of one service use it, so it can never change. */
export const SEED_KEY_SALT = '$2a$10$Wq5bLhRc2XvNpy8KfGmToe';

/**
 * The same maker's VPN application: its name in the phone's store, and the name under which the store counts visitors
 * from here.
 */
export const VPN_APP = { packageId: 'example.vorlix.vpn', referrerSource: 'vorlix_mail' } as const;
