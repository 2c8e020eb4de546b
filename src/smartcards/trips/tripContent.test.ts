/*
 * Checks the texts, links and keys made from flight, stay and event cards. The cards pass through
 * `describeTrip` with a fixed day of writing, so dates without a year give the same result on
 * every run. The expected texts are in English, and `englishDevice` is imported for its side
 * effects alone.
 */
import { expect, test } from 'vitest';
import type { TripCard } from '../types';
import '../testing/englishDevice';
import { describeTrip, tripCardKey } from './tripContent';

const WRITTEN_AT = Date.parse('2025-02-01');
const describe = (card: TripCard) => describeTrip(card, WRITTEN_AT);

test('a flight from structured data', () => {
  const flight = describe({
    kind: 'flight',
    from: 'OSL',
    to: 'BER',
    fromCity: 'Oslo',
    toCity: 'Berlin',
    airline: 'Sky Nord',
    flightNumber: 'SN482',
    departureTime: '2025-03-14T09:40+01:00',
    arrivalTime: '2025-03-14T11:20+01:00',
    durationMinutes: 100,
    checkinUrl: 'https://a.example',
    manageUrl: 'https://b.example',
    manageLabel: 'My trip',
  });
  // The 100 minutes become "1h 40m". The window isn't approximate, because both times carry an
  // offset.
  expect(flight).toMatchObject({
    title: 'Oslo to Berlin',
    expandedSubtitle: 'Fri, Mar 14',
    collapsedSubtitle: 'Fri, Mar 14 • 9:40 AM – 11:20 AM',
    route: { from: { big: 'OSL', small: '9:40 AM' }, duration: '1h 40m', window: { approximate: false } },
    details: [{ label: 'Sky Nord', value: 'SN482' }],
    buttons: [
      { label: 'Check-in', url: 'https://a.example' },
      { label: 'My trip', url: 'https://b.example' },
    ],
  });
});

test('a flight from the text', () => {
  // These times are no ISO times, so they and `dateText` appear just as written.
  const clocks = { departureTime: '9:05 PM', dateText: '14 March' };
  expect(
    describe({ kind: 'flight', from: 'OSL', to: 'BER', arrivalTime: '11:20 PM', ...clocks }),
  ).toMatchObject({
    title: 'OSL to BER',
    expandedSubtitle: '14 March',
    collapsedSubtitle: '14 March • 9:05 PM – 11:20 PM',
    details: [],
  });
  // An empty `to` counts as missing: title and route need both ends. With no date either, the time
  // moves up into the expanded subtitle.
  expect(describe({ kind: 'flight', from: 'OSL', to: '', departureTime: '21:05' })).toMatchObject({
    title: 'Your flight',
    expandedSubtitle: '21:05',
    route: undefined,
  });
});

const getStay = (checkin: string, checkout: string, more: object = {}) =>
  describe({ kind: 'stay', checkin, checkout, ...more });

// "2 January" is read from the arrival on Dec 30, 2025, which puts it in 2026 and gives 3 nights.
// A stay that ends on its first day has no nights to show. In the last row one day is unreadable,
// so both texts stay as written, although "14 March" alone could be read.
test.each([
  ['14 March', '15 March', '1 night', 'Mar 14 – Mar 15', 'Friday'],
  ['2025-03-14', '2025-03-16T11:00', '2 nights', 'Mar 14 – Mar 16', 'Friday'],
  ['30 December', '2 January', '3 nights', 'Dec 30 – Jan 2', 'Tuesday'],
  ['14 March', '14 March', undefined, 'Mar 14 – Mar 14', 'Friday'],
  // American dates put the month first. Read the other way, the next but one would be a stay from May to August.
  ['03/12/2027', '03/14/2027', '2 nights', 'Mar 12 – Mar 14', 'Friday'],
  ['03/05/2027', '03/08/2027', '3 nights', 'Mar 5 – Mar 8', 'Friday'],
  ['05/03/2027', '08/03/2027', '3 nights', 'Mar 5 – Mar 8', 'Friday'],
  ['3月14日', '3月16日', '2 nights', 'Mar 14 – Mar 16', 'Friday'],
  ['any day', '14 March', undefined, 'any day – 14 March', undefined],
])('a stay from %s to %s lasts %s', (checkin, checkout, nights, dates, weekday) => {
  const stay = getStay(checkin, checkout);
  expect(stay.expandedSubtitle).toBe(dates);
  expect(stay.collapsedSubtitle).toBe(nights ? `${dates} • ${nights}` : dates);
  // A readable day has its weekday in `small`; an unreadable one leaves just its text in `big`.
  expect(stay.route).toMatchObject({ nights, from: weekday ? { small: weekday } : { big: checkin } });
  expect(stay.details.map(({ value }) => value)).toEqual(nights ? [nights] : []);
});

test('a stay with an address shows it in place of the dates', () =>
  expect(getStay('14 March', '15 March', { address: 'Harbour Street 1', guests: 2 })).toMatchObject({
    expandedSubtitle: 'Harbour Street 1',
    collapsedSubtitle: 'Harbour Street 1',
    details: [{ label: 'Length' }, { label: 'Guests', value: '2' }],
  }));

test('an event', () => {
  // Unlike `toMatchObject`, `toEqual` also fails on extra fields that have a value, so this pins
  // down that an event has no route.
  expect(describe({ kind: 'event', startDate: '2025-03-14T19:30+01:00', location: 'City Hall' })).toEqual({
    title: 'Your event',
    expandedSubtitle: 'Fri, Mar 14, 7:30 PM',
    collapsedSubtitle: 'Fri, Mar 14, 7:30 PM • City Hall',
    details: [{ label: 'Location', value: 'City Hall' }],
    buttons: [],
  });
});

test('a trip has the same key in every message about it', () => {
  // The key has five places: kind, reservation number, flight, stay and event. Places of other
  // kinds stay empty, and the airline isn't part of it.
  expect(tripCardKey({ kind: 'flight', flightNumber: 'SN1', departureTime: '9:00', airline: 'A' })).toBe(
    'flight||SN19:00||',
  );
  expect(tripCardKey({ kind: 'stay', name: 'Plaza', checkin: '1 May', reservationNumber: 'X' })).toBe(
    'stay|X||Plaza1 May|',
  );
  expect(tripCardKey({ kind: 'event', name: 'Cello' })).toBe('event||||Cello');
});
