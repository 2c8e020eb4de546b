/*
 * Runs the extraction of JSON-LD blocks and their conversion into cards on small HTML texts built
 * by the helpers, which wrap plain objects in script elements. One table checks which objects come
 * out of a block. The other tests send objects through the whole detector and compare the cards.
 * The last group bounds the work spent on long repetitive input.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { detectSchemaOrgCards, extractJsonLd } from './schemaOrg';

/**
 * A string goes in as it stands, which lets a case hold escaped or broken JSON; other data is
 * serialized first.
 */
const script = (data: unknown) =>
  `<script type="application/ld+json">${typeof data === 'string' ? data : JSON.stringify(data)}</script>`;
const cardsOf = (...objects: object[]) => detectSchemaOrgCards(objects.map(script).join('<p>'));

// Escaped text is decoded once only, so `&amp;amp;` ends as `&amp;`. The two length cases sit on
// either side of the limit: the JSON around the x's takes 8 characters, and 8 + 199,992 is exactly
// 200,000. The nested lists have 180,000 characters, so they pass the length limit and put the
// depth limit to the test.
test.each([
  ['entities', script('{&quot;a&quot;:&quot;1 &amp;amp; 2&quot;}'), [{ a: '1 &amp; 2' }]],
  ['valid JSON that contains an entity', script({ a: '&quot;' }), [{ a: '&quot;' }]],
  ['a list', script([{ a: 1 }, [{ a: 2 }], 'x', null]), [{ a: 1 }, { a: 2 }]],
  ['a graph', script({ '@graph': [{ a: 1 }] }), [{ a: 1 }, { '@graph': [{ a: 1 }] }]],
  [
    'other attributes',
    `<SCRIPT id='a>b' TYPE=application/ld+json;charset=utf-8>{"a":1}</script >`,
    [{ a: 1 }],
  ],
  ['the longest', script(`{"a":"${'x'.repeat(199_992)}"}`), [{ a: 'x'.repeat(199_992) }]],
  ['too long', script(`{"a":"${'x'.repeat(199_993)}"}`), []],
  ['no JSON', script('{a:1}') + script({ a: 2 }), [{ a: 2 }]],
  ['another script', '<script>{"a":1}</script>', []],
  ['a script that is never closed', '<script type="application/ld+json">{"a":1}', []],
  ['ninety thousand nested lists', script(`${'['.repeat(90_000)}${']'.repeat(90_000)}`), []],
])('reads blocks: %s', (_case, html, objects) => expect(extractJsonLd(html)).toEqual(objects));

/**
 * `about` is spread after the airline, so a case could replace it, while `more` adds to the
 * reservation itself.
 */
const flight = (more: object, about: object) => ({
  '@type': 'http://schema.org/FlightReservation',
  reservationFor: { airline: { iataCode: 'XY' }, ...about },
  ...more,
});

test('a flight', () => {
  const [card] = cardsOf(
    flight(
      {
        reservationNumber: ' X7K2QP ',
        underName: [{ name: 'Alice' }],
        url: 'https://a.example',
        checkinUrl: 'http://a.example',
      },
      {
        flightNumber: 123,
        departureAirport: { iataCode: 'OSL', address: [{ addressLocality: 'Oslo' }] },
        arrivalAirport: 'BER',
        departureTime: '2025-03-14T10:00:00Z',
        arrivalTime: '2025-03-14T12:30:00+0100',
      },
    ),
  );
  // 12:30 at +0100 is 11:30 UTC, which is 90 minutes after 10:00 UTC. The insecure check-in link
  // and the unknown town of arrival are undefined in the card, and `toEqual` treats such fields as
  // missing.
  expect(card).toEqual({
    kind: 'flight',
    airline: 'XY',
    flightNumber: 'XY123',
    from: 'OSL',
    fromCity: 'Oslo',
    to: 'BER',
    departureTime: '2025-03-14T10:00:00Z',
    arrivalTime: '2025-03-14T12:30:00+0100',
    durationMinutes: 90,
    reservationNumber: 'X7K2QP',
    passenger: 'Alice',
    manageUrl: 'https://a.example',
  });
});

const at = (departureTime: string, arrivalTime: string) => flight({}, { departureTime, arrivalTime });

// Only the listed fields are compared. The prefix check is case-sensitive, hence `XYxy123`. Two
// days are exactly 2880 minutes, the first duration that is refused. The stay runs from 27
// February to 2 March 2025, which makes 3 nights whatever the hour of checkout.
test.each([
  ['a number with its code', flight({}, { flightNumber: 'XY123' }), { flightNumber: 'XY123' }],
  ['a number in lower case', flight({}, { flightNumber: 'xy123' }), { flightNumber: 'XYxy123' }],
  ['an airport without a name', flight({}, { departureAirport: {} }), { from: '', fromCity: undefined }],
  ['a clock without a zone', at('2025-03-14T10:00', '2025-03-14T12:30Z'), { durationMinutes: undefined }],
  ['two days', at('2025-03-14T10:00Z', '2025-03-16T10:00Z'), { durationMinutes: undefined }],
  [
    'an insecure link, in place of which no other is taken',
    flight({ modifyReservationUrl: 'http://a.example', url: 'https://a.example' }, {}),
    { manageUrl: undefined },
  ],
  [
    'a stay',
    {
      '@type': ['Thing', 'LodgingReservation'],
      checkinDate: '2025-02-27',
      checkoutTime: '2025-03-02T11:00:00+01:00',
      numAdults: '2',
      reservationFor: [
        { name: 'Plaza', address: { streetAddress: 'Harbour Street 1', addressLocality: 'Bergen' } },
      ],
    },
    { kind: 'stay', name: 'Plaza', address: 'Harbour Street 1, Bergen', nights: 3, guests: 2 },
  ],
  [
    'an event',
    { '@type': 'Event', name: 'Cello', location: { address: 'Hall 1' }, reservationNumber: '7' },
    { kind: 'event', name: 'Cello', location: 'Hall 1', reservationNumber: undefined },
  ],
  [
    'a parcel with a link alone',
    { '@type': 'ParcelDelivery', trackingUrl: 'http://a.example', provider: 'Post' },
    { kind: 'parcel', trackingNumber: '', url: 'http://a.example', carrier: 'Post' },
  ],
  [
    'an order',
    { '@type': 'Order', seller: { name: 'Shop' }, acceptedOffer: [{ price: 12.5, priceCurrency: 'EUR' }] },
    { kind: 'order', merchant: 'Shop', total: '12.5 EUR' },
  ],
])('%s', (_case, object, card) => expect(cardsOf(object)[0]).toMatchObject(card));

test('every kind of object may have an action', () => {
  // `more` comes last, so it can replace the default type.
  const action = (more: object) => cardsOf({ potentialAction: [{ '@type': 'ConfirmAction', ...more }] });
  expect(action({ handler: { url: 'https://A.example/x' } })).toEqual([
    { kind: 'action', intent: 'confirm', label: 'Open', url: 'https://A.example/x', host: 'a.example' },
  ]);
  // The first type in the list decides the intent, and `Thing` has no entry of its own.
  expect(
    action({ '@type': ['Thing', 'ConfirmAction'], name: 'Go', target: 'https://a.example' })[0],
  ).toMatchObject({
    intent: 'other',
    label: 'Go',
  });
  // The link is chosen before its scheme is checked, so the secure target doesn't stand in for the
  // insecure `url`.
  expect(action({ url: 'http://a.example', target: 'https://a.example' })).toEqual([]);
});

test('an order with a delivery also gives a parcel', () => {
  const order = {
    '@type': 'Order',
    orderDelivery: [{ trackingNumber: 'A1' }],
    potentialAction: { url: 'https://a.example' },
  };
  // The second object has neither a number nor a link to track, so it adds no card. The action
  // follows the cards of its own order.
  expect(cardsOf(order, { '@type': 'ParcelDelivery' }).map(({ kind }) => kind)).toEqual([
    'order',
    'parcel',
    'action',
  ]);
});

// Each piece comes 10,000 times. Reading on to the end of the text from every start would make the
// work grow with the square of the length.
test.each([
  '<script type=application/ld+json>',
  '<script type=application/ld+json>{}</script>',
  'ld+json <script ',
])('stays fast with a long text of %s', (piece) =>
  expect(measureWork(() => detectSchemaOrgCards(piece.repeat(10_000)))).toBeLessThan(1000),
);
