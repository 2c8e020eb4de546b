/*
 * Checks how a session record becomes the device name, device type and texts that describe it.
 * Each table row sends one record through describeSession and the result on through
 * getSessionSubtitle, so a row covers both steps. Separate tests cover the record of this device
 * and the text of a location.
 */
import { expect, test } from 'vitest';
import { CLIENT_INFO } from '@/api/pipeline/clientHeaders';
import { describeSession, getSessionLocationText, getSessionSubtitle } from './describeSession';
import type { SessionRecord } from './types';

/**
 * Gives every field an empty default, so a row names just the fields its case depends on. The
 * spread comes last and wins over the defaults.
 */
const session = (more: Partial<SessionRecord>): SessionRecord => ({
  id: 's',
  isCurrent: false,
  lastActivity: '',
  location: null,
  userAgent: '',
  parsedDevice: null,
  mobileInfo: null,
  ...more,
});
const pixel = { app: 'vorlixmail-mobile', appVersion: '2.1.0', device: 'Pixel 9', platform: 'android' };
const FIREFOX = 'Mozilla/5.0 (X11; Linux x86_64; rv:128.0) Gecko/20100101 Firefox/128.0';
const GALAXY =
  'Mozilla/5.0 (Linux; Android 14; SM-S921B) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Mobile Safari/537.36';

test.each<[string, Partial<SessionRecord> | undefined, string, string, string]>([
  [
    'an application',
    { mobileInfo: { ...pixel, osVersion: '15' } },
    'Pixel 9',
    'mobile',
    'VorlixMail 2.1.0 · Android 15',
  ],
  [
    'a system that names itself',
    { mobileInfo: { ...pixel, osVersion: 'ANDROID 15' } },
    'Pixel 9',
    'mobile',
    'VorlixMail 2.1.0 · ANDROID 15',
  ],
  ['an iPhone', { mobileInfo: { platform: 'iOS', osVersion: '17.4' } }, 'iOS', 'mobile', 'iOS 17.4'],
  [
    'a tablet of another maker’s application',
    { mobileInfo: { app: 'other', device: 'Galaxy Tab S9' } },
    'Galaxy Tab S9',
    'tablet',
    'other',
  ],
  ['an unknown platform', { mobileInfo: { platform: 'harmony' }, parsedDevice: 'P60' }, 'P60', 'mobile', ''],
  [
    'an application that tells nothing',
    { mobileInfo: { app: 'x' }, userAgent: FIREFOX },
    'Linux',
    'desktop',
    'Firefox 128',
  ],
  ['a phone’s browser', { userAgent: GALAXY }, 'Samsung SM-S921B', 'mobile', 'Chrome 126'],
  ['an unknown client', { userAgent: 'x', parsedDevice: 'Old laptop' }, 'Old laptop', 'desktop', ''],
  ['nothing', undefined, 'Unknown device', 'desktop', ''],
])('%s', (_case, fields, deviceName, deviceType, subtitle) => {
  // `fields &&` passes undefined on as it is, so the last row tests a missing session and not a
  // record with empty fields.
  const description = describeSession(fields && session(fields));
  expect([description.deviceName, description.deviceType, getSessionSubtitle(description)]).toEqual([
    deviceName,
    deviceType,
    subtitle,
  ]);
});

test('this device is described without details from the service', () => {
  // The user agent names Linux, yet the expected texts are those of CLIENT_INFO: they win for the
  // current session when the record has no mobileInfo.
  const own = describeSession(session({ isCurrent: true, userAgent: FIREFOX }));
  expect(own).toMatchObject({ deviceName: CLIENT_INFO.device, os: CLIENT_INFO.osVersion });
});

// An empty city gives way to the capital, a filled one hides it, and a missing country leaves no
// comma behind.
test.each([
  [{ city: '', capital: 'Bern', country: 'Switzerland' }, 'Bern, Switzerland'],
  [{ city: 'Basel', capital: 'Bern' }, 'Basel'],
  [null, ''],
])('%j is written %j', (location, text) => expect(getSessionLocationText(session({ location }))).toBe(text));
