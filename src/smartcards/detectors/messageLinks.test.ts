/*
 * Checks which link of a message becomes its action card and which ones serve for managing a trip,
 * judged by label, address and order. The tables run one label at a time through
 * `detectActionLink`; the tests below them pass several links, where rank and position decide.
 */
import { expect, test } from 'vitest';
import { detectActionLink, findTripLinks } from './messageLinks';

/**
 * The address is made from the label, so links with different labels also differ in their address.
 * It is encoded because labels hold spaces and letters of many scripts, and it starts with https
 * because links with plain http are expected to be passed over.
 */
const link = (text: string, href = `https://a.example/${encodeURIComponent(text)}`) => ({ href, text });
/**
 * Keeps the order of the texts, which matters for links of equal rank. It passes no message text,
 * so the expected intent follows from the labels alone.
 */
const intentOf = (...texts: string[]) => detectActionLink(texts.map((text) => link(text)))?.intent;

// Near misses stand beside the hits. "подтверждение" is a noun with "ж" where the listed verb
// forms have "д", and "Log-in" is a spelling that the sign-in words lack. "Confirm with support"
// has a word of an intent, but "support" is boilerplate, and that wins. "Сбросить пароль" fits
// through "сброс* пароль", where `*` covers "ить".
test.each([
  ['Verify e-mail', 'confirm'],
  ['E-Mail bestätigen', 'confirm'],
  ['Подтвердите адрес', 'confirm'],
  ['подтверждение', undefined],
  ['メールアドレスを認証する', 'confirm'],
  ['Reset your password', 'reset-password'],
  ['Сбросить пароль', 'reset-password'],
  ['Choose a new password', 'reset-password'],
  ['Cambiar contraseña', 'reset-password'],
  ['비밀번호 재설정', 'reset-password'],
  ['Login', 'sign-in'],
  ['Log-in', undefined],
  ['Please log in', undefined],
  ['Your magic link', 'sign-in'],
  ['Se connecter', 'sign-in'],
  ['Войти', 'sign-in'],
  ['Join the team', 'accept'],
  ['Rejoindre', 'accept'],
  ['Принять приглашение', 'accept'],
  ['Check-in', 'manage-booking'],
  ['Check-inn', undefined],
  ['View my itinerary', 'manage-booking'],
  ['Управление бронированием', 'manage-booking'],
  ['Pay now', 'pay'],
  ['Payment details', undefined],
  ['Ödeme yap', 'pay'],
  ['Оплатить', 'pay'],
  ['Track parcel', 'track'],
  ['Volg je pakket', 'track'],
  ['배송 조회', 'track'],
  ['View order', 'view-order'],
  ["Visualizza l'ordine", 'view-order'],
  ['Статус заказа', 'view-order'],
  ['Confirm with support', undefined],
  ['Privacy policy', undefined],
  ['Track a parcel that has gone', undefined],
  [`Track ${'x'.repeat(35)}`, undefined],
])('"%s" asks to %s', (text, intent) => expect(intentOf(text)).toBe(intent));

// Lookalikes are judged for each intent: "offer" rules out "confirm" but not "accept", and
// "newsletter" rules out "accept" but not "confirm". "Live tracking" leaves "live ing" once
// "track" is removed, which names nothing that is delivered, while "refund" is in the list of
// ordered things. "注文を確認" contains the word for "confirm", but "を確認" without an account or address
// means having a look, so the lower-ranked "view-order" gets it.
test.each([
  ['Pay invoice', 'pay'],
  ['Pay in 3', undefined],
  ['Accept offer', 'accept'],
  ['Activate offer', undefined],
  ['Confirm newsletter subscription', 'confirm'],
  ['Join our newsletter', undefined],
  ['Track my refund', 'track'],
  ['Live tracking', undefined],
  ['注文を確認', 'view-order'],
])('"%s" asks to %s, unlike a label with similar words', (text, intent) =>
  expect(intentOf(text)).toBe(intent),
);

test('takes the most important link, and of two equal ones the first', () => {
  // "Pay now" comes first in the message, but "sign-in" stands before "pay" in the table of
  // intents, so rank beats position.
  expect(intentOf('Pay now', 'Sign in')).toBe('sign-in');
  // Both labels consist of "track" and a filler word, so neither is taken for another kind of
  // track, and position alone decides.
  expect(detectActionLink([link('Track this'), link('Track that')])?.label).toBe('Track this');
  // "Sign in" would outrank "Pay", but its address is plain http, so it drops out before rank
  // counts. The scheme is accepted in capitals, and `url` keeps the address as written, while
  // `host` is in lower case and has neither user nor port.
  expect(
    detectActionLink([link('Sign in', 'http://a.example'), link('Pay', 'HTTPS://User@Pay.Example:8/x')]),
  ).toEqual({
    kind: 'action',
    intent: 'pay',
    label: 'Pay',
    url: 'HTTPS://User@Pay.Example:8/x',
    host: 'pay.example',
  });
});

test('finds the links for managing a trip', () => {
  // "Online check-in" also fits the words for managing a booking and stands in front of the real
  // manage link, so the result shows that it isn't taken for both. The manage label has seven
  // words, more than "Track a parcel that has gone", which gets no action.
  const [checkin, manage] = [link('Online check-in'), link('Manage your booking in one place now')];
  // The second check-in link at the end must not replace the first.
  expect(findTripLinks([link('News'), checkin, manage, link('Check-in')])).toEqual({
    checkin: { url: checkin.href, label: checkin.text },
    manage: { url: manage.href, label: manage.text },
  });
  // The label "Check in" would fit, but its address is plain http. `toEqual` ignores keys whose
  // value is undefined, so a result with empty `checkin` and `manage` passes too.
  expect(findTripLinks([link('Check in', 'http://a.example'), link('x'.repeat(41))])).toEqual({});
});
