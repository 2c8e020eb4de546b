/*
 * Checks the pure helpers behind the auto-reply: converting its text, writing its period, turning
 * picked days into moments, and summing up its senders. The period helpers work in local time, so
 * the zone is pinned to New York and the expected UTC strings follow from that. The tests of a
 * picked day switch zones themselves and put New York back afterwards.
 */
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { combineDayAndTime } from '@/ui/datePicker/calendarDays';
import { createAlias as alias } from '../testing/aliasRecord';
import type { AutoreplySetting } from '../types';
import { describePeriod, endPickedDay, keepEnd, startPickedDay, writeShortDay } from './autoReplyPeriod';
import { describeSenders, getAnsweringAliases, getPreview } from './autoReplySummary';
import { autoreplyHtmlToText, autoreplyTextToHtml } from './autoReplyText';

const deviceZone = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'America/New_York';
});
afterAll(() => {
  process.env.TZ = deviceZone;
});

// An empty line becomes an empty paragraph, and quotation marks stay as they are. The second row
// has text that looks like entities: its ampersands are escaped once and must be decoded once, or
// the user would get back a quotation mark instead of what was typed.
test.each([
  ['Away\n\nuntil "May" & <June>', '<p>Away</p><p></p><p>until "May" &amp; &lt;June&gt;</p>'],
  ['&quot; &amp;lt;', '<p>&amp;quot; &amp;amp;lt;</p>'],
])('the text %j is stored as %s and read back unchanged', (text, html) => {
  expect(autoreplyTextToHtml(text)).toBe(html);
  expect(autoreplyHtmlToText(html)).toBe(text);
});

const MARCH_5 = '2026-03-05T12:00:00.000Z';
/**
 * In New York this is still 1 April, 23:00, so a day taken from the UTC date would show up as a
 * wrong "2 Apr".
 */
const APRIL_2 = '2026-04-02T03:00:00.000Z';

// The second and third rows show that `startDate` wins over `start`, and that an end which is no
// date is left out instead of being written as an invalid one.
test.each([
  [{ start: MARCH_5, end: APRIL_2 }, '5 Mar – 1 Apr'],
  [{ start: null, startDate: MARCH_5, end: 'soon' }, 'From 5 Mar'],
  [{ start: APRIL_2, startDate: MARCH_5, end: null }, 'From 5 Mar'],
  [{ start: null, end: APRIL_2 }, 'Until 1 Apr'],
  [{}, 'No dates set'],
])('the period %j reads "%s"', (period, text) => expect(describePeriod(period)).toBe(text));

test('a day can be written with its year', () =>
  expect(writeShortDay(MARCH_5, { withYear: true })).toBe('5 Mar 2026'));

describe('a picked day', () => {
  // The rows below change the zone, while the tests after them expect New York again.
  afterEach(() => {
    process.env.TZ = 'America/New_York';
  });

  /** Each day is picked at 21:00, two days before it. */
  test.each([
    [
      'the first zone to have it',
      'Pacific/Kiritimati',
      '2027-03-08',
      '03-07T10:00:00.000Z',
      '03-08T09:59:59.999Z',
    ],
    [
      'the last zone to have it',
      'Pacific/Pago_Pago',
      '2027-03-08',
      '03-08T11:00:00.000Z',
      '03-09T10:59:59.999Z',
    ],
    ['a day of 23 hours', 'Europe/Berlin', '2027-03-28', '03-27T23:00:00.000Z', '03-28T21:59:59.999Z'],
    ['a day of 25 hours', 'Europe/Berlin', '2027-10-31', '10-30T22:00:00.000Z', '10-31T22:59:59.999Z'],
    [
      'a day without a midnight',
      'America/Santiago',
      '2027-09-05',
      '09-05T04:00:00.000Z',
      '09-06T02:59:59.999Z',
    ],
    [
      'a day whose last hour comes twice',
      'Asia/Beirut',
      '2027-10-30',
      '10-29T21:00:00.000Z',
      '10-30T21:59:59.999Z',
    ],
  ])('lasts from its first to its last moment: %s', (_, zone, day, begin, end) => {
    process.env.TZ = zone;
    // Without a zone in the string, this is 21:00 in the row's own zone, so `TZ` has to be set
    // first.
    const now = new Date(`${day}T21:00`);
    // Two days earlier, the picked midnight is still to come, so `startPickedDay` gives that
    // midnight and not `now`.
    now.setDate(now.getDate() - 2);
    const picked = combineDayAndTime(day, now.toISOString(), now)!.toISOString();
    expect(startPickedDay(picked, now)).toBe(`2027-${begin}`);
    expect(endPickedDay(picked)).toBe(`2027-${end}`);
  });

  // The day is picked as its midnight in New York, 05:00 UTC, and it is already 18:30 there.
  // Midnight has passed, so the start is the current moment.
  test('begins now if it is today', () => {
    const now = new Date('2027-03-08T23:30:00.000Z');
    expect(startPickedDay('2027-03-08T05:00:00.000Z', now)).toBe(now.toISOString());
  });
});

test.each([
  ['stays empty', '', ''],
  ['is removed if it has passed', '2026-03-01T12:00:00.000Z', ''],
  ['stays if it is later', APRIL_2, APRIL_2],
  ['moves to the day of the start if it is earlier', '2026-03-05T11:00:00.000Z', '2026-03-06T04:59:59.999Z'],
])('after a new start was picked, the end date %s', (_, end, kept) => {
  // The clock stands a day before the start. An end at 11:00 on 5 March is thus not over yet, but
  // lies an hour before the start at 12:00, and moves to the last millisecond of 5 March in New
  // York.
  expect(keepEnd(MARCH_5, end, Date.parse('2026-03-04T12:00:00.000Z'))).toBe(kept);
});

test('the addresses that send the reply, and the text that names them', () => {
  const aliases = getAnsweringAliases([
    alias('off', { active: false }),
    alias('work'),
    alias('shop', { addressType: 'hidden-alias' }),
    alias('short', { addressType: 'short-alias' }),
    alias('ann', { main: true }),
  ]);
  // The hidden address is gone. The main one ranks first and the inactive one last; "work" and
  // "short" rank equally and keep the order they came in.
  expect(aliases.map(({ id }) => id)).toEqual(['ann', 'work', 'short', 'off']);
  // No selection and a full one read the same. A single id that isn't among the aliases falls back
  // to a count, and several ids are counted without being looked up.
  const ids = [undefined, ['ann', 'work', 'short', 'off'], ['work'], ['gone'], ['a', 'b']];
  expect(ids.map((selected) => describeSenders(selected, aliases))).toEqual([
    'All aliases',
    'All aliases',
    'work@vorlix.example',
    '1 alias',
    '2 aliases',
  ]);
});

// The sources are tried in the order text, HTML, message, subject. An empty paragraph reads as
// empty text, so it doesn't hide the subject.
test.each([
  [{ text: 'T', html: '<p>H</p>' }, 'T'],
  [{ text: '', html: '<p>H</p>' }, 'H'],
  [{ text: '', html: '', message: '<p>M</p>' }, 'M'],
  [{ text: '', html: '<p></p>' }, 'Subject'],
])('for %j the row shows "%s"', (reply, preview) => {
  expect(getPreview({ subject: 'Subject', ...reply } as AutoreplySetting)).toBe(preview);
});
