/*
 * Turns a session record into a device name, a device type and short texts. describeSession picks
 * one of two sources: what an application reported about itself, or else the user agent as read by
 * parseUserAgent. Both paths return the same shape, whose application and system
 * getSessionSubtitle joins to one line. The location is read straight from the record.
 */
import { CLIENT_INFO } from '@/api/pipeline/clientHeaders';
import type { SessionRecord } from './types';
import { type ClientDescription, parseUserAgent } from './userAgent';

export interface SessionDescription {
  /** Name and version; may be empty. */
  application: string;
  deviceName: string;
  deviceType: 'mobile' | 'tablet' | 'desktop';
  /** Only applications report it, browsers don't. */
  os?: string;
}

type MobileInfo = NonNullable<SessionRecord['mobileInfo']>;

const APP_NAMES = new Map([['vorlixmail-mobile', 'VorlixMail']]);
const PLATFORM_NAMES = new Map([
  ['android', 'Android'],
  ['ios', 'iOS'],
]);
const UNKNOWN_DEVICE = 'Unknown device';

/**
 * Drops undefined and empty parts first, so no separator is left over.
 */
const join = (separator: string, ...parts: (string | undefined)[]): string =>
  parts.filter(Boolean).join(separator);

export function describeSession(session: SessionRecord | undefined): SessionDescription {
  const info = session?.mobileInfo ?? (session?.isCurrent === true ? CLIENT_INFO : null);
  // The service's value has the type unknown; anything but a string counts as no label.
  const label = typeof session?.parsedDevice === 'string' ? session.parsedDevice : '';
  // Without a device and a platform the details can't name anything, so { app: 'x' } falls through
  // to the user agent.
  if (info && (info.device || info.platform)) return describeApplication(info, label);
  const client = describeClient(parseUserAgent(session?.userAgent ?? ''));
  return client.deviceName ? client : { ...client, deviceName: label || UNKNOWN_DEVICE };
}

function describeApplication(info: MobileInfo, label: string): SessionDescription {
  const platform = info.platform?.toLowerCase() ?? '';
  const system = PLATFORM_NAMES.get(platform);
  // An application without an entry in the map keeps the name it sent, such as 'other'.
  const app = info.app && (APP_NAMES.get(info.app) ?? info.app);
  const model = info.device?.toLowerCase() ?? '';
  // Compared in lower case: 'Galaxy Tab S9' contains 'tab' and becomes a tablet even if no
  // platform is given.
  const isTablet = model.includes('ipad') || model.includes('tab');
  return {
    application: join(' ', app, info.appVersion),
    deviceName: info.device || system || label || UNKNOWN_DEVICE,
    deviceType: isTablet ? 'tablet' : platform ? 'mobile' : 'desktop',
    os: info.osVersion ? nameSystem(info.osVersion, system) : undefined,
  };
}

/** Some applications already send the system's name with its version. */
function nameSystem(version: string, system: string | undefined): string {
  // 'ANDROID 15' already begins with the system's name and stays as it is, while '15' becomes
  // 'Android 15'. For an unknown platform the version stands alone.
  if (!system || version.toLowerCase().startsWith(system.toLowerCase())) return version;
  return `${system} ${version}`;
}

/** The device's name is empty if the client sends none. */
function describeClient(client: ClientDescription): SessionDescription {
  const deviceType = findDeviceType(client);
  // Phones and tablets are named by vendor and model, as in 'Samsung SM-S921B'. Desktops, and
  // devices without a known vendor, get the name of their system.
  const device =
    deviceType !== 'desktop' && client.vendor ? join(' ', client.vendor, client.model) : (client.os ?? '');
  return {
    application: client.browser ? join(' ', client.browser, client.browserMajor).trim() : '',
    deviceName: device.trim(),
    deviceType,
  };
}

function findDeviceType({
  deviceType,
  os = '',
  model = '',
}: ClientDescription): SessionDescription['deviceType'] {
  // The parser's own answer comes first; the patterns below decide only when it is neither of
  // these two.
  if (deviceType === 'mobile' || deviceType === 'tablet') return deviceType;
  if (/android|ios/i.test(os) || /iphone/i.test(model)) return 'mobile';
  return /ipad|tablet/i.test(model) ? 'tablet' : 'desktop';
}

export const getSessionSubtitle = ({ application, os }: SessionDescription): string =>
  join(' · ', application, os);

export function getSessionLocationText(session: SessionRecord | undefined): string {
  const { city, capital, country } = session?.location ?? {};
  // `||` and not `??`, because an empty city must give way to the capital too.
  return join(', ', city || capital, country);
}
