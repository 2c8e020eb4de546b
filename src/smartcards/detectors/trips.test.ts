/*
 * Checks the way from the plain text of a message to a flight or stay card, first its parts and
 * then the whole. Days and booking references are tested alone, because both detectors depend on
 * such values; the tables after them feed short messages to the detectors and compare the fields
 * of the card. Many rows hold a misleading time, day or code beside the right one, and where a
 * text can be read in two ways the expected field is undefined rather than a guess. The last test
 * limits the work that long repetitive texts may cause.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { listDays } from '../roles/writtenMoments';
import { parseLooseDate } from '../trips/tripDates';
import { detectFlightFromText } from './detectFlight';
import { detectStayFromText } from './detectStay';
import { findBookingReference } from './tripText';

// Only the first day found is compared, and in the spelling of the message. A weekday in front
// belongs to it, one in brackets behind does not. "114.03.2025" must give nothing, although
// "14.03.2025" stands inside it.
test.each([
  ['Departure on 14 March 2025, returning 2025-03-20', '14 March 2025'],
  ['Fri, 14 Mar 2025', 'Fri, 14 Mar 2025'],
  ['Friday March 14, 2025', 'Friday March 14, 2025'],
  ['on Sept. 5', 'Sept. 5'],
  ['We fly on 14 March.', '14 March'],
  ['14.03.2025', '14.03.2025'],
  ['3/14/25', '3/14/25'],
  ['114.03.2025', undefined],
  ['2025年3月14日', '2025年3月14日'],
  ['3月14日', '3月14日'],
  ['am 2027년 3월 12일 (금)', '2027년 3월 12일'],
  ['on 2027/03/12(金)', '2027/03/12'],
  ['op 12-03-2027', '12-03-2027'],
  ['Friday 12th March 2027', 'Friday 12th March 2027'],
  ['March 12th, 2027', 'March 12th, 2027'],
  ['12MAR27 0720', '12MAR27'],
  ['12 MARCH 10:45', '12 MARCH'],
  ['14 марта 2025', '14 марта 2025'],
  ['5 СІЧНЯ', '5 СІЧНЯ'],
  ['no day in March', undefined],
])('the date in "%s" is %s', (text, date) => expect(listDays(text)[0]?.text).toBe(date));

/**
 * Shared by the test of the months and the test of the stay columns, so a locale added here has to
 * pass both.
 */
const LOCALES = 'en-GB en-US de fr es pt-BR it nl tr pl id vi ru uk zh-CN zh-TW ja ko ar-EG he'.split(' ');

test.each(LOCALES)('finds and reads every month of %s', (locale) => {
  // Midnight in UTC would be written as the 22nd on a machine west of Greenwich if the time zone
  // were left to the system.
  const options = { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' } as const;
  // The extension asks for the digits 0 to 9; `ar-EG` would otherwise be written with Arabic-Indic
  // ones.
  const format = new Intl.DateTimeFormat(`${locale}-u-nu-latn`, options);
  // The 23rd is greater than 12, so the day cannot pass for a month when a locale puts it first or
  // last.
  const days = Array.from({ length: 12 }, (_, month) => Date.UTC(2027, month, 23));
  // The colon in front and the time behind imitate a labelled line. The result has to be midnight
  // UTC all the same, so 15:00 must not shift it. Comparing the whole year at once shows in one
  // failure which months of a locale are not read.
  expect(days.map((day) => parseLooseDate(listDays(`: ${format.format(day)} (15:00)`)[0]?.text))).toEqual(
    days,
  );
});

// Besides the labels, the rows fix the shape of a reference: "ABC1" with 4 characters is too
// short, "ABCDEFGHIJK" with 11 too long, and "Ab12Cd" is passed over for the later "ZZ9911". A
// label at the end of a line must not hide the one below it. Behind a mere noun, "X7K2QP" counts
// but "CONFIRMED" does not.
test.each([
  ['Booking reference: X7K2QP', 'X7K2QP'],
  ['Confirmation number is 12345678', '12345678'],
  ['PNR ABC123', 'ABC123'],
  ['Confirmation: 48213-077', '48213-077'],
  ['Booking reference: Ab12Cd, later Reservation code: ZZ9911', 'ZZ9911'],
  ['Booking confirmation\nBooking reference: X7K2QP', 'X7K2QP'],
  ['CONFIRMATION NUMBER: 12-34', undefined],
  ['Booking code: ABC1', undefined],
  ['Booking code: ABCDEFGHIJK', undefined],
  ['Buchungscode X7K2QP', 'X7K2QP'],
  ['Référence de réservation : X7K2QP', 'X7K2QP'],
  ['Localizador X7K2QP', 'X7K2QP'],
  ['Codice prenotazione: X7K2QP', 'X7K2QP'],
  ['REZERVASYON KODU: X7K2QP', 'X7K2QP'],
  ['Kod rezerwacji: X7K2QP', 'X7K2QP'],
  ['Kode booking X7K2QP', 'X7K2QP'],
  ['Mã đặt chỗ: X7K2QP', 'X7K2QP'],
  ['Код брони: X7K2QP', 'X7K2QP'],
  ['预订号：X7K2QP', 'X7K2QP'],
  ['予約番号 X7K2QP', 'X7K2QP'],
  ['예약 번호: X7K2QP', 'X7K2QP'],
  ['Ihre Buchung X7K2QP', 'X7K2QP'],
  ['YOUR BOOKING CONFIRMED', undefined],
])('the reference in "%s" is %s', (text, reference) => expect(findBookingReference(text)).toBe(reference));

/**
 * The subject comes second because most rows have none. No date is passed, so these flights are
 * read without knowing when the message was written.
 */
const flightIn = (text: string, subject?: string) => detectFlightFromText({ subject, text });

test('reads a flight', () => {
  // The 08:00 in front of the route is when the booking was confirmed, and must not become the
  // departure. Town names occur in the subject only, codes in the text only, so the card has to
  // join the two.
  const text = `Turkish Airlines
    Fri, 14 Mar 2025 at 08:00 we confirmed flight SU 1234 from LED → SVO, departing 10:45, arriving 12:10 p.m.
    Duration 1 h 25 min. Booking reference: X7K2QP`;
  // Compares the whole card, so a surplus field with a value fails too. Times and the date keep
  // their spelling, while "SU 1234" loses its space and "1 h 25 min" becomes 60 + 25 = 85.
  expect(flightIn(text, 'Your trip: Moscow → Saint Petersburg')).toEqual({
    kind: 'flight',
    airline: 'Turkish Airlines',
    flightNumber: 'SU1234',
    from: 'LED',
    to: 'SVO',
    fromCity: 'Moscow',
    toCity: 'Saint Petersburg',
    departureTime: '10:45',
    arrivalTime: '12:10 p.m.',
    durationMinutes: 85,
    dateText: 'Fri, 14 Mar 2025',
    reservationNumber: 'X7K2QP',
  });
});

// Each row is a title, a text and the fields expected, or undefined where no card may appear. A
// flight word with a labelled number is not enough; a booking code or a route with a time has to
// join it. USD and EUR look like a route but are in EXCLUDED_CODES. In the table with 06:00, 07:20
// and 09:05 around two towns, each time could belong to the town above or below, so both fields
// stay undefined; once 06:00 is marked as the time of booking, the other two can be placed.
test.each([
  ['no word of a flight', 'LED → SVO, SU 1234, 10:45', undefined],
  ['one sign alone', 'Flight SU 1234', undefined],
  ['two signs', 'Flight SU 1234, booking code X7K2QP', { flightNumber: 'SU1234', from: undefined }],
  ['a number without label and route', 'Flight. SU 1234, booking code X7K2QP', undefined],
  ['Flug', 'Flug Nr. LH 400, Buchungscode X7K2QP', { flightNumber: 'LH400' }],
  ['Рейс', 'Рейс № SU 1234, код брони X7K2QP', { flightNumber: 'SU1234' }],
  ['航班', '航班：CA 1234 预订号：X7K2QP', { flightNumber: 'CA1234' }],
  ['טיסה', 'טיסה TLV - CDG 10:45', { from: 'TLV', to: 'CDG' }],
  [
    'currencies',
    'Flight USD - EUR, LED - SVO, Moscow (SVO), St Petersburg (LED) 10:45',
    { from: 'SVO', to: 'LED' },
  ],
  ['repeated codes', 'Flight (SVO), (SVO), (USD), (LED) 10:45', { from: 'SVO', to: 'LED' }],
  ['a labelled number wins', 'SU 100, LED-SVO, Flight number: SU 1234', { flightNumber: 'SU1234' }],
  ['the first near the route', 'flight SU 1, LED-SVO SU 100 SU 200', { flightNumber: 'SU1' }],
  ['too far from the route', `flight: LED-SVO${' '.repeat(160)}SU 100 10:45`, { flightNumber: undefined }],
  [
    'times behind the route',
    'flight 08:00 LED-SVO 9:05 PM 24:00 123:45',
    { departureTime: '9:05 PM', arrivalTime: undefined },
  ],
  [
    'boarding is no landing',
    'flight LED-SVO. Boarding 08:45, departure 09:15',
    { departureTime: '09:15', arrivalTime: undefined },
  ],
  [
    'times in front of their places',
    'Flight SU 12\n07:20 AM Oslo (OSL)\n09:05 AM Bergen (BGO)\n',
    { departureTime: '07:20 AM', arrivalTime: '09:05 AM' },
  ],
  [
    'a table with times in front',
    'Flight SU 12\n07:20\nOslo\nOSL\n2 h\n09:05\nBergen\nBGO\nBack\nSunday\n18:10\nBergen\nBGO',
    { from: 'OSL', to: 'BGO', departureTime: '07:20', arrivalTime: '09:05' },
  ],
  [
    'a table with times behind',
    'Flight SU 12\nOSL\n07:20\nBGO\n09:05\n',
    { from: 'OSL', to: 'BGO', departureTime: '07:20', arrivalTime: '09:05' },
  ],
  [
    'a table that can be read both ways',
    'Flight SU 12\n06:00\nOslo (OSL)\n07:20\nBergen (BGO)\n09:05\n',
    { from: 'OSL', departureTime: undefined, arrivalTime: undefined },
  ],
  [
    'the time of the booking in front of it',
    'Flight SU 12, booked 06:00\nOslo (OSL)\n07:20\nBergen (BGO)\n09:05\n',
    { from: 'OSL', departureTime: '07:20', arrivalTime: '09:05' },
  ],
  [
    'towns beside their codes',
    'flight: London LHR to New York JFK, 08:25',
    { from: 'LHR', to: 'JFK', departureTime: '08:25' },
  ],
  [
    'a flight that leaves later',
    'flight LED-SVO departs at 11:40 instead of 09:55',
    { departureTime: '11:40', arrivalTime: undefined },
  ],
  [
    'old times beside new ones',
    'flight LED-SVO\nOriginal departure: 09:55\nNew departure: 11:40, arrival 13:05',
    { departureTime: '11:40', arrivalTime: '13:05' },
  ],
  [
    'an old time in front of its word',
    'flight LED-SVO 09:55 yerine 11:40',
    { departureTime: '11:40', arrivalTime: undefined },
  ],
  [
    'an old time in brackets',
    'flight LED-SVO now departs 11:40 (was 09:55)',
    { departureTime: '11:40', arrivalTime: undefined },
  ],
  [
    'the time between two flights',
    'flight LED-SVO 09:55 - 11:20, then 1h 40m in Moscow',
    { arrivalTime: '11:20', durationMinutes: undefined },
  ],
  ['a new time in Chinese', '航班 LED-SVO 起飞时间由09:55调整为11:40', { departureTime: '11:40' }],
  [
    'a planned and an expected time',
    'flight LED-SVO\nPlanned departure: 09:55\nExpected departure: 11:40',
    { departureTime: '11:40' },
  ],
  [
    'two departures that nothing tells apart',
    'flight SU 12, LED-SVO\nDeparture: 09:55\nDeparture: 11:40',
    { departureTime: undefined },
  ],
  [
    'a time in front of the departure',
    'flight LED-SVO\nDoors close 09:55\nDeparture 10:15',
    { departureTime: '10:15' },
  ],
  [
    'a train behind the flight',
    'flight LED-SVO, arrival 12:10\n13:05 Train to Tver',
    { departureTime: undefined, arrivalTime: '12:10' },
  ],
  [
    'a flight that another one replaces',
    'Because of a strike, flight SU 12 stays on the ground. Take flight SU 34, LED-SVO, 10:45',
    { flightNumber: 'SU34' },
  ],
  [
    'the last day of a hotel',
    'flight LED-SVO, 1 May 2025 at 10:45\nHotel: arrival 1 May 2025, departure 4 May 2025',
    { dateText: '1 May 2025' },
  ],
  ['friends who still plan', 'A flight LED-SVO at 10:45, shall I book?', undefined],
  [
    'old times in a line of their own',
    'flight NW 812\nOld: Munich 07:20 – Oslo 09:35\nNew: Munich 08:05 – Oslo 10:20',
    { departureTime: '08:05', arrivalTime: '10:20' },
  ],
  [
    'a flight that is confirmed as planned',
    'Der Flug OSL-BGO findet wie geplant statt. Abflug 07:20, Ankunft 08:15',
    { departureTime: '07:20', arrivalTime: '08:15' },
  ],
  [
    'a car at the airport',
    'Pick-up: Lisbon Airport (LIS), 10:00. Drop-off: Porto (OPO), 18:00. Your flight number: TP 571',
    undefined,
  ],
  ['a town behind the time', 'flight LED-AMS 10:45 Amsterdam', { departureTime: '10:45' }],
  [
    'a duration of more than 59 minutes behind the hours',
    'flight LED-SVO 10:45, 1h 75m',
    { durationMinutes: 135 },
  ],
  [
    'an old date',
    `flight 1 May 2020 ${'.'.repeat(300)} LED-SVO 10:45 2 May 2025`,
    { dateText: '2 May 2025' },
  ],
])('%s', (_case, text, card) => {
  // Fields missing from the row are not compared, but one listed as undefined must have no value.
  // Rows without a card need their own branch, since there the whole result has to be missing.
  if (card) expect(flightIn(text)).toMatchObject(card);
  else expect(flightIn(text)).toBeUndefined();
});

// The body is the same in every row and already carries codes and a time, so only the subject
// decides about the town. "Your flight to Bergen" has the form of a route, yet "Your flight" is no
// town; the same goes for "Welcome" and "Booking Confirmation".
test.each([
  ['Rio de Janeiro to New York', 'Rio de Janeiro'],
  ['Your trip: Oslo - Bergen', 'Oslo'],
  ['Your flight to Bergen', undefined],
  ['Check in now for your flight to Bergen', undefined],
  ['Booking Confirmation - Nordwind Air', undefined],
  ['Welcome to Bergen', undefined],
])('the flight of "%s" begins in %s', (subject, town) =>
  expect(flightIn('flight OSL-BGO 10:45', subject)?.fromCity).toBe(town),
);

// Three days compete: the booking on 1 February, the flight on 12 March and the way back on 14
// March.
test('takes the day of the flight, not of its booking', () => {
  const text = 'Booked on 1 Feb 2027. Flight LHR-LIS, 12 Mar 2027, 07:20, back on 14 Mar 2027';
  // Calls the detector directly because `flightIn` cannot pass a date.
  const dateOf = (date?: string) => detectFlightFromText({ text, date })?.dateText;
  // The message is written on the day of booking, at an unknown time, and after the flight. The
  // answer must not change with it, nor with the date being given with or without a time of day.
  expect([dateOf('2027-02-01T09:00Z'), dateOf(), dateOf('2027-05-01')]).toEqual(Array(3).fill('12 Mar 2027'));
});

// The only flight word and the route stand in the subject, the time and the number in the body.
// "SU 100" has no label, so it counts only because a route is known.
test('reads a route from the subject', () =>
  expect(flightIn('Departure 10:45, SU 100', 'Your flight LED-SVO')).toMatchObject({
    from: 'LED',
    departureTime: '10:45',
    flightNumber: 'SU100',
  }));

const stayIn = (text: string, subject?: string) => detectStayFromText({ subject, text });

test('reads a stay', () => {
  // The first "Check-in" is followed by an hour and no day, so the search has to go on to the next
  // one. The two days are written in different forms.
  const text = `Hotel: Grand Plaza
    Check-in time from 15:00
    Check-in: 14 March 2025
    Check-out date: 16.03.2025
    2 nights, 2 adults
    Booking reference: HX42QZ`;
  // The labelled name wins over "the sea", which the subject offers behind "Stay at". The 2 nights
  // agree with the days, from the 14th to the 16th.
  expect(stayIn(text, 'Stay at the sea')).toEqual({
    kind: 'stay',
    name: 'Grand Plaza',
    checkin: '14 March 2025',
    checkout: '16.03.2025',
    nights: 2,
    guests: 2,
    reservationNumber: 'HX42QZ',
  });
});

// Both labels come before both days, as when a table with two columns is turned into lines, so the
// first day belongs to the check-in and the second to the check-out.
test.each(LOCALES)('reads the columns of a stay with the weekdays of %s', (locale) => {
  const options = {
    weekday: 'short',
    day: 'numeric',
    month: 'long',
    year: 'numeric',
    timeZone: 'UTC',
  } as const;
  const format = new Intl.DateTimeFormat(`${locale}-u-nu-latn`, options);
  // Seven days in a row bring up each weekday once as arrival and once as departure.
  for (let day = 1; day <= 7; day += 1) {
    // The month counts from 0, so 2 is March. Departure is two days later, at most on the 9th.
    const [arrival, departure] = [day, day + 2].map((one) => format.format(Date.UTC(2027, 2, one)));
    const stay = stayIn(`Hotel\nCheck-in\nCheck-out\n${arrival}\n${departure}`);
    // The detector may leave out the weekday, so its day only has to be a part of the written one.
    // A missing day becomes "?", which no written date contains; an empty string would be
    // contained in all of them and hide the failure.
    expect([arrival, departure]).toEqual([
      expect.stringContaining(stay?.checkin ?? '?'),
      expect.stringContaining(stay?.checkout ?? '?'),
    ]);
  }
});

/**
 * Two days and a check-out word, but no word for a lodging: the rows add that through the subject
 * or around it.
 */
const DAYS = 'Check-in 14 March, Check-out 16 March';

// The days must fit together and be the only ones. "3 nights" contradicts 5 to 30 March, which are
// 25 nights, and a second pair of days makes the text an offer of choices; both give no card. The
// same check-in day repeated without its year is no contradiction, and 30 December to 2 January
// runs over the end of the year. Questions and prices give no card either.
test.each([
  ['Hotel. Check-in: 14 March 2025, 2 nights', undefined, undefined],
  [DAYS, 'Your days', undefined],
  [DAYS, 'Your booking at Hotel Astoria is confirmed', { name: 'Hotel Astoria' }],
  [DAYS, 'Your stay at Hotel Astoria begins tomorrow', { name: 'Hotel Astoria' }],
  [DAYS, 'Your stay at Hotel One on 25th Street', { name: 'Hotel One on 25th Street' }],
  [DAYS, 'Your stay at Larch Lodge has changed', { name: 'Larch Lodge' }],
  [`Resort ${DAYS}`, 'Stay at The Ritz, London', { name: 'The Ritz' }],
  [DAYS, 'Бронирование в отеле Космос подтверждено', { name: 'Космос' }],
  [
    'Unterkunft: Haus am See\nAnreise 14.03.2025 Abreise 17.03.2025\n3 Nächte, 2 Erwachsene',
    '',
    { nights: 3, guests: 2 },
  ],
  ['Hôtel\nArrivée : 14.03.2025\nDépart : 16.03.2025\n2 nuits', '', { nights: 2 }],
  ['Ferienwohnung Seeblick\nAnreise: 12.03.2027\nAbreise: 19.03.2027', '', { checkin: '12.03.2027' }],
  ['Otel GİRİŞ: 14.03.2025 ÇIKIŞ: 16.03.2025 2 kişi', '', { guests: 2 }],
  ['Отель Заезд 14 марта Выезд 16 марта 2 ночи 1 гость', '', { nights: 2, guests: 1 }],
  [
    'ホテル チェックイン 3月14日 チェックアウト 3月16日 2泊 2名',
    '',
    { checkin: '3月14日', nights: 2, guests: 2 },
  ],
  [
    'Hotel\nCheck-in\nCheck-out\nFri 12 March\nSun 14 March',
    '',
    { checkin: 'Fri 12 March', checkout: 'Sun 14 March' },
  ],
  [
    'Hotel\nCheck-in: 12 Mar 2027\nCheck-out: 14 Mar 2027\nNights\n2\nGuests\n4',
    '',
    { nights: undefined, guests: undefined },
  ],
  [`Hotel Lago. Message of the property:\nPlease ring.\n${DAYS}`, '', { name: undefined }],
  [`Отели от 2 400 ₽. Заезд 12 марта, выезд 14 марта`, '', undefined],
  ['Hotel. Departure: 12 March 07:20, arrival: 12 March 10:05', '', undefined],
  ['Hotel. Check in at the Grand Plaza on 14 March, check out on 16 March', '', undefined],
  ['For the days you ask about (arrival 14 March, departure 16 March) our hotel has a room.', '', undefined],
  [`${DAYS}. Shall I book the hotel?`, '', undefined],
  [
    'Hotel. Check-in: 14 March 2020, check-out: 16 March 2020. See you at your check-in on 14 March!',
    '',
    { checkin: '14 March 2020' },
  ],
  [`Hotel. ${DAYS}, or check-in 21 March, check-out 23 March`, '', undefined],
  ['Hotel. 3 nights. Arrival: from 5 March, departure: 30 March', '', undefined],
  ['Hotel. Check-in: 30 December, check-out: 2 January', '', { checkout: '2 January' }],
])('the stay in "%s", %s', (text, subject, card) => {
  if (card) expect(stayIn(text, subject)).toMatchObject(card);
  else expect(stayIn(text, subject)).toBeUndefined();
});

// The pieces are beginnings or near misses of what the detectors look for, such as a code without
// a partner, an hour without minutes, or a label without a value. Others, like "JFK-LAX ", match
// thousands of times.
test.each([
  ...[
    'ABC ',
    'ABC→',
    '(ABC)',
    'AB 12 ',
    'A.',
    'Flight number ',
    '1 ',
    '1\n',
    'Jan ',
    'confirmation ',
    'check-in ',
  ],
  ...['JFK-LAX ', '1 de ', 'from 1,1 1.1 ', 'hotel:', '\u2003', '12:', '1h ', 'бронь', 'Mo'],
  ...['planned 7:20 now ', 'old\n', 'moved 7:20 to 8:05 ', 'will leave 7:20 ', 'From: a@b\n', 'by 1 May '],
])('stays fast with a long text of %j', (piece) => {
  // The words in front get both detectors past their keyword checks; without them a text of "A."
  // would be dismissed before the costly searches. If each piece were compared with each other
  // one, 6000 of them would make 36 million steps.
  const text = `flight hotel check-in 1 May ${piece.repeat(6000)}`;
  const work = measureWork(() => {
    // The long text serves as subject too, because subjects are searched in ways of their own.
    flightIn(text, text);
    stayIn(text, text);
  });
  expect(work).toBeLessThan(2000);
});
