/*
 * Checks the plain lookups behind the icons, without drawing a component: file name to attachment
 * kind, icon name to symbol and menu fields, and expiry date to urgency.
 */
import { describe, expect, test } from 'vitest';
import { getAttachmentFileExtension, getAttachmentIconType } from './attachmentKind';
import { getMessageExpirationUrgency } from './messageExpiration';
import { findIconName, getIconSymbol, iconMenuFields } from './registry';

describe('the kind of an attachment', () => {
  // "Invoice #12.pdf" is first cut at the number sign, which leaves no known extension; as it has
  // no slash, the text after its last dot is then tried and gives pdf. "constructor" and
  // "__proto__" guard against a lookup in a plain object, where inherited members would be found.
  test.each([
    ['holiday.JPG', 'image'],
    ['data.json', 'code'],
    ['table.csv', 'excel'],
    ['https://host.example/a.v2/report.pdf?then=all.zip#top.exe', 'pdf'],
    ['https://host.example/report?then=all.zip', 'undefined'],
    ['C:\\mail.zip\\notes.txt', 'txt'],
    ['backup.tar.gz', 'undefined'],
    ['Invoice #12.pdf', 'pdf'],
    ['What now?.docx', 'word'],
    ['zip', 'archive'],
    ['Makefile', 'undefined'],
    ['draft.', 'undefined'],
    [' Excel ', 'excel'],
    ['constructor', 'undefined'],
    ['a.__proto__', 'undefined'],
    ['', 'undefined'],
    [undefined, 'undefined'],
  ])('%s is %s', (name, kind) => {
    expect(getAttachmentIconType(name)).toBe(kind);
  });

  test('the extension of a name with several dots is the last', () => {
    expect(getAttachmentFileExtension('Backup.tar.GZ')).toBe('gz');
  });
});

test('symbols and menu fields', () => {
  expect(getIconSymbol('back')).toBeUndefined();
  expect(getIconSymbol('star', true)).toBe('star.fill');
  // There is no filled symbol for this icon, so the plain one is returned although the filled one
  // is asked for.
  expect(getIconSymbol('folder-inbox', true)).toBe('tray');
  expect(iconMenuFields('back')).toEqual({ androidIconKey: 'back' });
  expect(iconMenuFields('starred')).toEqual({
    sfSymbol: 'star.fill',
    androidIconKey: 'starred',
    tintColor: '#FFCC00',
  });
  // Every plain object has a `toString`, but it must not pass for an icon.
  expect([findIconName('trash'), findIconName('toString')]).toEqual(['trash', undefined]);
});

const HOUR = 3_600_000;
// The borders belong to the longer level: exactly one hour left is `hour`, one millisecond less is
// `minute`. A message that expired an hour ago stays at `minute`.
test.each([
  [HOUR, 'hour'],
  [HOUR - 1, 'minute'],
  [-HOUR, 'minute'],
  [24 * HOUR, 'day'],
  [24 * HOUR - 1, 'hour'],
])('a message that expires in %i ms is a matter of a %s', (left, urgency) => {
  // The present time is fixed and passed in, because a running clock would miss borders that are
  // one millisecond wide.
  const now = Date.parse('2025-06-18T12:00:00Z');
  expect(getMessageExpirationUrgency(new Date(now + left).toISOString(), now)).toBe(urgency);
});

test('an unreadable expiry is no expiry', () => {
  // "soon" becomes an invalid date whose time is NaN, and a missing expiry is turned into NaN
  // directly; both end in the same check.
  expect([getMessageExpirationUrgency('soon'), getMessageExpirationUrgency(undefined)]).toEqual([
    undefined,
    undefined,
  ]);
});
