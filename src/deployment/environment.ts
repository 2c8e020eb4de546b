import { buildSettings, isLocalService } from '@/platform/buildSettings';
import { APP_CDN, ENVIRONMENTS, LOCAL_SERVICE, STAGING_IDENTITY } from './hosts';

export {
  APP_CDN,
  APP_PRODUCTION_HOSTNAME,
  HCAPTCHA_SITE_KEY,
  TWO_FACTOR_HELP_URL,
  VORLIX_LANDING_URL,
} from './hosts';

type EnvironmentName = keyof typeof ENVIRONMENTS;

interface Environment {
  api: string;
  identity: string;
  ws: string;
  /** True for every environment but production. */
  isStaging: boolean;
  name: EnvironmentName | 'custom';
}

interface EnvironmentInput {
  apiBaseUrl?: string;
  apiEnv?: string;
  identityBaseUrl?: string;
  wsBaseUrl?: string;
}

const isEnvironmentName = (name: string): name is EnvironmentName => Object.hasOwn(ENVIRONMENTS, name);

/**
 * When the settings of the build are incomplete, the application still starts: it uses a known environment and returns
 * an error to log.
 */
export function resolveEnvironment(input: EnvironmentInput): {
  environment: Environment;
  error: string | null;
} {
  const api = input.apiBaseUrl?.trim();
  const ws = input.wsBaseUrl?.trim();
  const identity = input.identityBaseUrl?.trim();
  const requested = input.apiEnv?.trim();

  if (api && ws) {
    const isStaging = api.includes('api-stg');
    const presetIdentity = isStaging ? STAGING_IDENTITY : ENVIRONMENTS.prod.identity;
    return {
      environment: { api, ws, identity: identity || presetIdentity, isStaging, name: 'custom' },
      error: null,
    };
  }

  const name = requested && isEnvironmentName(requested) ? requested : 'prod';
  const preset: Environment = { ...ENVIRONMENTS[name], isStaging: name !== 'prod', name };
  if (api || ws) {
    const [given, missing] = api ? ['API_BASE_URL', 'WS_BASE_URL'] : ['WS_BASE_URL', 'API_BASE_URL'];
    return {
      environment: preset,
      error: `${given} is set without ${missing}. Both are required together; falling back to API_ENV="${name}".`,
    };
  }
  if (requested && requested !== name) {
    return {
      environment: preset,
      error: `Unknown API_ENV "${requested}". Valid values: prod, stg1, stg2; falling back to "prod".`,
    };
  }
  return { environment: identity ? { ...preset, identity } : preset, error: null };
}

const { environment, error } = resolveEnvironment(
  isLocalService && !buildSettings.apiBaseUrl ? LOCAL_SERVICE : buildSettings,
);
if (error) console.error(`[environment] ${error}`);

export const ENVIRONMENT: Readonly<Environment> = environment;

/** The origin of the REST API. Every path begins with "/v1". */
export const BASE_URL = ENVIRONMENT.api;
export const API_BASE_URL = `${BASE_URL}/v1`;
export const AI_BASE_URL = `${API_BASE_URL}/ai/features`;
export const IDENTITY_BASE_URL = ENVIRONMENT.identity;
/** The page that shows the captcha of the site key in its query. */
export const CAPTCHA_PAGE_URL = `${BASE_URL}/captcha`;
export const WS_BASE_URL = ENVIRONMENT.ws;

/**
 * The address from which a file of the content host is loaded. In a build for the local service, that service replaces
 * the host.
 */
export const locateContent = (url: string): string =>
  isLocalService && url.startsWith(`${APP_CDN}/`) ? `${BASE_URL}/content${url.slice(APP_CDN.length)}` : url;
