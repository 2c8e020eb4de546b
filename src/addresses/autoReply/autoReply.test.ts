import { afterAll, beforeAll, expect, test } from 'vitest';
import { createAlias as alias } from '../testing/aliasRecord';
import type { AutoreplySetting } from '../types';
import { describePeriod, settleEnd, writeShortDay } from './autoReplyPeriod';
import { describeSenders, getAnsweringAliases, getPreview } from './autoReplySummary';
import { autoreplyHtmlToText, autoreplyTextToHtml } from './autoReplyText';

const deviceZone = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'America/New_York';
});
afterAll(() => {
  process.env.TZ = deviceZone;
});

test.each([
  ['Away\n\nuntil "May" & <June>', '<p>Away</p><p></p><p>until "May" &amp; &lt;June&gt;</p>'],
  ['&quot; &amp;lt;', '<p>&amp;quot; &amp;amp;lt;</p>'],
])('%j is kept as %s and comes back', (text, html) => {
  expect(autoreplyTextToHtml(text)).toBe(html);
  expect(autoreplyHtmlToText(html)).toBe(text);
});

const MARCH_5 = '2026-03-05T12:00:00.000Z';
const APRIL_2 = '2026-04-02T03:00:00.000Z';

test.each([
  [{ start: MARCH_5, end: APRIL_2 }, '5 Mar – 1 Apr'],
  [{ start: null, startDate: MARCH_5, end: 'soon' }, 'From 5 Mar'],
  [{ start: APRIL_2, startDate: MARCH_5, end: null }, 'From 5 Mar'],
  [{ start: null, end: APRIL_2 }, 'Until 1 Apr'],
  [{}, 'No dates set'],
])('the period %j reads "%s"', (period, text) => expect(describePeriod(period)).toBe(text));

test('a day with its year', () => expect(writeShortDay(MARCH_5, { withYear: true })).toBe('5 Mar 2026'));

test.each([
  ['', null],
  [APRIL_2, APRIL_2],
  [MARCH_5, '2026-03-06T04:59:59.999Z'],
  ['2026-03-05T06:00:00.000Z', '2026-03-06T04:59:59.999Z'],
])('away from noon until %j means until %s', (end, settled) => {
  expect(settleEnd(MARCH_5, end)).toBe(settled);
});

test('a start that nobody can read leaves the end as it is', () => {
  expect(settleEnd('soon', MARCH_5)).toBe(MARCH_5);
});

test('the addresses that answer, and how they are told', () => {
  const aliases = getAnsweringAliases([
    alias('off', { active: false }),
    alias('work'),
    alias('shop', { addressType: 'hidden-alias' }),
    alias('short', { addressType: 'short-alias' }),
    alias('ann', { main: true }),
  ]);
  expect(aliases.map(({ id }) => id)).toEqual(['ann', 'work', 'short', 'off']);
  const ids = [undefined, ['ann', 'work', 'short', 'off'], ['work'], ['gone'], ['a', 'b']];
  expect(ids.map((selected) => describeSenders(selected, aliases))).toEqual([
    'All aliases',
    'All aliases',
    'work@vorlix.example',
    '1 alias',
    '2 aliases',
  ]);
});

test.each([
  [{ text: 'T', html: '<p>H</p>' }, 'T'],
  [{ text: '', html: '<p>H</p>' }, 'H'],
  [{ text: '', html: '', message: '<p>M</p>' }, 'M'],
  [{ text: '', html: '<p></p>' }, 'Subject'],
])('of %j the row shows "%s"', (reply, preview) => {
  expect(getPreview({ subject: 'Subject', ...reply } as AutoreplySetting)).toBe(preview);
});
