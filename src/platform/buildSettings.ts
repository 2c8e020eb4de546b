import { buildManifest } from './buildManifest';

/** The addresses of the services. An empty value takes the preset's. */
export interface BuildSettings {
  apiBaseUrl: string;
  /** The name of a preset: "prod", "stg1" or "stg2". */
  apiEnv: string;
  identityBaseUrl: string;
  wsBaseUrl: string;
}

export const isLocalService: boolean = process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1';

export const buildSettings: BuildSettings = readBuildSettings();

function readBuildSettings(): BuildSettings {
  const read = (name: string) => String(buildManifest.extra?.[name] ?? '');
  const apiBaseUrl = read('API_BASE_URL');
  // The local service also serves the page, so one build works on any port.
  if (isLocalService && !apiBaseUrl && typeof location !== 'undefined') {
    const { origin } = location;
    return {
      apiBaseUrl: origin,
      apiEnv: '',
      identityBaseUrl: `${origin}/identity`,
      wsBaseUrl: origin.replace(/^http/, 'ws'),
    };
  }
  return {
    apiBaseUrl,
    apiEnv: read('API_ENV'),
    identityBaseUrl: read('IDENTITY_BASE_URL'),
    wsBaseUrl: read('WS_BASE_URL'),
  };
}
