/*
 * Builds mails about journeys, parcels and orders, as pairs of inbox id and message. Five put a
 * block of JSON-LD in front of a short readable text, and three have only lines of text from which
 * the facts must be read. Dates are counted from the seed time, so the journeys lie ahead whenever
 * the data is made. Where a fact stands in both the block and the text, the two must be changed
 * together.
 */
import { DAY, HOUR, isoDay, jsonLd, paragraphs, person, type SeedMessage, writtenDate } from '../seedMessage';
import { SHOPLY } from './people';

/** Bookings, parcels and orders. Some contain machine-readable data, others only text. */
export function tripMessages(now: number): [number, SeedMessage][] {
  // Gives only the date, so that a clock time and offset can be put behind it.
  const day = (days: number) => isoDay(now + days * DAY);
  // Both times have the same offset, so the flight from 09:40 to 11:20 lasts 100 minutes. The
  // mail's text repeats the fifth day and 09:40, and the booking number returns in both links and
  // in the subject.
  const flight = jsonLd({
    '@type': 'FlightReservation',
    reservationNumber: 'X7K2QP',
    underName: { '@type': 'Person', name: 'Alice Hart' },
    modifyReservationUrl: 'https://skynord.example/manage/X7K2QP',
    checkinUrl: 'https://skynord.example/check-in/X7K2QP',
    reservationFor: {
      '@type': 'Flight',
      flightNumber: '482',
      airline: { '@type': 'Airline', name: 'Sky Nord', iataCode: 'SN' },
      departureAirport: {
        '@type': 'Airport',
        name: 'Oslo',
        iataCode: 'OSL',
        address: { addressLocality: 'Oslo' },
      },
      arrivalAirport: {
        '@type': 'Airport',
        name: 'Berlin',
        iataCode: 'BER',
        address: { addressLocality: 'Berlin' },
      },
      departureTime: `${day(5)}T09:40:00+01:00`,
      arrivalTime: `${day(5)}T11:20:00+01:00`,
    },
  });
  // Plain dates without a time. From day 12 to day 14 makes the two nights that the text promises.
  const stay = jsonLd({
    '@type': 'LodgingReservation',
    reservationNumber: 'HX42QZ',
    checkinDate: day(12),
    checkoutDate: day(14),
    numAdults: 2,
    modifyReservationUrl: 'https://grandplaza.example/reservations/HX42QZ',
    reservationFor: {
      '@type': 'LodgingBusiness',
      name: 'Grand Plaza',
      address: { streetAddress: 'Harbour Street 1', addressLocality: 'Bergen' },
    },
  });
  // Start and end fall on the same day, two hours apart. The place has only a name and no address,
  // unlike the hotel.
  const concert = jsonLd({
    '@type': 'EventReservation',
    reservationNumber: 'CH-2210',
    url: 'https://cityhall.example/tickets/CH-2210',
    reservationFor: {
      '@type': 'Event',
      name: 'An evening of cello',
      startDate: `${day(18)}T19:30:00+01:00`,
      endDate: `${day(18)}T21:30:00+01:00`,
      location: { '@type': 'Place', name: 'City Hall, great room' },
    },
  });
  // The arrival is a latest time and not an exact one: 18:00 on the second day, to go with "within
  // two days" in the text.
  const parcel = jsonLd({
    '@type': 'ParcelDelivery',
    trackingNumber: 'NP204417733NO',
    trackingUrl: 'https://nordpost.example/track/NP204417733NO',
    carrier: { '@type': 'Organization', name: 'Nordpost' },
    expectedArrivalUntil: `${day(2)}T18:00:00+01:00`,
  });
  // An order with a delivery nested inside, so one mail describes two things. The delivery names
  // its provider as a plain string, where the parcel above has a carrier object. The price is the
  // number 12.5, but the text writes 12.50.
  const order = jsonLd({
    '@type': 'Order',
    orderNumber: 'A-77',
    merchant: { '@type': 'Organization', name: 'Shoply' },
    price: 12.5,
    priceCurrency: 'EUR',
    url: 'https://shoply.example/orders/A-77',
    orderDelivery: {
      '@type': 'ParcelDelivery',
      trackingNumber: 'SH77001234',
      trackingUrl: 'https://shoply.example/parcels/SH77001234',
      provider: 'Shoply Express',
    },
  });

  // Only 89 belongs to today's mail; the others are older and start as read. In 79 the facts stand
  // on separate lines without labels for the times: 10:45 and 12:10 fit the stated 1h 25m. Mail 62
  // has a parcel number but says only "tomorrow" in German, so it offers no date to read.
  return [
    [
      89,
      {
        from: person('Sky Nord', 'booking@skynord.example'),
        subject: 'Booking X7K2QP',
        seen: false,
        html: `${flight}${paragraphs([
          'Thank you for your booking, Alice.',
          `You fly from Oslo to Berlin on ${writtenDate(now + 5 * DAY)} at 09:40.`,
          '<a href="https://skynord.example/manage/X7K2QP">Manage booking</a> · <a href="https://skynord.example/check-in/X7K2QP">Check-in</a>',
        ])}`,
      },
    ],
    [
      83,
      {
        from: person('Grand Plaza', 'stay@grandplaza.example'),
        subject: 'Reservation HX42QZ',
        html: `${stay}${paragraphs(['We look forward to your stay of two nights.'])}`,
      },
    ],
    [
      82,
      {
        from: person('City Hall', 'tickets@cityhall.example'),
        subject: 'Your tickets',
        html: `${concert}${paragraphs(['Two seats in row 7. Doors open half an hour earlier.'])}`,
      },
    ],
    [
      81,
      {
        from: person('Nordpost', 'info@nordpost.example'),
        subject: 'Your parcel is on its way',
        html: `${parcel}${paragraphs(['It arrives within two days. Nobody has to be at home.'])}`,
      },
    ],
    [
      80,
      {
        from: SHOPLY,
        subject: 'Order A-77',
        html: `${order}${paragraphs(['One notebook, 12.50 EUR. We have just sent it.'])}`,
      },
    ],
    [
      79,
      {
        from: person('Fly East', 'trips@flyeast.example'),
        subject: 'Your trip: Moscow → Saint Petersburg',
        lines: [
          'Booking reference: K4M9TZ',
          writtenDate(now + 9 * DAY),
          'Flight SU 1234',
          'SVO → LED',
          '10:45',
          '12:10',
          'Duration 1h 25m',
          'Boarding at 10:05',
        ],
      },
    ],
    [
      78,
      {
        from: person('Hotel Lago', 'reception@hotellago.example'),
        subject: 'Your stay',
        lines: [
          'Hotel: Grand Lago',
          `Check-in: ${writtenDate(now + 21 * DAY)}`,
          `Check-out: ${writtenDate(now + 23 * DAY + HOUR)}`,
          '2 nights, 2 adults',
          'Booking reference: LQ73WB',
        ],
      },
    ],
    [
      62,
      {
        from: person('Paketdienst', 'info@paketdienst.example'),
        subject: 'Ihre Sendung',
        lines: [
          'Guten Tag,',
          'Ihre Sendung ist unterwegs und kommt voraussichtlich morgen an.',
          'Versand mit DHL, Nummer 1234567890',
        ],
      },
    ],
  ];
}
