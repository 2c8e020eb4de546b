/*
 * Checks what `detectSmartCards` shows when a message offers several cards: which kind hides
 * another, in which order they come, and whether structured data or the text decides. Short
 * fragments, each good for one kind, are joined into messages. The last test turns to the memory
 * for results, which is shared by the whole module, and empties it along the way.
 */
import { expect, test, vi } from 'vitest';
import { detectSmartCards } from './detectSmartCards';
import { clearSmartCardCache, memoizeForMessage } from './messageMemo';

const kinds = (html: string, subject?: string) => detectSmartCards({ html, subject }).map(({ kind }) => kind);
/**
 * Puts all objects into one array in a single script, as structured data in a mail.
 */
const describe = (...objects: object[]) =>
  `<script type="application/ld+json">${JSON.stringify(objects)}</script>`;

const CODE = '<p>Your code: 482913</p>';
const FLIGHT = '<p>Flight SU 1234, SVO → LED, 10:45</p>';
const STAY = '<p>Hotel. Check-in 1 May 2025, check-out 2 May 2025</p>';
const PARCEL = '<p>Parcel RR123456789CN</p>';
/**
 * All links share one address, so a result with another address comes from the structured data.
 */
const link = (text: string) => `<a href="https://a.example">${text}</a>`;
const reservation = (type: string) => ({ '@type': `${type}Reservation` });

// The whole list is compared, so a missing, additional or misplaced card fails. The event, for
// example, comes after the flight although its data stands first.
test.each([
  ['a message about a flight shows no code', FLIGHT + CODE, ['flight']],
  ['a flight in the text hides a stay in the text', FLIGHT + STAY, ['flight']],
  [
    'a stay in structured data hides a flight in the text',
    describe(reservation('Lodging')) + FLIGHT,
    ['stay'],
  ],
  [
    'an event in structured data leaves the flight in the text',
    describe(reservation('Event')) + FLIGHT + CODE,
    ['flight', 'event'],
  ],
  ['a code hides the link for signing in', CODE + link('Sign in'), ['otp']],
  ['a code leaves the link for another task', link('Reset password') + CODE, ['otp', 'action']],
  ['a parcel hides the link for tracking', PARCEL + link('Track'), ['parcel']],
  ['a flight hides the link for managing the booking', FLIGHT + link('Manage booking'), ['flight']],
  ['the link for managing a booking is shown without a trip', link('Manage booking'), ['action']],
  [
    'cards are in the order of their kinds, not of the text',
    PARCEL + CODE + link('Pay'),
    ['otp', 'parcel', 'action'],
  ],
])('%s', (_case, html, expected) => expect(kinds(html)).toEqual(expected));

test('a cancelled trip gets no card', () => {
  expect(kinds(FLIGHT + CODE, 'Your flight was cancelled')).toEqual([]);
  expect(kinds(STAY, 'Stornierung Ihrer Reservierung')).toEqual([]);
  // The status in the data also has to silence the flight in the text, which does not mention a
  // cancellation.
  const called = { ...reservation('Flight'), reservationStatus: 'http://schema.org/ReservationCancelled' };
  expect(kinds(describe(called) + FLIGHT)).toEqual([]);
  expect(kinds(STAY, 'Confirmed, with free cancellation')).toEqual(['stay']);
});

test('structured data comes before the text, and the first card of a kind counts', () => {
  const described = {
    '@type': 'ParcelDelivery',
    trackingNumber: 'A1',
    potentialAction: { url: 'https://b.example' },
  };
  // Three parcels compete: two in the data, which differ only in their number, and one in the
  // text. "Open" instead of "Pay" shows that the action of the data wins too.
  const html = describe(described, { ...described, trackingNumber: 'A2' }) + PARCEL + link('Pay');
  expect(detectSmartCards({ html })).toMatchObject([{ trackingNumber: 'A1' }, { label: 'Open' }]);
});

test('a trip without links gets those of the text', () => {
  const links = link('Check-in') + link('Manage booking');
  const flight = { ...reservation('Flight'), url: 'https://b.example' };
  // The stay has no address and takes the link of the text, while the flight keeps its own and
  // gets no check-in.
  expect(detectSmartCards({ html: describe(reservation('Lodging'), flight) + links })).toMatchObject([
    { kind: 'flight', manageUrl: 'https://b.example', checkinUrl: undefined },
    { kind: 'stay', manageUrl: 'https://a.example', manageLabel: 'Manage booking' },
  ]);
  // Alone, the same flight does get the check-in link.
  expect(detectSmartCards({ html: describe(flight) + links })).toMatchObject([{ checkinLabel: 'Check-in' }]);
});

test('reads the plain text if the HTML has no text', () => {
  const html = describe({ '@type': 'Event' }) + link('Pay');
  // The event is still read from `html`, but the empty `bodyHtml` lets the parcel come from
  // `text`. The link in `html` gives no card.
  expect(detectSmartCards({ html, bodyHtml: '', text: PARCEL })).toMatchObject([
    { kind: 'event' },
    { kind: 'parcel' },
  ]);
  expect(detectSmartCards({ html: '<p></p>', text: 'Your code: 482913' })).toHaveLength(1);
});

test('reads a long message up to its limit', () => {
  // Pads with spaces in front, so that the link ends exactly at `length`.
  const fill = (length: number) => ' '.repeat(length - link('Pay').length) + link('Pay');
  expect(kinds(fill(150_000))).toEqual(['action']);
  // Here the link begins where the limit ends.
  expect(kinds(`${' '.repeat(150_000)}${link('Pay')}`)).toEqual([]);
});

test('remembers the results of the last forty messages', () => {
  const compute = vi.fn(() => []);
  for (let key = 0; key < 40; key += 1) memoizeForMessage(`${key}`, compute);
  // Found again without computing, and now the most recently used, so key 40 pushes out key 1
  // instead of key 0.
  memoizeForMessage('0', compute);
  memoizeForMessage('40', compute);
  expect(compute).toHaveBeenCalledTimes(41);
  memoizeForMessage('0', compute);
  expect(compute).toHaveBeenCalledTimes(41);
  // Forgotten, so it is computed for the 42nd time.
  memoizeForMessage('1', compute);
  expect(compute).toHaveBeenCalledTimes(42);
  clearSmartCardCache();
  memoizeForMessage('0', compute);
  expect(compute).toHaveBeenCalledTimes(43);
});
