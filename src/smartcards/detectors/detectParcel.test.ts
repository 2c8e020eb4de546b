/*
 * Checks which tracking number `detectParcel` takes from a message, under which carrier and with
 * which address. Two tables drive most of it: the first compares whole cards for labelled numbers
 * in many languages, the second compares single fields and also lists texts that must give no
 * card. The last two tests cover the escaping in `genericTrackingUrl` and the work that long,
 * repetitive texts cause. The tests share no changing state, so their order doesn't matter.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { detectParcel } from './detectParcel';
import { genericTrackingUrl } from './parcelCarriers';

const UPS = '1Z999AA10123456784';

// The label sets the number apart here, so the address is the generic one in each row. Spaces are
// dropped and letters raised, but hyphens stay: "12345678x" gives "12345678X", while
// "1234-5678-9012" is unchanged. `toEqual` ignores keys that are undefined, so a card with
// `carrier: undefined` passes too.
test.each([
  ['English', 'Tracking number: AB-12345678', 'AB-12345678'],
  ['German', 'Sendungsnummer lautet 12345678X', '12345678X'],
  ['French', 'Livraison. Numéro de suivi : 6A12345678901', '6A12345678901'],
  ['Spanish', 'Número de seguimiento 12345678X', '12345678X'],
  ['Italian', 'Spedizione: codice di tracciamento 12345678X', '12345678X'],
  ['Turkish', 'KARGO TAKİP NO: 12345678X', '12345678X'],
  ['Polish', 'Numer przesyłki: 12345678X', '12345678X'],
  ['Russian', 'Трек-номер № 12345678X', '12345678X'],
  ['Ukrainian', 'Ваш кур’єр везе посилку, ТТН 12345678X', '12345678X'],
  ['Chinese', '快递单号：12345678X', '12345678X'],
  ['Japanese', 'お荷物のお問い合わせ番号：1234-5678-9012', '1234-5678-9012'],
  ['Dutch', 'Je pakket, Track & Trace: 3SABCD123456789', '3SABCD123456789'],
  ['Portuguese', 'Entrega. Código de rastreamento: 12345678X', '12345678X'],
  ['Arabic', 'تم شحن طلبك. رقم التتبع: 12345678X', '12345678X'],
  ['Korean', '택배 운송장 번호: 12345678X', '12345678X'],
  ['Indonesian', 'Pengiriman, nomor resi 12345678x', '12345678X'],
])('reads a labelled number in %s', (_language, text, trackingNumber) =>
  expect(detectParcel({ text })).toEqual({
    kind: 'parcel',
    trackingNumber,
    url: genericTrackingUrl(trackingNumber),
  }),
);

const RUSSIAN_POST = 'https://www.pochta.ru/tracking?barcode=';

// The columns are case, text, number, carrier and address. Carriers are tried in the order of
// their list, not of the text, so the UPS number wins although the postal one stands first.
// Without a colon at most two words may follow a label: "is now" passes, "has changed to" doesn't.
test.each([
  ['UPS', `Your parcel ${UPS}`, UPS, 'UPS', `https://www.ups.com/track?tracknum=${UPS}`],
  ['the surer of two numbers', `Parcel RR123456789CN or ${UPS}`, UPS, 'UPS', undefined],
  [
    'a postal number',
    'Parcel RR123456789CN',
    'RR123456789CN',
    undefined,
    genericTrackingUrl('RR123456789CN'),
  ],
  ['a Russian number', 'Parcel RR123456789RU', 'RR123456789RU', undefined, `${RUSSIAN_POST}RR123456789RU`],
  ['USPS', 'USPS package 9400111899223197428490', '9400111899223197428490', 'USPS', undefined],
  ['Nova Poshta', 'Посилка, Нова Пошта 20450123456789', '20450123456789', 'Nova Poshta', undefined],
  ['Russian Post', 'Посылка, почта 20450123456789', '20450123456789', 'Russian Post', undefined],
  ['13 digits', 'FedEx package 1234567890123', undefined, undefined, undefined],
  ['DHL', 'Sendung mit DHL Express 1234567890', '1234567890', 'DHL', undefined],
  ['DHL inside a word', 'Sendung mit DHLExpress 1234567890', undefined, undefined, undefined],
  ['two carriers', 'Посылка СДЭК, DHL 1234567890', '1234567890', 'CDEK', undefined],
  ['a number without a word about a parcel', `Licence ${UPS}`, undefined, undefined, undefined],
  ['a number in lower case', `tracking code ${UPS.toLowerCase()}`, UPS, undefined, genericTrackingUrl(UPS)],
  ['two words between label and number', 'Tracking number is now AB123456', 'AB123456', undefined, undefined],
  ['two words and a colon', 'Your tracking number is: AB123456', 'AB123456', undefined, undefined],
  [
    'more words and a colon',
    'Numéro de suivi de votre colis : 6A12345678901',
    '6A12345678901',
    undefined,
    undefined,
  ],
  [
    'digits in groups',
    'USPS package 9400 1118 9922 3197 4284 90',
    '9400111899223197428490',
    'USPS',
    undefined,
  ],
  ['Swedish', 'Ditt paket. Kollinummer: 00373482130772609418', '00373482130772609418', undefined, undefined],
  ['as a barcode', 'Je pakket ligt klaar. Barcode: 3SDEVC123456789', '3SDEVC123456789', undefined, undefined],
  ['behind "pakket"', 'Je pakket 3SDEVC123456789 komt', '3SDEVC123456789', undefined, undefined],
  ['behind a carrier', 'Spedizione BRT numero 287000123456789', '287000123456789', undefined, undefined],
  ['the number of an invoice', 'Shipment Invoice 20270314000482', undefined, undefined, undefined],
  ['a label without a number', 'Tracking number:\nOrder number: 4829133771', undefined, undefined, undefined],
  ['three words between', 'Tracking number has changed to AB123456', undefined, undefined, undefined],
  [
    'a second label',
    'Tracking number Available soon. Tracking number AB123456',
    undefined,
    undefined,
    undefined,
  ],
  ['beyond the part that is read', `parcel ${' '.repeat(8000)}${UPS}`, undefined, undefined, undefined],
])('%s', (_case, text, trackingNumber, carrier, url) => {
  const parcel = detectParcel({ text });
  // A missing card gives two undefined values, so a row without a number demands that nothing is
  // found.
  expect([parcel?.trackingNumber, parcel?.carrier]).toEqual([trackingNumber, carrier]);
  // A row without an address leaves it unchecked; the card may still have one.
  if (url) expect(parcel?.url).toBe(url);
});

test('escapes a number in an address', () =>
  expect(genericTrackingUrl('A 1&b=2')).toMatch(/#nums=A%201%26b%3D2$/));

// Each label without a usable number makes `findLabelledNumber` search again one character further
// on, so repeated labels are the costly case.
test.each(['trackcode', 'tracking number ', 'tracking no is ', 'ттн', '1234567890 '])(
  'stays fast with a long text of %s',
  (piece) => {
    // The text is cut to 8000 characters but the subject isn't, so the long string has to be
    // passed as the subject too. With "tracking number " that is 16 × 8000 + 11 = 128,011
    // characters.
    const text = `dhl parcel ${piece.repeat(8000)}`;
    expect(measureWork(() => detectParcel({ subject: text, text }))).toBeLessThan(1500);
  },
);
