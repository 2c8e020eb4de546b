/**
 * What one deployment of the service decides: hosts, keys and names. These are the values of the local
 * service; the hosts that it does not stand in for are examples, to be replaced for a real deployment.
 */

interface EnvironmentHosts {
  api: string;
  identity: string;
  ws: string;
}

/** Both staging environments share one identity service. */
export const STAGING_IDENTITY = 'https://identity-stg.vorlix.example';

/** Staging API hosts carry "api-stg" in their names: a custom environment is told apart by it. */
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

/** Of a build for the local service that names no other address. */
export const LOCAL_SERVICE = {
  apiBaseUrl: 'http://127.0.0.1:4600',
  identityBaseUrl: 'http://127.0.0.1:4600/identity',
  wsBaseUrl: 'ws://127.0.0.1:4600',
} as const;

/** The content host of the system mail templates: logos, icons and template bodies. */
export const APP_CDN = 'https://content.vorlix.example';

/** Where new versions come from: the page of each store, and the package that the service hands out itself. */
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

/** The captcha site keys, by what they guard. */
export const HCAPTCHA_SITE_KEY = {
  registration: '00000000-0000-4000-8000-000000000001',
  sendSubmit: '00000000-0000-4000-8000-000000000002',
  alias: '00000000-0000-4000-8000-000000000003',
} as const;

/** The salt of every account's password key. All clients of one service share it: it can never change. */
export const SEED_KEY_SALT = '$2a$10$Wq5bLhRc2XvNpy8KfGmToe';

/** The maker's VPN application: its name in the phone's store, and how the store calls whoever sent a visitor. */
export const VPN_APP = { packageId: 'example.vorlix.vpn', referrerSource: 'vorlix_mail' } as const;
