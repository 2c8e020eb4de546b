/*
 * Holds two lists that check each other: ordinary messages that should give no card despite their
 * numbers, codes and links, and clear ones in which a stated card should be found beside something
 * similar. Both are built from the same helpers, and the clear ones get their cards added on top.
 * Some details occur in both lists. The customer number 4471182293 stands near the name DHL in a
 * shop's newsletter, where nothing may be found, and again above a real shipment, where 7712345678
 * is the parcel. A rule that is loosened for one list can therefore break the other.
 */
import type { SampleMessage } from './sampleMessages';

/**
 * The text serves twice, as the label and, encoded, as the last part of the address, so links with
 * different labels also have different addresses. Encoding is needed for labels with spaces or
 * letters beyond ASCII: "Log in" becomes Log%20in, and a double quote could not end the attribute
 * early. The label itself goes in as html, without escaping. No paragraph is put around the link,
 * which lets it stand inside a sentence, as in the invitation of the German club, or be passed to
 * message as a text of its own.
 */
const link = (text: string) =>
  `<a href="https://mail.sender.example/${encodeURIComponent(text)}">${text}</a>`;
/**
 * What should stand apart goes into separate arguments, and what belongs together into one. "Ihr
 * Code für die Anmeldung:" and 604118 are two paragraphs, so the code has to be found below the
 * words that announce it, while the three lines of the address under it share one paragraph and
 * are divided by line breaks in the html. The running club likewise joins its three links with
 * spaces in a single text. Nothing is escaped here, because the links made by the other helpers
 * have to arrive as html.
 */
const lines = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('\n');
/**
 * Puts several links into one paragraph with a bar between them, the way menus and footers have
 * them: "Log in" and "Unsubscribe" give two links and one bar. Labels such as "Log in" or "Track
 * order" name things to do, yet in such a row they should not lead to a card. The button that
 * counts is passed through link alone, as "Join Harbour" is above its footer. Since map also hands
 * over the index, link must keep to one parameter, or a second one would receive the position of
 * the label.
 */
const row = (...labels: string[]) => `<p>${labels.map(link).join(' | ')}</p>`;

/**
 * Leaves out the cards because the test compares the result for these messages with an empty list
 * and reads nothing but about, subject and html. A message of this type does not fit into a list
 * of SampleMessage until tell has added its cards, so the compiler keeps the two lists apart. If
 * an ordinary message turns out to deserve a card, it has to move to CLEAR_MESSAGES and state that
 * card there. Derived with Omit, the type follows any other change to SampleMessage.
 */
type PlainMessage = Omit<SampleMessage, 'cards'>;
/**
 * There is no parameter for cards here, unlike in the helper of the same name in mixedMessages.ts,
 * so the third argument is already the first paragraph. The subject is not copied into the html.
 * The test hands it over separately, and some of what might mislead stands there alone, such as
 * "Invoice for FedEx shipping supplies" or "Re: Code review". The about text is no part of the
 * message and only names the test. A sample may consist of one short paragraph, as the Polish
 * discount does, where 482913 follows a word for a code but is no code to sign in with.
 */
const message = (about: string, subject: string, ...texts: string[]): PlainMessage => ({
  about,
  subject,
  html: lines(...texts),
});

/** Messages with numbers, codes, journeys and links, but without anything that deserves a card. */
export const ORDINARY_MESSAGES: PlainMessage[] = [
  message(
    'a shop that sends with a parcel service',
    'New in: linen for summer',
    'Free delivery with DHL from 49 EUR. Questions? Call our hotline: 0301234567.',
    'Customer number 4471182293',
    row('Shop now', 'My account', 'Log in', 'Track order', 'Unsubscribe'),
  ),
  message(
    'a German invoice for goods that were sent',
    'Rechnung zu Ihrer Lieferung',
    'Der Versand erfolgte mit DHL.',
    'Kundennummer 4711002288<br>Vertragskonto 2001133771<br>Artikel 4006381333 Lampe, 48,00 EUR',
    row('Datenschutz', 'Anmelden'),
  ),
  message(
    'a Russian shop',
    'Ваш чек',
    'Доставка СДЭК бесплатно от 3000 ₽.',
    'ИНН 7707083893, договор 5021377741. Электронная почта: shop@sender.example',
    'Чек 20270314104511',
  ),
  message(
    'an American invoice',
    'Invoice for FedEx shipping supplies',
    'Account 510087641234, invoice 884120091177. Packages of 100 labels.',
  ),
  message(
    'a report on visitors',
    'Your weekly site report',
    'Analytics property, tracking ID: UA-12345678-1. Conversions went up.',
  ),
  message(
    'a parcel whose number is still to come',
    'Your order is being packed',
    'Your tracking number follows on 2027-03-14.',
  ),
  message(
    'a club',
    'Spring at the running club',
    'New members meet on Saturday at 10:00 at the race track. Bring water.',
    `${link('Join us on Instagram')} ${link('Our track record')} ${link('Track your fitness')}`,
  ),
  message(
    'a band',
    'Our new album is out',
    'Eleven songs, out on Friday.',
    `${link('Listen to the first track')} ${link('Soundtrack')} ${link('Join our fan club')}`,
    row('Instagram', 'Unsubscribe'),
  ),
  message(
    'a newspaper',
    'The morning briefing',
    'Parliament votes today. Three things to know before 9:00.',
    row('Log in', 'Preferences', 'Privacy policy', 'Unsubscribe'),
  ),
  message(
    'a bank that advertises',
    'Buy now, think later?',
    'Split any purchase.',
    `${link('Pay in 3')} ${link('Activate your discount')}`,
    row('Log in', 'Terms', 'Unsubscribe'),
  ),
  message(
    'an airline that advertises',
    'Flights from New York',
    'JFK - LAX from $99<br>JFK - MIA from $79<br>Offer ends Sunday 23:59.',
    row('Manage booking', 'Check-in', 'Unsubscribe'),
  ),
  message(
    'a German airline that advertises',
    'Flüge in den Frühling',
    'FRA – LIS ab 49 €<br>MUC – BCN ab 59 €<br>Buchbar bis 14.03., 23:59 Uhr.',
    row('Buchung verwalten', 'Newsletter abbestellen'),
  ),
  message('a list of fares', 'Flight deals', 'LHR – LIS £29<br>LGW – FCO £34', 'Book until 23:59.'),
  message(
    'a change of office',
    'From CEO to CTO',
    'The move from CEO to CTO, 10:45, main hall. Boarding of new colleagues follows.',
  ),
  message('a flying school', 'Flight school hours', 'Open SAT - SUN, 10:00 to 17:30. First lesson free.'),
  message(
    'a friend on holiday',
    'Greetings from Rome',
    'The flight was fine, the hotel is lovely. We eat at 20:30 every day and sleep until ten.',
  ),
  message(
    'an alert of a build',
    'Build 48213 failed',
    'Build 48214 failed with exit code 1370. See the log of step 5021 for the error code 4829.',
  ),
  message(
    'a review of code',
    'Re: Code review',
    'I left comments on code change 48213, please log in to see them.',
  ),
  message(
    'a discount by a word',
    'A little something for you',
    'Use code SPRING20 for 20% off your next order.',
    row('Shop now', 'Unsubscribe'),
  ),
  message('a discount by a number', 'Your gift', 'Enter code 482913 at checkout and save.', 'Until Sunday.'),
  message('a welcome', 'Welcome!', 'Your code: WELCOME5', 'It is good for one free coffee.'),
  message('a French discount', 'Un cadeau pour vous', 'Votre code promo : 482913, soit 10 % de remise.'),
  message('a Spanish discount', 'Un regalo', 'Tu código de descuento: 482913. Solo hasta el domingo.'),
  message(
    'an Italian discount',
    'Un regalo per te',
    'Il tuo codice sconto è 482913, valido fino a domenica.',
  ),
  message('a Polish discount', 'Prezent', 'Twój kod rabatowy: 482913'),
  message('a Japanese discount', 'クーポンのお知らせ', 'クーポンコード：482913'),
  message(
    'an address with its postal code',
    'We have moved',
    'Please note our new address. The dress code stays the same, and so does the code of the door.',
    'Sender GmbH<br>Lange Straße 12<br>10115 Berlin',
  ),
  message('an American address', 'New office', 'Area code and phone stay. Find us in Springfield, IL 62704.'),
  message('a French form', 'Votre dossier', 'Merci de vérifier : code postal 75011, ville Paris.'),
  message('a Turkish address', 'Adresiniz', 'Posta kodu 34394, İstanbul.'),
  message(
    'an invitation to a call',
    'Planning',
    'Join by phone or browser. Meeting ID: 845 1234 5678<br>Passcode: 482913',
  ),
  message(
    'a Turkish newsletter',
    'Bahar geldi',
    'Yeni ürünler mağazada.',
    `${link("Bizi Instagram'da takip et")}`,
    row('Giriş yap', 'Abonelikten çık'),
  ),
  message(
    'a Japanese newsletter',
    '今週のおすすめ',
    '春の新作が入りました。',
    row('詳細を確認', 'ログイン', '配信停止'),
  ),
  message(
    'a French newsletter',
    'Les nouvelles du quartier',
    'Le marché ouvre samedi à 8:00.',
    `${link('Nous suivre sur Facebook')}`,
    row('Se connecter', 'Se désabonner'),
  ),
  message(
    'an Italian museum',
    'Il museo da casa',
    'Una visita tra le sale, con nuove opere.',
    row('Mappa interattiva', 'Pagamento sicuro', 'Accedi', 'Annulla iscrizione'),
  ),
  message(
    'a hotel that advertises',
    'Early summer at the lake',
    'Our hotel opens on 12. März. Arrival any day, breakfast included, from 89 € a night.',
    row('Manage booking', 'Unsubscribe'),
  ),
  message(
    'advice of a bank',
    'Stay safe',
    'Never share your PIN or one-time codes. In 2026 we blocked 48213 attempts.',
    row('Log in', 'Unsubscribe'),
  ),
  message(
    'numbers of readers',
    'Your week',
    'Your code snippet got 4821 views.',
    row('Log in', 'Unsubscribe'),
  ),
  message(
    'a concert',
    'Your tickets',
    'Doors open at 19:30. Row 12, seats 4821 and 4822. Show this code at the door.',
  ),
  message(
    'a boiler',
    'The heating',
    'It shows code E4 since Monday. Customer care 0800 123456, model 48291.',
  ),
  message('a mother', 'Re: keys', 'The gate code is 4829, and the key is under the mat. Kisses, Mum'),
  message('French points', 'Vos points', 'Vous avez 48213 points. Votre code ne change pas.'),
  message('a Spanish gift', 'Promoción', 'Usa el código 482133 y ahorra en tu compra.'),
  message('a Russian gift', 'Подарок', 'Введите код 482133 и получите подарок'),
  message('an alert of a server', 'web-12 is slow', 'HTTP code 5031 was returned 48213 times.'),
  message(
    'a donation',
    'Danke!',
    'Spendenkonto 1234567890. Die Pakete erreichen 2000 Familien, auch dank DHL.',
  ),
  message(
    'a German club',
    'Einladung zur Versammlung',
    `Am 12. März um 19:30 Uhr im Vereinsheim. ${link('Jetzt Platz sichern')}`,
    row('Login', 'Datenschutz'),
  ),
  message(
    'a Dutch newsletter',
    'Lente!',
    'Gratis bezorging met DHL vanaf € 30. Bel 0201234567.',
    row('Inloggen', 'Uitschrijven'),
  ),
  message('news about parcels', 'Paketpreise steigen', 'DHL zählt im Jahr mehr als 1800000000 Sendungen.'),
  message(
    'a search for hotels',
    'Hotels in Oslo',
    'Check-in 12 March 2027, check-out 14 March 2027. 148 hotels found.',
    row('See hotels', 'Unsubscribe'),
  ),
  message(
    'a watched price',
    'Price alert: OSL to LIS',
    'The flight OSL-LIS on 12 March is down to 1 299 kr. It leaves at 07:20.',
  ),
  message('a Portuguese bill', 'Fatura da luz', 'Código do cliente: 48291337. Vencimento 12/03/2027.'),
  message('a Japanese shop', 'ポイントのお知らせ', '現在のポイントは48291です。会員コードは変わりません。'),
  message('a television', 'New device?', 'Enter the code on your screen. 4829 films are waiting.'),
  message('a licence', 'Your licence', 'Your licence code: AB12CD34. Install and enter it.'),
  message('shares of airlines', 'Markets', 'Airline shares rose: UAL - DAL up 3 % at 10:45.'),
  message('a Japanese restaurant', '春のお料理', `ご予約はお電話で。${link('メニューを確認する')}`),
];

/**
 * Takes the cards before the texts, which are a rest parameter, and adds them to what message
 * returns. Expected days keep the writing of the text: in the stay in digits the arrival is
 * "12.03.", without a year, although the departure is "14.03.2027". Flight numbers lose their
 * space, so "SK 1471" is expected as SK1471. A card may leave fields open, as the postal number
 * RB473124829GB does with its carrier. The stays at the end of the list come from rows of
 * language, text, arrival and departure, so another language needs just one more row.
 */
const tell = (
  about: string,
  subject: string,
  cards: SampleMessage['cards'],
  ...texts: string[]
): SampleMessage => ({
  ...message(about, subject, ...texts),
  cards,
});

/** Messages in which the part that matters stands beside something that resembles it. */
export const CLEAR_MESSAGES: SampleMessage[] = [
  tell(
    'a parcel beside a customer number',
    'Your parcel is on its way',
    [{ kind: 'parcel', carrier: 'DHL', trackingNumber: '7712345678' }],
    'Customer number 4471182293',
    'DHL Express shipment: 7712345678',
  ),
  tell(
    'a parcel of CDEK',
    'Посылка в пути',
    [{ kind: 'parcel', carrier: 'CDEK', trackingNumber: '1234567890' }],
    'Договор 5021377741.',
    'Номер отправления СДЭК: 1234567890',
  ),
  tell(
    'a postal number by its check digit',
    'Delivery update',
    [{ kind: 'parcel', trackingNumber: 'RB473124829GB' }],
    'It left the country this morning, as your customs account says: RB473124829GB',
  ),
  tell(
    'a code beside the code of an error',
    'Sign in again',
    [{ kind: 'otp', code: '604118' }],
    'Your last try ended with error code 5021. Your sign-in code is 604118.',
    row('Help center', 'Unsubscribe'),
  ),
  tell(
    'a code above an address',
    'Ihr Code',
    [{ kind: 'otp', code: '604118' }],
    'Ihr Code für die Anmeldung:',
    '604118',
    'Sender GmbH<br>Lange Straße 12<br>10115 Berlin',
  ),
  tell('a German code', 'Bestätigung', [{ kind: 'otp', code: '482133' }], 'Ihr Bestätigungscode: 482133'),
  tell(
    'a parcel that comes today',
    'Out for delivery',
    [{ kind: 'parcel', carrier: 'FedEx', trackingNumber: '123456789012' }],
    'Your FedEx package is arriving today.',
    '123456789012',
  ),
  tell(
    'a boarding pass with prices',
    'Boarding pass',
    [{ kind: 'flight', flightNumber: 'SK1471', from: 'OSL', to: 'CPH' }],
    'Flight SK 1471',
    'OSL → CPH 07:20 – 08:35, seat 12A',
    'Bags from 20 €',
  ),
  tell(
    'a link to sign in with',
    'Your sign-in link',
    [{ kind: 'action', intent: 'sign-in', label: 'Sign in' }],
    'Use this button to sign in. It works once.',
    link('Sign in'),
    row('Privacy policy', 'Unsubscribe'),
  ),
  tell(
    'an invitation to a team',
    'Bob invited you to Harbour',
    [{ kind: 'action', intent: 'accept', label: 'Join Harbour' }],
    'Bob would like to work with you.',
    link('Join Harbour'),
    row('Log in', 'Privacy policy', 'Unsubscribe'),
  ),
  tell(
    'an invoice above a footer',
    'Your invoice for March',
    [{ kind: 'action', intent: 'pay', label: 'Pay now' }],
    '$42.50 are due on 28 March.',
    link('Pay now'),
    row('Log in', 'Privacy policy', 'Unsubscribe'),
  ),
  tell(
    'an order to be followed',
    'Your order has shipped',
    [{ kind: 'action', intent: 'track', label: 'Track your order' }],
    'It will be with you on Tuesday.',
    link('Track your order'),
    row('Log in', 'Unsubscribe'),
  ),
  tell(
    'a small airport beside the number of its flight',
    'Your flight',
    [{ kind: 'flight', flightNumber: 'NW12', from: 'QQX', to: 'OSL' }],
    'Flight NW 12, QQX - OSL, 07:20',
  ),
  tell(
    'a German flight by its month',
    'Ihre Reise',
    [{ kind: 'flight', from: 'FRA', to: 'LIS', dateText: '12. März 2027' }],
    'Ihr Flug LH 1170 am 12. März 2027: FRA – LIS, 09:15 Uhr. Extras ab 12 €.',
  ),
  ...(
    [
      ['German', 'Hotel am See. Anreise: 12. März, Abreise: 14. März.', '12. März', '14. März'],
      ['German in digits', 'Hotel am See. Anreise: 12.03., Abreise: 14.03.2027.', '12.03.', '14.03.2027'],
      [
        'French',
        'Hôtel du Lac. Arrivée : 12 mars 2027. Départ : 14 mars 2027.',
        '12 mars 2027',
        '14 mars 2027',
      ],
      [
        'Italian',
        'Hotel Lago. Arrivo: 12 marzo 2027, partenza: 14 marzo 2027',
        '12 marzo 2027',
        '14 marzo 2027',
      ],
      [
        'Spanish',
        'Hotel Lago. Llegada: 12 de marzo de 2027. Salida: 1 de abril',
        '12 de marzo de 2027',
        '1 de abril',
      ],
      ['Turkish', 'Otel. Giriş: 12 Mayıs 2027, çıkış: 14 Mayıs 2027', '12 Mayıs 2027', '14 Mayıs 2027'],
      ['Polish', 'Hotel. Zameldowanie: 12 września, wymeldowanie: 14 września', '12 września', '14 września'],
    ] as const
  ).map(([language, text, checkin, checkout]) =>
    tell(`a stay in ${language}`, '', [{ kind: 'stay', checkin, checkout }], text),
  ),
];
