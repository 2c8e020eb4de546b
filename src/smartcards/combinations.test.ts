/*
 * Runs whole messages through `detectSmartCards` and compares the cards that come out, often only
 * their kinds. Small builders make paragraphs and tables, and the tests multiply sentences, labels
 * and orders into messages with them. Most checks keep just the messages with a wrong result and
 * expect none to be left, so a failure prints their HTML. Several tests end with a counterexample,
 * which shows that a rule does not reach too far.
 */
import { expect, test } from 'vitest';
import { detectSmartCards } from './detectSmartCards';

/**
 * What one message shows, others may show in another language, under another label or in another place. Each test
 * combines them, and lists the combinations that go wrong.
 */

const lines = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('\n');
/**
 * Each argument is one row and each string one cell, so a label and its value are neighbours in a
 * row. Text goes in unescaped.
 */
const rows = (...cells: string[][]) =>
  `<table>${cells.map((row) => `<tr>${row.map((cell) => `<td>${cell}</td>`).join('')}</tr>`).join('\n')}</table>`;
/**
 * Keeps the order of the cards, so `[0]` is the kind shown first and is undefined when there is no
 * card.
 */
const readKinds = (subject: string, html: string) =>
  detectSmartCards({ subject, html }).map(({ kind }) => kind);
/** The preview of a message has all of its lines in one. */
const joinLines = (html: string) => html.replace(/<[^>]*>/g, ' ').replace(/\s+/g, ' ');

/**
 * The two flights differ in number, day and times, so a result shows which one was read. Neither
 * table has a word for "flight"; the tests add it where they need it.
 */
const OLD_FLIGHT = rows(['NW 482', '12.03.2027'], ['Oslo (OSL)', '07:20'], ['Berlin (BER)', '08:55']);
const NEW_FLIGHT = rows(['NW 486', '13.03.2027'], ['Oslo (OSL)', '09:20'], ['Berlin (BER)', '10:55']);

test('a cancelled flight has no card, wherever the message says so', () => {
  const sentences = [
    'We had to cancel your flight NW 482.',
    'leider mussten wir Ihren Flug NW 482 annullieren.',
    'Ihr Flug NW 482 kann leider nicht durchgeführt werden.',
    'Votre vol NW 482 est annulé.',
    'Hemos tenido que cancelar tu vuelo NW 482.',
    'Informamos o cancelamento do voo NW 482.',
    'Il volo NW 482 è stato annullato.',
    'Uw vlucht NW 482 gaat niet door.',
    'Ditt flyg NW 482 är tyvärr inställt.',
    'Din flyafgang NW 482 er aflyst.',
    'Flygningen din NW 482 er innstilt.',
    'Lentosi NW 482 on peruttu.',
    'Musieliśmy odwołać Twój lot NW 482.',
    'Ваш рейс NW 482 отменён.',
    'ご予約の便 NW 482 は欠航となりました。',
    '航班 NW 482 因天气原因取消。',
    '항공편 NW 482 이 결항되었습니다.',
    'Unfortunately flight NW 482 is no longer operating.',
    'Ihr Flug NW 482 fällt wegen eines Streiks aus.',
    'Ihr Flug NW 482 findet nicht statt.',
    'Nous avons dû annuler votre vol NW 482.',
    'Su vuelo NW 482 ha sido anulado.',
    'Vi har tyvärr ställt in flyg NW 482.',
    'Lot NW 482 się nie odbędzie.',
    'Zborul dumneavoastră NW 482 a fost anulat.',
    'Η πτήση σας NW 482 ακυρώθηκε.',
    'Рейс NW 482 отменяется.',
    'Рейс NW 482 не відбудеться.',
  ];
  // The sentence stands once in front of the flight and once behind it: 28 sentences give 56
  // messages.
  const messages = sentences.flatMap((sentence) => [
    lines(sentence) + OLD_FLIGHT,
    OLD_FLIGHT + lines(sentence),
  ]);
  // Here a cell beside "Status" is all that tells of the cancellation, and the paragraph brings
  // the word "Flight" that the sentences above have themselves.
  for (const status of ['Cancelled', 'Annulliert', 'Inställt', 'Aflyst', '欠航'])
    messages.push(lines('Flight') + OLD_FLIGHT + rows(['Status', status]));
  // A card of any kind counts as wrong here. The subject names only the flight, so the
  // cancellation has to be read from the body.
  expect(messages.filter((html) => readKinds('NW 482', html).length > 0)).toEqual([]);
});

test('the flight in place of a cancelled one keeps its card', () => {
  const messages = [
    ['Your flight NW 482 has been cancelled.', 'We have rebooked you on this flight:'],
    ['Ihr Flug NW 482 wurde annulliert.', 'Ihr neuer Flug:'],
    ['Votre vol NW 482 est annulé.', 'Votre nouveau vol :'],
  ];
  for (const [cancelled = '', next = ''] of messages) {
    // Without the old table, the cancelled number stands only in the sentence; with it, two
    // complete flights compete.
    for (const old of ['', OLD_FLIGHT]) {
      const html = lines(cancelled) + old + lines(next) + NEW_FLIGHT;
      // The array has to match in length too, so a second card for the old flight would fail. The
      // number loses its space, while the date stays as written.
      expect(detectSmartCards({ html })).toMatchObject([
        { flightNumber: 'NW486', dateText: '13.03.2027', departureTime: '09:20' },
      ]);
    }
  }
  // Two flights on offer are a choice and not a new booking, so neither may get a card.
  const choice = NEW_FLIGHT + rows(['NW 490', '14.03.2027']);
  expect(readKinds('', `${lines('Flight NW 482 is cancelled. Choose a new one:')}${choice}`)).toEqual([]);
});

test('the conditions for cancelling leave a flight alone', () => {
  const conditions = [
    'If your flight has been cancelled, you get a refund.',
    'You can cancel within 24 hours.',
    'Wird Ihr Flug annulliert, erstatten wir den Preis.',
    'Kostenlose Stornierung Ihrer Buchung bis 10.03.2027.',
    'Si votre vol est annulé, appelez-nous.',
    'Om ditt flyg ställts in får du pengarna tillbaka.',
    'Если рейс отменён, звоните нам.',
    'Dacă zborul este anulat, primiți banii înapoi.',
    'Εάν η πτήση σας ακυρωθεί, καλέστε μας.',
    '欠航の場合は払い戻しいたします。',
    '결항 시 전액 환불됩니다.',
  ];
  const flight = lines('Flight') + OLD_FLIGHT;
  const messages = conditions.flatMap((text) => [lines(text) + flight, flight + lines(text)]);
  // Only the first card has to be the flight; others may follow. A message without cards is listed
  // as wrong as well.
  expect(messages.filter((html) => readKinds('Booking', html)[0] !== 'flight')).toEqual([]);
});

test('the numbers of a web address are no code, and its button stays', () => {
  // The digits stand in a parameter, in the path, and behind "code=" in an address without a
  // scheme.
  const addresses = [
    'https://mail.example/confirm?uid=48291337&token=9f8a7b',
    'https://mail.example/verify/482913',
    'mail.example/a?code=482913',
  ];
  // Subject, text of the button, and the words in front of the address. The third message even
  // says that a code expires, right before the digits.
  const messages = [
    ['Confirm your email address', 'Confirm email', 'Or copy this link into your browser:'],
    ['Passwort zurücksetzen', 'Passwort zurücksetzen', 'Falls der Button nicht funktioniert:'],
    ['Confirma tu correo', 'Confirmar correo', 'O copia este enlace. El código caduca hoy:'],
  ].flatMap(([subject = '', button = '', other = '']) =>
    addresses.map((address) => [
      subject,
      `${lines(subject)}<a href="https://mail.example/x">${button}</a>${lines(other, address)}`,
    ]),
  );
  // The template joins the kinds with commas, so a code beside the button gives "otp,action" and
  // fails.
  expect(messages.filter(([subject = '', html = '']) => `${readKinds(subject, html)}` !== 'action')).toEqual(
    [],
  );
});

test('a number with a label of its own is no code, neither in a table nor in a preview', () => {
  // Each sentence speaks of a PIN, a password or a code, but the number in the message belongs to
  // the label beside it.
  const sentences = [
    'Log in met je pincode',
    'Melden Sie sich mit Ihrem Passwort an',
    'Your PIN follows by post.',
    'Никому не сообщайте код из СМС.',
    'Never share your password or a one-time code.',
  ];
  const labels = ['Polisnr.', 'Zeichen', 'Cust. ref.', 'Docket', 'Л/с', 'Zählpunkt'];
  // Five sentences, six labels and four layouts make 120 messages. In the joined ones no cell or
  // paragraph separates the sentence from the number.
  const messages = sentences.flatMap((sentence) =>
    labels.flatMap((label) => [
      lines(sentence) + rows([label, '48291337']),
      rows([label, '48291337']) + lines(sentence),
      joinLines(lines(sentence, `${label}: 48291337 kWh`)),
      joinLines(lines(`${label}: 48291337 kWh`, sentence)),
    ]),
  );
  expect(messages.filter((html) => readKinds('Your bill', html).includes('otp'))).toEqual([]);
});

test('the PIN of a booking is no code for signing in', () => {
  // Each booking is read as paragraphs and as a single line, where the long number and the PIN
  // follow each other directly.
  const messages = [
    ['Your booking at Hotel Aurora', 'Confirmation number: 4829133720', 'PIN code: 4829'],
    ['Ihre Buchung ist bestätigt', 'Buchungsnummer: 4829133720', 'PIN-Code: 4829'],
    ['Votre réservation', 'Numéro de confirmation : 4829133720', 'Code PIN : 4829'],
    ['Uw boeking', 'Boekingsnummer: 4829133720', 'Pincode: 4829'],
  ].flatMap(([subject = '', ...texts]) => [
    [subject, lines(...texts)],
    [subject, joinLines(lines(...texts))],
  ]);
  expect(messages.filter(([subject = '', html = '']) => readKinds(subject, html).includes('otp'))).toEqual(
    [],
  );
  // A booking reference alone must not hide a code: "one-time" makes this PIN one for signing in.
  const signIn = lines('Booking reference K7PQ2M', 'Your one-time PIN is 482913.');
  expect(readKinds('View your booking', signIn)).toEqual(['otp']);
});

test('a name in front of a code may also be its sender, or what it is for', () => {
  // "Bill", "payment" and "invoice" could point to a receipt, and the code stands before its name
  // as well as after it.
  const messages = [
    'Harbour Pay: 482913 is your code.',
    'Hi Bill, your code is 482913.',
    'For the payment of your invoice, enter the code 482913. It expires in 5 minutes.',
    'Your code for the Harbour App: 482913',
    'Ihr Code für Ihr Konto: 482913',
    lines('Harbour Pay', '482913', 'Enter this code to sign in.', 'Never share it.'),
    lines('Harbour Pay', '482913', 'ist Ihr Bestätigungscode.'),
  ];
  expect(messages.filter((html) => readKinds('Sign in', html)[0] !== 'otp')).toEqual([]);
});

test.each([
  ['Код авторизации', ['Чек по операции', 'Спасибо за покупку'], 'Вход в личный кабинет'],
  ['Código de verificação', ['Nota fiscal eletrônica', 'Sua fatura'], 'Acesso à sua conta'],
])('"%s" is a code, unless it stands on a receipt', (name, receipts, subject) => {
  // The table stays the same in all three checks. As the last one finds the code, it is the
  // receipt, in the subject or in the text, that hides it.
  const code = rows(['Total', '99,90'], [name, '482913']);
  for (const receipt of receipts) {
    expect(readKinds(receipt, code)).toEqual([]);
    expect(readKinds('', lines(receipt) + code)).toEqual([]);
  }
  expect(readKinds(subject, code)).toEqual(['otp']);
});

test('"Fecha" is the day of a Spanish flight', () => {
  // The flight back has a "Fecha" of its own, a week later, which must not replace the day of the
  // first flight.
  const back = lines('Vuelta') + rows(['Fecha', '19/03/2027'], ['Vuelo', 'NW 483']);
  // Three labels, each with the date below the flight number and above it, make six messages.
  const days = ['Fecha', 'Fecha:', 'Fecha de salida'].flatMap((label) => [
    rows(['Vuelo', 'NW 482'], [label, '12/03/2027'], ['Madrid (MAD)', '07:20'], ['Roma (FCO)', '08:55']),
    rows([label, '12/03/2027'], ['Vuelo NW 482', ''], ['Madrid (MAD)', '07:20'], ['Roma (FCO)', '08:55']),
  ]);
  for (const html of days)
    expect(detectSmartCards({ html: html + back })).toMatchObject([{ dateText: '12/03/2027' }]);
});
