import { deviceInfo } from '@/platform/deviceInfo';

/** How the application identifies itself. The service shows this in its list of sessions. */
export const CLIENT_INFO = Object.freeze({
  app: 'vorlixmail-mobile',
  appVersion: deviceInfo.appVersion,
  device: deviceInfo.model,
  osVersion: deviceInfo.osVersion ? `Android ${deviceInfo.osVersion}` : 'Android',
  platform: 'android',
});

const NAMED_VALUES: [name: string, value: string][] = [
  ['X-Client-Platform', CLIENT_INFO.platform],
  ['X-Client-App', CLIENT_INFO.app],
  ['X-Client-App-Version', CLIENT_INFO.appVersion],
  ['X-Client-Os-Version', CLIENT_INFO.osVersion],
  ['X-Client-Device', CLIENT_INFO.device],
];

export const CLIENT_HEADERS: Readonly<Record<string, string>> = Object.freeze(
  Object.fromEntries(NAMED_VALUES.filter(([, value]) => value)),
);

export function applyClientHeaders(headers: Headers): Headers {
  for (const [name, value] of Object.entries(CLIENT_HEADERS)) headers.set(name, value);
  return headers;
}
