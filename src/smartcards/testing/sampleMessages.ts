/*
 * Holds hand-written e-mails in several languages as constant data, in two lists: messages paired
 * with the cards they should yield, and messages without such an expectation. Small helpers build
 * the links, tables and footers, and each body is put together once, when the module loads, so
 * both lists contain finished strings. Because of that, the helpers and footers must stay above
 * the lists that use them. The same footers end messages of both lists, so company numbers,
 * telephone numbers and unsubscribe links occur with and without an expected card. Nothing here
 * extracts or compares anything; that is left to whoever imports the lists.
 */
import type { SmartCard } from '../types';

/** A realistic message, with the prices, telephone numbers, dates and small print that surround the important part. */
export interface SampleMessage {
  /**
   * A noun phrase with its article, such as "a German stay", so that it can be placed inside a
   * sentence. No two messages of the two lists share a phrase, which lets it identify the message;
   * keep it that way when adding one.
   */
  about: string;
  /**
   * Plain text, so characters such as £ are written directly and not as entities. It can hold
   * facts that the body lacks: the name of the hotel in the English stay appears only in the
   * subject, while the body mentions just the town. Dropping the subject would therefore make that
   * card's name impossible to find.
   */
  subject: string;
  /**
   * A fragment without a surrounding document. Entities and literal characters are mixed: the
   * English prices use &pound; while others contain € or ₽ as they are, so the text has to be
   * decoded before it is compared with a card. Often only a tag separates two facts, as with the
   * line breaks between arrival, departure and booking number in the German stay.
   */
  html: string;
  /** Exactly the cards that have to be found. */
  cards: (Partial<SmartCard> & Pick<SmartCard, 'kind'>)[];
}

/**
 * With the default path, the links of a message share one address, so "Check in online" and
 * "Unsubscribe" differ in nothing but their text. Only the password message passes a path of its
 * own, with a query string. Neither argument is escaped: a text with special characters must
 * arrive as valid HTML, and a quotation mark in the path would end the attribute.
 */
const link = (text: string, path = 'x') =>
  `<a href="https://mail.sender.example/${path}" style="color:#1a66ff">${text}</a>`;
/**
 * Each argument becomes a table row and each string in it a cell. Cells are not escaped, which is
 * why callers can pass markup such as a bold booking reference. Rows are joined by a line break
 * but cells by nothing, so a label and its value touch at the tags. In the flight tables the left
 * column belongs to the departure and the right one to the arrival: reading row by row gives LHR,
 * LIS, 07:20, 10:05, and the times have to be matched to the airports by position.
 */
const rows = (...cells: string[][]) =>
  `<table width="100%" cellpadding="0">${cells.map((row) => `<tr>${row.map((cell) => `<td style="padding:8px">${cell}</td>`).join('')}</tr>`).join('\n')}</table>`;

/**
 * Brings a postal address, an eight-digit company number and a telephone number into messages that
 * have nothing to do with them. None of these values belongs to an expected card. Its three links
 * have the same markup as a useful one like "Manage booking". It is a complete paragraph, so it
 * can be appended directly after any closed element.
 */
const ENGLISH_FOOTER = `<p style="font-size:11px;color:#999">You receive this e-mail because you have an account with us.
  ${link('Unsubscribe')} &middot; ${link('Privacy policy')} &middot; ${link('View in browser')}<br>
  Sender Ltd, 221 Long Street, London NW1 6XE &middot; Company no. 04712233 &middot; +44 20 7946 0018</p>`;
/**
 * The word "Newsletter" in its first link also ends up under the flight, the stay, the parcel, the
 * invoice and the train ticket, so it says nothing about the kind of message. The register number,
 * the tax number and the eleven digits of the telephone number are further candidates for a wrong
 * match.
 */
const GERMAN_FOOTER = `<p>${link('Newsletter abbestellen')} | ${link('Datenschutz')}<br>Sender GmbH, Lange Str. 12, 10115 Berlin,
  HRB 123456 B, USt-IdNr. DE123456789, Tel. 030 12345678</p>`;
/**
 * The telephone number has eleven digits in groups split by both spaces and hyphens, a pattern
 * that a search for long numbers can mistake for a reference. Languages without a shared footer,
 * such as Spanish or Dutch, have their unsubscribe link written into the message itself.
 */
const RUSSIAN_FOOTER = `<p>${link('Отписаться от рассылки')} · Телефон поддержки 8 800 555-35-35</p>`;

/**
 * Each message has one expected card, whose values are partly normalised. "NW 482" becomes NW482,
 * "604 118" becomes 604118 and "2h 45m" becomes 2 × 60 + 45 = 165 minutes, but the Japanese
 * tracking number keeps its hyphens and dates stay as written, without the hour beside them. A
 * card may be incomplete: the Spanish flight shows 08:00 and 09:15 in its body and lists neither,
 * so an omitted field does not mean that the message lacks it. Competing values are included too,
 * such as the date of booking, 1 Feb, beside the date of the flight, 12 Mar.
 */
export const TELLING_MESSAGES: SampleMessage[] = [
  {
    about: 'an English flight',
    subject: 'Booking confirmation: London to Lisbon',
    html: `<h1>Booking confirmation</h1><p>Hi Alice,<br>thank you for flying with Northwind Airways. You are going to Lisbon!</p>
      ${rows(['Booking reference', '<b>K7PQ2M</b>'], ['Booked on', 'Mon, 1 Feb 2027'])}
      <h2>Outbound &ndash; Fri, 12 Mar 2027</h2>
      ${rows(['London Heathrow (LHR)', 'Lisbon (LIS)'], ['07:20', '10:05'], ['Flight NW 482', '2h 45m'])}
      <p>${link('Check in online')} ${link('Manage your booking')}</p>
      ${rows(['1 adult', '&pound;128.40'], ['Seat 14C', '&pound;12.00'], ['Total', '<b>&pound;140.40</b>'])}${ENGLISH_FOOTER}`,
    cards: [
      {
        kind: 'flight',
        airline: 'Northwind Airways',
        flightNumber: 'NW482',
        from: 'LHR',
        to: 'LIS',
        reservationNumber: 'K7PQ2M',
        departureTime: '07:20',
        arrivalTime: '10:05',
        durationMinutes: 165,
        dateText: 'Fri, 12 Mar 2027',
        fromCity: 'London',
        toCity: 'Lisbon',
        checkinLabel: 'Check in online',
        manageLabel: 'Manage your booking',
      },
    ],
  },
  {
    about: 'a German flight',
    subject: 'Ihre Buchungsbestätigung',
    html: `<p>Guten Tag Alice Hart,</p><p>vielen Dank für Ihre Buchung.</p>
      <p>Buchungscode: <b>7GH2KL</b></p>
      ${rows(['Flug', 'LH 1170'], ['Datum', '14.03.2027'], ['Frankfurt (FRA)', 'Lissabon (LIS)'], ['Abflug 09:15 Uhr', 'Ankunft 11:20 Uhr'])}
      <p>Gesamtpreis: 219,00 EUR inkl. Steuern und Gebühren. Rechnungsnummer 2027-004711.</p>
      <p>${link('Buchung verwalten')}</p>${GERMAN_FOOTER}`,
    cards: [
      {
        kind: 'flight',
        flightNumber: 'LH1170',
        from: 'FRA',
        to: 'LIS',
        reservationNumber: '7GH2KL',
        dateText: '14.03.2027',
        departureTime: '09:15',
        arrivalTime: '11:20',
        manageLabel: 'Buchung verwalten',
      },
    ],
  },
  {
    about: 'a Russian flight',
    subject: 'Маршрутная квитанция',
    html: `<p>Здравствуйте, Алиса!</p><p>Ваш билет оформлен. Код бронирования: <b>ZX81QW</b></p>
      ${rows(['Рейс', 'SU 26'], ['14 марта 2027', 'Аэрофлот'], ['Москва (SVO)', 'Санкт-Петербург (LED)'], ['Вылет 10:45', 'Прилёт 12:10'])}
      <p>В пути 1 ч 25 мин. Стоимость: 6 480 ₽. Номер билета 555 2421 907 311.</p>
      <p>${link('Онлайн-регистрация')}</p>${RUSSIAN_FOOTER}`,
    cards: [
      {
        kind: 'flight',
        flightNumber: 'SU26',
        from: 'SVO',
        to: 'LED',
        airline: 'Аэрофлот',
        reservationNumber: 'ZX81QW',
        departureTime: '10:45',
        arrivalTime: '12:10',
        dateText: '14 марта 2027',
        durationMinutes: 85,
      },
    ],
  },
  {
    about: 'a Spanish flight',
    subject: 'Tu reserva está confirmada',
    html: `<p>Hola, Alice:</p><p>Localizador: <strong>R4T9PL</strong></p>
      ${rows(['Vuelo IB 3170', '14/03/2027'], ['MAD → BCN', ''], ['08:00', '09:15'])}
      <p>Equipaje de mano: 1 pieza de 10 kg. Importe total: 64,90 €</p>
      <p>${link('Facturación online')} ${link('Gestionar reserva')}</p><p>${link('Darse de baja')}</p>`,
    cards: [{ kind: 'flight', flightNumber: 'IB3170', from: 'MAD', to: 'BCN', reservationNumber: 'R4T9PL' }],
  },
  {
    about: 'an English stay',
    subject: 'Your booking at Harbour View Hotel is confirmed',
    html: `<p>Thanks, Alice! Your booking in Bergen is confirmed.</p>
      ${rows(['Check-in', 'Friday, 12 March 2027 (from 15:00)'], ['Check-out', 'Sunday, 14 March 2027 (until 11:00)'], ['Your stay', '2 nights, 1 room'], ['You booked for', '2 adults'], ['Booking number', '4821339114'])}
      <p>Price: NOK 3,480. You pay at the property. Free cancellation until 10 March 2027 23:59.</p>
      <p>${link('Manage booking')}</p>${ENGLISH_FOOTER}`,
    cards: [
      {
        kind: 'stay',
        name: 'Harbour View Hotel',
        checkin: 'Friday, 12 March 2027',
        checkout: 'Sunday, 14 March 2027',
        nights: 2,
        guests: 2,
        reservationNumber: '4821339114',
        manageLabel: 'Manage booking',
      },
    ],
  },
  {
    about: 'a German stay',
    subject: 'Bestätigung Ihrer Reservierung',
    html: `<p>Sehr geehrte Frau Hart,</p><p>wir freuen uns auf Ihren Besuch.</p>
      <p>Hotel: Haus am See<br>Anreise: 12.03.2027 ab 15 Uhr<br>Abreise: 14.03.2027 bis 11 Uhr<br>
      2 Nächte, 2 Erwachsene, Frühstück inklusive<br>Buchungsnummer: HS20277</p>
      <p>Gesamtbetrag 268,00 EUR, zahlbar bei Anreise.</p>${GERMAN_FOOTER}`,
    cards: [
      {
        kind: 'stay',
        name: 'Haus am See',
        checkin: '12.03.2027',
        checkout: '14.03.2027',
        nights: 2,
        guests: 2,
        reservationNumber: 'HS20277',
      },
    ],
  },
  {
    about: 'an English parcel',
    subject: 'Your order has shipped',
    html: `<p>Good news, Alice! Order no. 302-4471189-0098213 is on its way.</p>
      <p>Carrier: UPS<br>Tracking number: 1Z999AA10123456784<br>Estimated delivery: Tuesday, 9 March</p>
      <p>${link('Track package')}</p>${rows(['Desk lamp, brass', '1 &times; $48.00'], ['Shipping', '$4.95'])}${ENGLISH_FOOTER}`,
    cards: [{ kind: 'parcel', trackingNumber: '1Z999AA10123456784', carrier: 'UPS' }],
  },
  {
    about: 'a German parcel',
    subject: 'Ihr Paket kommt bald',
    html: `<p>Hallo Alice Hart,</p><p>Ihre Sendung wird voraussichtlich am Dienstag zugestellt.</p>
      <p>Sendungsnummer: 00340434161094042557</p><p>${link('Sendung verfolgen')}</p>${GERMAN_FOOTER}`,
    cards: [{ kind: 'parcel', trackingNumber: '00340434161094042557' }],
  },
  {
    about: 'a French parcel',
    subject: 'Votre colis est en route',
    html: `<p>Bonjour Alice,</p><p>Votre commande n° 88213 a été expédiée.</p>
      <p>Numéro de suivi : <b>6A12345678901</b></p><p>${link('Suivre mon colis')}</p>
      <p>Une question ? Appelez le 01 23 45 67 89.</p><p>${link('Se désabonner')}</p>`,
    cards: [{ kind: 'parcel', trackingNumber: '6A12345678901' }],
  },
  {
    about: 'a Japanese parcel',
    subject: '【発送完了】ご注文の商品を発送しました',
    html: `<p>アリス 様</p><p>ご注文ありがとうございます。商品を発送いたしました。</p>
      <p>お問い合わせ番号：1234-5678-9012<br>お届け予定日：3月14日</p><p>合計：4,980円（税込）</p>`,
    cards: [{ kind: 'parcel', trackingNumber: '1234-5678-9012' }],
  },
  {
    about: 'a Polish code',
    subject: 'Kod weryfikacyjny',
    html: `<p>Cześć Alice,</p><p>Twój kod weryfikacyjny to:</p><p style="font-size:32px"><b>604 118</b></p>
      <p>Kod jest ważny 10 minut. Nie podawaj go nikomu.</p><p>Infolinia: 22 123 45 67</p>`,
    cards: [{ kind: 'otp', code: '604118' }],
  },
  {
    about: 'a Turkish code',
    subject: 'Giriş doğrulama',
    html: `<p>Merhaba,</p><p>Hesabınıza giriş yapmak için doğrulama kodu: <b>771204</b></p>
      <p>Bu kod 3 dakika geçerlidir.</p><p>© 2027 Gönderen A.Ş., Büyükdere Cad. No:185, 34394 İstanbul</p>`,
    cards: [{ kind: 'otp', code: '771204' }],
  },
  {
    about: 'a password to be set',
    subject: 'Reset your password',
    html: `<p>Hi Alice,</p><p>someone asked to reset the password of your account. If it was you:</p>
      <p>${link('Reset password', 'reset?token=4f5e6a7b8c9d')}</p><p>The link is valid for 24 hours.</p>${ENGLISH_FOOTER}`,
    cards: [{ kind: 'action', intent: 'reset-password', label: 'Reset password' }],
  },
  {
    about: 'a Dutch bill',
    subject: 'Je factuur van maart',
    html: `<p>Beste Alice,</p><p>Je factuur 20270314 van € 42,50 staat klaar. Betaal vóór 28 maart 2027.</p>
      <p>${link('Betalen')}</p><p>IBAN NL91 ABNA 0417 1643 00</p><p>${link('Uitschrijven')}</p>`,
    cards: [{ kind: 'action', intent: 'pay', label: 'Betalen' }],
  },
  {
    about: 'an Italian address to be confirmed',
    subject: 'Conferma il tuo indirizzo',
    html: `<p>Ciao Alice, manca solo un passo.</p><p>${link('Conferma indirizzo e-mail')}</p>
      <p>Oppure ${link('accedi')} al tuo account.</p><p>${link('Annulla iscrizione')}</p>`,
    cards: [{ kind: 'action', intent: 'confirm' }],
  },
];

/**
 * The type leaves out the cards, so an entry that declares one does not compile. Many entries
 * resemble the messages above: "API - SDK" has the shape of a pair of airport codes like "MAD →
 * BCN", the French promo code 20270314 can be read as 14 March 2027, and the friend mentions a
 * flight, a hotel and a check-in without any booking number. The invoices add long customer and
 * account numbers, one of them next to a delivery date. The train ticket is here as well, despite
 * its order number, stations and times.
 */
export const OTHER_MESSAGES: Omit<SampleMessage, 'cards'>[] = [
  {
    about: 'an English offer of flights',
    subject: 'Flights from £29: your spring starts here',
    html: `<h1>Spring sale</h1><p>Book by Sunday 23:59 and fly between 1 April and 30 June 2027.</p>
      ${rows(['Lisbon', 'from &pound;29'], ['Rome', 'from &pound;34'], ['Oslo', 'from &pound;41'])}
      <p>${link('See all offers')}</p><p>Prices per person, one way, incl. taxes.</p>${ENGLISH_FOOTER}`,
  },
  {
    about: 'a friend who flies',
    subject: 'Re: Saturday',
    html: `<p>Hey Alice,</p><p>my flight lands at 18:40, can you pick me up? I'll take the 21:15 train otherwise. The hotel is
      somewhere near the harbour, check-in is until midnight I think.</p><p>Call me: 0171 2345678</p><p>Tom</p>`,
  },
  {
    about: 'an English invoice',
    subject: 'Invoice 2027-004417',
    html: `<p>Dear Ms Hart,</p><p>please find our invoice for February attached.</p>
      ${rows(['Invoice number', '2027004417'], ['Customer number', '1048821177'], ['Delivery date', '14/02/2027'], ['Net', '1,240.00 EUR'], ['VAT 19 %', '235.60 EUR'])}
      <p>Payable until 14 March 2027 to account 0532013000, IBAN DE89 3704 0044 0532 0130 00, reference 4471182293.</p>${ENGLISH_FOOTER}`,
  },
  {
    about: 'a German invoice',
    subject: 'Ihre Rechnung',
    html: `<p>Sehr geehrte Frau Hart,</p><p>anbei Ihre Rechnung Nr. 2027-118842 vom 01.03.2027 über 89,90 EUR. Die Lieferung ist am
      26.02.2027 erfolgt.</p><p>Kundennummer 4711002288, Vertragskonto 200113377120. Wir buchen den Betrag am 15.03.2027 ab.</p>${GERMAN_FOOTER}`,
  },
  {
    about: 'a German newsletter',
    subject: 'Unsere Ideen für den Frühling',
    html: `<h1>Frühling im Garten</h1><p>Vom 12. bis 20. März sparen Sie 15 % auf alle Setzlinge. Gutscheincode: GARTEN2027.</p>
      <p>${link('Zum Angebot')} ${link('Mehr lesen')}</p><p>Versandkostenfrei ab 49 EUR.</p>${GERMAN_FOOTER}`,
  },
  {
    about: 'a French newsletter',
    subject: 'Les offres de la semaine',
    html: `<h1>-20 % sur tout le site</h1><p>Avec le code promo 20270314, jusqu’au 14 mars 2027 à 23:59.</p>
      ${rows(['Lampe', '48,00 €'], ['Chaise', '79,00 €'])}<p>${link('J’en profite')}</p><p>${link('Se désinscrire')}</p>`,
  },
  {
    about: 'a Spanish bank',
    subject: 'Tu extracto de febrero',
    html: `<p>Hola, Alice:</p><p>ya puedes consultar tu extracto. Cuenta ES91 2100 0418 4502 0005 1332.</p>
      ${rows(['01/02/2027', 'Nómina', '2.140,00 €'], ['14/02/2027', 'Supermercado', '-48,20 €'])}<p>${link('Política de privacidad')}</p>`,
  },
  {
    about: 'a Russian bank',
    subject: 'Операции по карте',
    html: `<p>Карта *4711: покупка 1 250 ₽, 14.03.2027 10:45, магазин «Книги». Доступно 48 250 ₽.</p>
      <p>Номер договора 5021377741.</p>${RUSSIAN_FOOTER}`,
  },
  {
    about: 'a Russian newsletter about journeys',
    subject: 'Куда поехать в мае',
    html: `<h1>Майские праздники</h1><p>Собрали направления, где уже тепло: Сочи, Калининград, Казань. Перелёт от 3 900 ₽, отель от 2 400 ₽ за
      ночь. Цены на 14 марта 2027.</p><p>${link('Читать дальше')}</p>${RUSSIAN_FOOTER}`,
  },
  {
    about: 'an Italian newsletter',
    subject: 'Weekend a Roma: le nostre idee',
    html: `<h1>Tre giorni a Roma</h1><p>Hotel da 89 € a notte, voli da 29 €. Dal 12 al 14 marzo musei aperti fino alle 22:00.</p>
      <p>${link('Scopri di più')}</p><p>${link('Annulla iscrizione')}</p>`,
  },
  {
    about: 'a Japanese newsletter',
    subject: '春のセール開催中',
    html: `<p>3月14日まで、全品20%オフ。</p>${rows(['ランプ', '4,980円'], ['椅子', '12,800円'])}<p>${link('詳しく見る')}</p><p>${link('配信停止')}</p>`,
  },
  {
    about: 'an agenda',
    subject: 'Minutes and next steps',
    html: `<p>Hi all,</p><p>notes from today: 1) API - SDK split by 14 March, 2) Q2 budget 120,000 EUR, 3) ticket 48213 is open, the
      error is 5021. Next call Tuesday 10:30, dial +49 30 1234567.</p><p>Boarding of the new colleagues starts on 1 April.</p><p>Mira</p>`,
  },
  {
    about: 'a school',
    subject: 'Class trip on 14 May',
    html: `<p>Dear parents,</p><p>on 14 May 2027 class 4b visits the harbour museum. Departure 8:30, back at 15:45. The fee is 12.50 EUR.
      Please bring a packed lunch.</p><p>Office: 020 7946 0018</p>`,
  },
  {
    about: 'a train ticket',
    subject: 'Ihre Fahrkarte',
    html: `<p>Auftragsnummer 482913377120</p>${rows(['Hamburg Hbf', 'ab 10:05'], ['Berlin Hbf', 'an 11:48'], ['ICE 705', 'Wagen 7, Platz 61'])}
      <p>14.03.2027, 49,90 EUR</p>${GERMAN_FOOTER}`,
  },
  {
    about: 'a Polish invoice',
    subject: 'Faktura za marzec',
    html: `<p>Dzień dobry,</p><p>w załączniku faktura FV/2027/03/4418 na kwotę 184,50 zł. Termin płatności: 28.03.2027.
      Numer konta: 61 1090 1014 0000 0712 1981 2874.</p><p>Numer klienta 4471182293</p><p>${link('Wypisz się')}</p>`,
  },
  {
    about: 'an English article on hotels',
    subject: 'Ten hotels worth the detour',
    html: `<h1>Ten hotels worth the detour</h1><p>Published 14 March 2027, 8 min read. Late check-out, early check-in and quiet rooms: what 240
      guests told us. Two nights start at $180.</p><p>${link('Read the story')}</p>${ENGLISH_FOOTER}`,
  },
];
