/*
 * Builds messages in which several numbers, days or times compete, and states for each which cards
 * should come out of it. Short helpers turn plain texts into html and fill in the expected card,
 * so that a sample reads as its name, its subject and its lines. The same number can have
 * different results: 731905 is the code to find below a reference, but yields nothing as the
 * authorisation code of a receipt or the passcode of a meeting. The words around a number have to
 * decide, not its shape. All groups meet in one list at the end.
 */
import type { SampleMessage } from './sampleMessages';

/**
 * Each text becomes a paragraph of its own, with a line break before the next one, so a name and
 * its number can be kept apart by passing them as two arguments. The texts go in as html, without
 * escaping. That lets a sample break lines inside one paragraph, as the transfer does between its
 * number and its date, but a literal angle bracket has to be written as an entity, as in the
 * sender's line of the forwarded ticket.
 */
const lines = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('\n');
/**
 * Each argument is one row and its strings are the cells, so a name can stand above its value or
 * to the left of it. Two rows of two cells put "Reference" and "Sign-in code" above 20488116 and
 * 731905, while the receipt has "Authorisation code" and 731905 side by side. An empty string
 * still makes a cell: without the one in the schedule change, "Previous" and "New" would move one
 * column to the left of their days and times. The result is a string, to which the output of lines
 * can be added.
 */
const rows = (...cells: string[][]) =>
  `<table>${cells.map((row) => `<tr>${row.map((cell) => `<td>${cell}</td>`).join('')}</tr>`).join('\n')}</table>`;

/**
 * An empty list means that the message deserves no card. In a card, only the fields that a sample
 * names are compared, because the test uses toMatchObject, so the rest of a found card may be
 * anything. A field that is set to undefined still counts as named: the flight to Porto states its
 * arrivalTime that way, and a card that took 10:20, when the doors close, for the arrival would
 * fail.
 */
type Cards = SampleMessage['cards'];

/**
 * The cards come before the texts because the texts are a rest parameter, which has to be last.
 * Samples call this directly when neither code nor flight fits: for stays, for messages without a
 * card, and for the code in two groups, where the text has "7319 0528" and the expected code is
 * 73190528, without the space. A sample that needs a table is written out as an object instead,
 * since everything passed here ends up in paragraphs.
 */
const message = (about: string, subject: string, cards: Cards, ...texts: string[]): SampleMessage => ({
  about,
  subject,
  html: lines(...texts),
  cards,
});

/**
 * Expects a single one-time code, 731905, so each sample built with it has to contain that number;
 * a message with another code goes through message. The other numbers are there to be passed over:
 * in the sample with the sort code, 20-48-81 and 20488116 both come before "enter 731905". The
 * code is expected bare, which means that "H-731905" has to lose its letter and its hyphen. Where
 * an old code is named first, as in "Der Code 204881 ist abgelaufen", the later one counts.
 */
const code = (about: string, subject: string, ...texts: string[]) =>
  message(about, subject, [{ kind: 'otp', code: '731905' }], ...texts);

/** Messages with several numbers, one of which is the code. */
const CODES: SampleMessage[] = [
  code(
    'an English reference',
    'Sign in',
    'Reference: 20488116',
    'Your verification code is 731905.',
    'Ltd, 1188 Pier Rd',
  ),
  code(
    'a French reference',
    'Connexion',
    'Référence : 20488116',
    'Votre code de vérification est le 731905.',
  ),
  code('a Spanish reference', 'Acceso', 'N.º de referencia 20488116', 'Tu código de verificación es 731905.'),
  code('an Italian reference', 'Accesso', 'Riferimento: 20488116', 'Il tuo codice di verifica è 731905.'),
  code('a Polish reference', 'Logowanie', 'Numer zgłoszenia: 20488116', 'Twój kod weryfikacyjny to 731905.'),
  code('a Turkish reference', 'Giriş', 'Referans no: 20488116', 'Doğrulama kodunuz 731905.'),
  code('a Russian reference', 'Вход', 'Номер обращения: 20488116', 'Ваш код подтверждения: 731905'),
  code('a Chinese reference', '登录', '业务编号：20488116', '您的验证码是 731905，10分钟内有效。'),
  code('a Japanese reference', 'ログイン', '受付番号：20488116', '認証コード：731905'),
  code('a Korean reference', '로그인', '접수번호: 20488116', '인증번호는 731905 입니다.'),
  code(
    'a Danish customer number',
    'Bekræft din konto',
    'Kundenummer 20488116',
    'Din bekræftelseskode er 731905.',
  ),
  code(
    'the number of a card',
    'Your purchase',
    'Your one-time passcode for the payment with the card ending in 2048 is 731905.',
  ),
  code(
    'the number of an account',
    'Freigabe',
    'Für die Überweisung auf Konto 20488116 lautet Ihre TAN: 731905',
  ),
  code('an order that it is for', 'Almost there', 'Use this code to confirm your order 20488116:', '731905'),
  code('an old code', 'New code', 'Your previous code 204881 no longer works.', 'Your new code: 731905'),
  code('a German old code', 'Neuer Code', 'Der Code 204881 ist abgelaufen. Ihr neuer Code lautet 731905.'),
  code('a Russian old code', 'Новый код', 'Код 204881 больше не действует. Новый код: 731905.'),
  code('a code below a greeting', 'Your sign-in code', 'Hi Alice,', '731905', 'Type this code into the app.'),
  code('a code that opens its sentence', 'Sign in', '731905 is your Harbour code. Ref. 2048'),
  code(
    'a name that other codes share',
    'Finish signing up',
    'Enter this confirmation code within 20 minutes:',
    '731905',
  ),
  {
    about: 'two numbers below their names',
    subject: 'Sign in',
    html: rows(['Reference', 'Sign-in code'], ['20488116', '731905']),
    cards: [{ kind: 'otp', code: '731905' }],
  },
  code('the initial of its sender', 'Sign in', 'H-731905 is your Harbour verification code.'),
  code('a person who sends another code', 'Re: Help', 'Sorry! Please try this code instead: 731905'),
  code(
    'a sort code',
    'Verify your payee',
    'Sort code 20-48-81, account 20488116.',
    'To go on, enter 731905.',
  ),
  message(
    'a code in two groups of four',
    'Sign in',
    [{ kind: 'otp', code: '73190528' }],
    'Your code is 7319 0528.',
  ),
];

/** Previews as the message list shows them: the whole text in one line. */
const PREVIEWS: SampleMessage[] = [
  code(
    'a preview with a greeting',
    'Sign in',
    'Hi Alice, 731905 Type in this code to confirm that it is you. The Harbour team',
  ),
  code(
    'a preview with its heading',
    'Sign in',
    'Use this code Hi Alice, 731905 is your code to sign in to Harbour.',
  ),
  code(
    'a preview with a reference',
    'Sign in',
    'Reference: 20488116 Enter the code below to open your file. 731905 The code is valid until',
  ),
  message(
    'a preview of a booking',
    'Rezervasyon',
    [],
    'Sayın Alice Hart, rezervasyon kodunuz: R4T9PL Rezervasyon tarihi: 2 Ocak',
  ),
];

/** Messages with several numbers, none of which is a code. */
const OTHER_NUMBERS: SampleMessage[] = [
  message(
    'a code that has expired',
    'Too late',
    [],
    'The code 204881 has expired. Please ask for a new one.',
  ),
  message(
    'a code of a shape that we do not read',
    'Sign in',
    [],
    'Your code: QKZX-TRMB',
    'Call 0800 204881.',
  ),
  {
    about: 'a receipt',
    subject: 'Receipt',
    html: rows(['Authorisation code', '731905'], ['Card', '**** 2048'], ['Total', '$42.50']),
    cards: [],
  },
  message(
    'a password that was changed',
    'New password',
    [],
    'We never ask for a login code.',
    '1188 Pier Road, Suite 2048',
  ),
  message(
    'the address of a company',
    'Verify your e-mail',
    [],
    'Your code is in the attached picture.',
    'Pinewood Holdings of Greater Brandenburg Ltd, 20488 Berlin',
  ),
  message('a parking zone', 'Parking', [], 'Zone code: 73190', 'Zone 2048, until 12:10'),
  message('a German customer', 'Willkommen', [], 'Kundennummer 20488116', 'Die PIN kommt mit der Post.'),
  message('a French shop', 'Reçu', [], 'Code commerçant : 73190', 'Merci de votre visite.'),
  message('a call', 'Planning', [], 'Meeting ID: 204 8811 6731', 'Passcode: 731905'),
  message('a gift card', 'A gift for you', [], 'Gift card 2048 8116 7319 0528', 'PIN: 7319'),
  message('a key box', 'Your flat', [], 'The key box hangs by the front door. The code is 7319.'),
  message(
    'a transfer above a warning',
    'Transferencia',
    [],
    'Código de operación: 20488116<br>Fecha: 04/03/2027',
    'Nunca te pediremos códigos de un solo uso.',
  ),
  message('a delivery point', 'Facture', [], 'Code point de livraison', '20488116', 'Votre mot de passe'),
  message('a Hindi customer', 'बिल', [], 'उपभोक्ता कोड: 20488116<br>तिथि: 18/03/2027', 'ओटीपी साझा न करें।'),
  message('a Korean agent', '보험', [], '설계사 코드: 204881', '앱에서 로그인 후 가능합니다.'),
  message('a Norwegian invoice', 'Faktura', [], 'KID-kode: 20488116', 'Logg inn på Min side.'),
  message('a Czech price list', 'Objednávka', [], 'Čaj zelený, kód 204881 .... 178 Kč'),
  message('an Italian subscriber', 'Abbonamenti', [], 'Il tuo codice abbonato: 48213', 'Posto: fila G'),
  message('a booking with a PIN', 'Your dates', [], 'Confirmation number 2048.811.673 · PIN 7319'),
  message(
    'a hospital',
    'Promemoria',
    [],
    'Codice prenotazione: 2048811673. Porti la tessera.',
    'Tel. 800 731 905',
  ),
];

/**
 * Adds the kind, so that a sample names only the fields it is about. As card is typed as a plain
 * object, the compiler does not check the names of these fields, and a misspelt one shows up when
 * the test runs. Days and times are expected as the text writes them, such as "10 avril 2027" or
 * "10:40 AM", but a flight number without its space: "HB 31" becomes HB31. In the first sample
 * 10:40 is the old time, so 08:15 and 09:50 are expected from the same sentence.
 */
const flight = (about: string, subject: string, card: object, ...texts: string[]) =>
  message(about, subject, [{ kind: 'flight', ...card }], ...texts);

/** Messages with several days and times, some of which belong to the journey. */
const JOURNEYS: SampleMessage[] = [
  flight(
    'a flight that leaves earlier',
    'Your flight time has changed',
    { flightNumber: 'HB31', dateText: '9 April 2027', departureTime: '08:15', arrivalTime: '09:50' },
    'Flight HB 31 from Oslo (OSL) to Berlin (BER) on 9 April 2027, scheduled at 10:40, will now depart at 08:15 and arrive at 09:50.',
  ),
  flight(
    'a French flight on another day',
    'Votre vol',
    { dateText: '10 avril 2027', departureTime: '08:15' },
    'Votre vol HB 31 Paris (CDG) – Oslo (OSL) initialement prévu le 9 avril 2027 à 10:40 est reporté au 10 avril 2027 à 08:15.',
  ),
  flight(
    'a Russian flight on another day',
    'Ваш рейс',
    { dateText: '10 апреля 2027', departureTime: '08:15' },
    'Рейс HB 31 Москва (SVO) – Казань (KZN) перенесён с 9 апреля 2027 10:40 на 10 апреля 2027 08:15. Код брони R4T9PL',
  ),
  flight(
    'the flight in place of a cancelled one',
    'Your journey',
    { flightNumber: 'HB35', dateText: '10 April 2027', departureTime: '08:15' },
    'Your flight HB 31 on 9 April 2027 at 10:40 was cancelled.',
    'We rebooked you: flight HB 35, OSL – BER, 10 April 2027, 08:15.',
  ),
  flight(
    'the flight in place of the one in the subject',
    'Votre vol HB 31 est annulé',
    { flightNumber: 'HB35', dateText: '13 avril 2027', departureTime: '08:15' },
    'Votre vol HB 31 du 9 avril 2027 à 10:40 est annulé.',
    'Vol HB 35 Paris (CDG) – Oslo (OSL)<br>Mardi 13 avril 2027<br>Départ 08:15',
  ),
  flight(
    'the day from which one can check in',
    'Rezerwacja',
    { dateText: '09.04.2027', departureTime: '10:40' },
    'Lot HB 31, Gdańsk (GDN) - Oslo (OSL)<br>Data: 09.04.2027<br>Wylot: 10:40',
    'Odprawa online od 10.03.2027.',
  ),
  flight(
    'a check-in that opens at the hour of the flight',
    'Buchung',
    { dateText: '09.04.2027', departureTime: '10:40' },
    'Datum: 09.04.2027<br>Flug HB 31<br>Hamburg (HAM) – Oslo (OSL)<br>Abflug 10:40',
    'Online-Check-in ab 07.04.2027, 10:40 Uhr.',
  ),
  flight(
    'a strike on other days',
    'Votre vol',
    { dateText: '9 avril 2027', departureTime: '10:40' },
    'Une grève est prévue du 8 au 10 avril 2027. Votre vol est maintenu :',
    'HB 31 Paris (CDG) – Oslo (OSL)<br>Vendredi 9 avril 2027, départ 10:40',
  ),
  {
    about: 'a row of times above a row of airports',
    subject: 'Itinerary',
    html: rows(['10:40 AM', '12:15 PM'], ['Oslo (OSL)', 'Berlin (BER)']) + lines('Flight HB 31'),
    cards: [{ kind: 'flight', departureTime: '10:40 AM', arrivalTime: '12:15 PM' }],
  },
  message(
    'journeys at a discount',
    'Fırsatlar',
    [],
    "Otellerde %25'e varan indirim! Giriş 1 Eylül, çıkış 8 Eylül.",
    'Kod: YAZ2027',
  ),
  flight(
    'a gate',
    'Bordkarte',
    { flightNumber: 'HB31', departureTime: '10:40' },
    'Boarding 10:05, Gate A22<br>HAM<br>OSL<br>10:40<br>12:15<br>HB31, Buchung R4T9PL',
  ),
  message(
    'flights that friends think about',
    'Lisbon?',
    [],
    'STN to LIS on the Thursday is 84 quid if we take the 06:55. Flights go up every day!',
  ),
  message(
    'a stay that is cancelled in the text',
    'Votre réservation',
    [],
    'Votre réservation a été annulée.',
    'Hôtel du Lac<br>Arrivée : 9 avril 2027<br>Départ : 11 avril 2027',
  ),
  {
    about: 'old and new times side by side',
    subject: 'Schedule change',
    html:
      rows(
        ['', 'Previous', 'New'],
        ['Date', '9 April 2027', '10 April 2027'],
        ['Departure', '10:40', '08:15'],
        ['Arrival', '12:15', '09:50'],
      ) + lines('Flight HB 31, OSL – BER'),
    cards: [{ kind: 'flight', dateText: '10 April 2027', departureTime: '08:15', arrivalTime: '09:50' }],
  },
  flight(
    'the opening of the check-in',
    'Bald geht es los',
    { dateText: '09.04.2027', departureTime: '10:40' },
    'Der Check-in für Flug HB 31 öffnet am 08.04.2027 um 10:40 Uhr.',
    'Hamburg (HAM) – Oslo (OSL), 09.04.2027, 10:40 Uhr. Boarding 10:05 Uhr.',
  ),
  flight(
    'a payment that is due',
    'Your booking is on hold',
    { dateText: '9 April 2027', departureTime: '10:40' },
    'Please pay by 4 February 2027, 23:59.',
    'Flight HB 31, OSL – BER, 9 April 2027, 10:40',
  ),
  flight(
    'a passport and the day of issue',
    'Biglietto',
    { dateText: '9 aprile 2027', departureTime: '10:40', arrivalTime: '13:05' },
    'Data di emissione: 01/02/2027. Passaporto valido fino al 04/08/2028.',
    'Volo HB 31, 9 aprile 2027<br>Roma (FCO)<br>10:40<br>Oslo (OSL)<br>13:05',
  ),
  flight(
    'a ticket that a friend forwards',
    'Fwd: Your ticket',
    { dateText: '9 April 2027', departureTime: '10:40', arrivalTime: '12:15' },
    'Dinner at 20:30 before you fly?',
    'From: Harbour Air &lt;info@air.example&gt;<br>Date: Sun, 31 Jan 2027 at 18:42<br>Subject: Your ticket',
    'Flight HB 31<br>9 April 2027<br>Departure 10:40<br>Arrival 12:15<br>Booking reference R4T9PL',
  ),
  flight(
    'a Japanese flight',
    'ご予約確認',
    { from: 'HND', to: 'CTS', dateText: '2027年4月9日', departureTime: '10:40', arrivalTime: '12:15' },
    '購入日：2027年2月1日',
    '便名 HB 31<br>2027年4月9日(金)<br>東京(HND)<br>10:40発<br>札幌(CTS)<br>12:15着',
  ),
  {
    about: 'a table with its names in one row',
    subject: 'Itinerary',
    html:
      rows(['Date of issue', '01-Feb-2027'], ['PNR', 'R4T9PL']) +
      rows(
        ['Date', 'From', 'To', 'Flight', 'Departs', 'Arrives'],
        ['09-Apr-2027', 'Oslo (OSL)', 'Berlin (BER)', 'HB 31', '10:40', '12:15'],
      ),
    cards: [{ kind: 'flight', dateText: '09-Apr-2027', departureTime: '10:40', arrivalTime: '12:15' }],
  },
  flight(
    'a time that follows in another sentence',
    'Reminder',
    { departureTime: '10:40', arrivalTime: undefined },
    'Your flight HB 31 to Porto leaves on 9 April 2027 at 10:40. Doors close at 10:20. Booking code R4T9PL',
  ),
  message(
    'a stay whose hours have their limits',
    'Your apartment',
    [{ kind: 'stay', checkin: '9 April 2027', checkout: '11 April 2027' }],
    'Check in online before 2 April 2027.',
    'Check-in is from 15:00 on 9 April 2027. Check-out is by 11:00 on 11 April 2027.',
  ),
  message(
    'the new days of a stay',
    'Ihre Umbuchung',
    [{ kind: 'stay', checkin: '16.04.2027', checkout: '18.04.2027' }],
    'Hotel Hafenblick',
    'Alte Anreise: 09.04.2027<br>Alte Abreise: 11.04.2027<br>Neue Anreise: 16.04.2027<br>Neue Abreise: 18.04.2027',
  ),
  message(
    'the days of a stay beside its deadlines',
    'Votre réservation',
    [{ kind: 'stay', checkin: '9 avril 2027', checkout: '11 avril 2027', nights: 2 }],
    'L’enregistrement en ligne ouvre le 8 avril 2027.',
    'Arrivée : vendredi 9 avril 2027 à partir de 15h<br>Départ : dimanche 11 avril 2027 avant 11h<br>2 nuits',
    'Annulation gratuite jusqu’au 7 avril 2027.',
  ),
];

/**
 * A new group is tested only once it is spread into this list. The groups are sorted by what the
 * messages are like and not by their result: previews and journeys also hold samples without a
 * card, such as the booking code in Turkish, the friends' talk about flights and the cancelled
 * stay. Each entry therefore has to carry its own cards, even if the list is empty. The order does
 * not matter to the result, as each message is examined by itself, and the about text tells them
 * apart in the names of the tests.
 */
export const MIXED_MESSAGES = [...CODES, ...PREVIEWS, ...OTHER_NUMBERS, ...JOURNEYS];
