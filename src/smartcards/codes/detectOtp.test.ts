/*
 * Checks detectOtp from the outside, through the card it returns for a subject, a text and a date.
 * The tables go from codes that must be found, through numbers that must be left alone, to the
 * choice between several codes and the time of expiry. The last table guards the running time with
 * very long input. No state is shared between the cases, so they can run in any order.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { detectOtp } from './detectOtp';

/**
 * A message without a code gives null, which the optional chaining turns into undefined, so the
 * tables expect undefined for "no code".
 */
const codeIn = (text: string, subject?: string) => detectOtp({ subject, text })?.code;

// The Turkish row guards positions as well as words. JavaScript lowers "İ" to two code units, but
// detectOtp finds a number in the original text and cuts its surroundings out of the folded one,
// so folding must not shift anything. The Chinese row has a letter directly in front of the code,
// which the pattern forbids only for Latin, Cyrillic and Greek.
test.each([
  ['English', 'Your verification code is 482 913. It expires in 10 minutes.', '482913'],
  ['German', 'Ihr Sicherheitscode lautet 482913. TAN für die Anmeldung.', '482913'],
  ['German, without the word', 'Dein Einmalpasswort ist 482913.', '482913'],
  ['French', 'Votre code de connexion : 48291', '48291'],
  ['Spanish', 'Tu código de acceso es 482913', '482913'],
  ['Portuguese', 'Seu código de acesso (senha) é 4829', '4829'],
  ['Italian', 'Il tuo codice di accesso: 482913', '482913'],
  ['Dutch', 'Je inlog code: 482913', '482913'],
  ['Turkish', 'GİRİŞ İÇİN DOĞRULAMA KODU: 482913', '482913'],
  ['Polish', 'Twój kod logowania to 482913', '482913'],
  ['Indonesian', 'Kode OTP untuk masuk: 482913', '482913'],
  ['Vietnamese', 'Mã xác thực của bạn là 482913', '482913'],
  ['Russian', 'Ваш код подтверждения: 731 204', '731204'],
  ['Ukrainian', 'Код для входу: 731204', '731204'],
  ['Greek', 'Ο κωδικός σας είναι 482913', '482913'],
  ['Chinese', '您的验证码是482913，请勿泄露', '482913'],
  ['Chinese, traditional', '您的驗證碼：482913', '482913'],
  ['Japanese', '認証コードは 482913 です', '482913'],
  ['Korean', '인증번호 [482913]를 입력하세요', '482913'],
  ['Arabic', 'رمز التحقق الخاص بك هو 482913', '482913'],
  ['Hebrew', 'קוד האימות שלך: 482913', '482913'],
  ['Hindi', 'आपका ओटीपी 482913 है', '482913'],
  ['Thai', 'รหัส OTP ของคุณคือ 482913', '482913'],
])('reads a code in %s', (_language, text, code) => expect(codeIn(text)).toBe(code));

// Close cases come in pairs. "482913." is a code because no digit follows the full stop, while
// "4829.13" is not. The years from 1900 to 2100 are refused, so 1899 and 2101 are the nearest
// four-digit codes. In "482 913 557" the first two groups look like a code until the third is seen
// behind them.
test.each([
  ['digit by digit', 'code: 4 8  2\n9 1 3', '482913'],
  ['letters and digits', 'code: A1B2C3', 'A1B2C3'],
  ['at the end of a sentence', 'The code is 482913.', '482913'],
  [
    'named by its purpose',
    'Bitte den Code 482913 im Portal eintippen, um den Zugang zu bestätigen.',
    '482913',
  ],
  ['small letters', 'code: a1b2c3', undefined],
  ['nine digits', 'code: 123456789', undefined],
  ['the first groups of a longer number', 'code 123-456-789', undefined],
  ['three groups of three', 'code 482 913 557', undefined],
  ['a web address', 'Code: https://mail.example/confirm?code=482913&id=7319', undefined],
  ['a part of an address', 'code@482913', undefined],
  ['a number with a fraction', 'code 4829.13', undefined],
  ['a year', 'Your verification code is 2024', undefined],
  ['not quite a year', 'Your verification code is 1899', '1899'],
  ['later than any likely year', 'Your verification code is 2101', '2101'],
  ['one digit repeated', 'code 111111', undefined],
  ['a price before', 'code $ 4829', undefined],
  ['a price after', 'code 4829 USD', undefined],
  ['a percentage', 'code 4829%', undefined],
  ['pixels', 'code 4829px', undefined],
  ['the end of a longer number', 'code 12, 4829', undefined],
  ['a number of something else', 'Case number 482913. Your PIN follows by post', undefined],
  ['the number of an order', 'code for order 482913', undefined],
  ['a word that only holds an exclusion', 'code at the hotel 482913', undefined],
  ['no keyword in this text', 'número 482913', undefined],
])('tells a code from other numbers: %s', (_case, text, code) => expect(codeIn(text)).toBe(code));

// In front, the distance runs from the start of the keyword to the start of the code: 4 + 155 + 1
// = 160, just within the limit. Behind, it runs from the end of the code and counts 1.5 times: 106
// gives 159, 107 gives 160.5 and is too far.
test.each([
  ['a keyword 160 characters in front of the code', `code${'.'.repeat(155)} 482913`, '482913'],
  ['a keyword 161 characters in front of it', `code${'.'.repeat(156)} 482913`, undefined],
  ['a keyword 106 characters behind the code', `482913 ${'.'.repeat(104)} code`, '482913'],
  ['a keyword 107 characters behind it', `482913 ${'.'.repeat(105)} code`, undefined],
])('%s', (_case, text, code) => expect(codeIn(text)).toBe(code));

// The spare codes are rivals, both eight digits in the same text, so neither is chosen. The number
// to write to stands beside "never share", which is a phrase about signing in and must not be
// enough. The last row needs its subject, because "gift card" there keeps any number from counting
// as clearly a code.
test.each<[string, string, string?]>([
  ['a list of spare codes', 'Two-step verification is on. Keep these codes safe:\n\n7319 0528\n2048 8116'],
  ['a code for each person', 'Welcome!\nAlice: code 7319\nBob: code 2048'],
  ['a number to write to', 'Never share a verification code. Forward such messages to 7319.'],
  ['a code that is only mentioned', 'Take part in our survey with code 731905.'],
  ['a card from a shop', 'Card 2048 8116 7319 0528\nPIN: 7319', 'A gift card for you'],
])('finds no code in %s', (_case, text, subject) => expect(codeIn(text, subject)).toBeUndefined());

test('takes the likeliest of several codes', () => {
  // Both codes are 5 characters from their keyword and start with a digit. The subject's bonus
  // decides: 5 - 20 - 10 = -25 against 5 - 10 = -5.
  expect(codeIn('code 111222', 'code 333444')).toBe('333444');
  // The bonus for a leading digit outweighs the shorter distance: 12 - 10 = 2 against 5.
  expect(codeIn('code A1B2CD 123456')).toBe('123456');
  // A line of its own beats a closer keyword: 17 - 10 - 25 = -18 against 1.5 - 10 = -8.5. The
  // number behind "Reference" must not count as a rival either, or there would be no result.
  expect(codeIn('Your code, as asked:\n\n987654\n\nReference 123456 code')).toBe('987654');
  // Keywords are looked up in the subject and the body separately, so one in the subject does not
  // vouch for a number in the body.
  expect(codeIn('987654', 'Your login code')).toBeUndefined();
});

/**
 * The Z fixes the time to UTC, so the expected expiry is the same in every time zone.
 */
const date = '2025-03-14T10:00:00.000Z';
const MINUTE = 60_000;

test.each<[string, number | undefined]>([
  ['It is valid for 10 minutes', 10 * MINUTE],
  ['It expires in 2 hours', 120 * MINUTE],
  ['Er ist 3 Stunden gültig', 180 * MINUTE],
  ['Действителен 15 минут', 15 * MINUTE],
  ['Gilt 1000 Minuten, gültig bis morgen', undefined],
  ['请在5min内有效', 5 * MINUTE],
  ['10分間有効', 10 * MINUTE],
  ['3분 이내에 입력해 주세요', 3 * MINUTE],
  ['Enter this code within 20 minutes', 20 * MINUTE],
  ['De code is 24 uur geldig', 24 * 60 * MINUTE],
  ['valid since 3 years', undefined],
  ['valid as long as you keep the window open, 10 minutes', undefined],
])('after "%s" the code expires in %s ms', (text, milliseconds) => {
  // Adding undefined would give NaN, which toBe does not accept as equal to undefined.
  const expiresAt = milliseconds === undefined ? undefined : Date.parse(date) + milliseconds;
  expect(detectOtp({ text: `code 482913. ${text}`, date })?.expiresAt).toBe(expiresAt);
});

test('a code has no expiry without a readable date, nor from the subject', () => {
  const text = 'code 482913 valid for 10 minutes';
  expect(detectOtp({ text })).toEqual({ kind: 'otp', code: '482913' });
  // Date.parse gives NaN for "soon", and the sum with the validity stays NaN, so expiresAt is left
  // out.
  expect(detectOtp({ text, date: 'soon' })).toEqual({ kind: 'otp', code: '482913' });
  // The code may come from the subject, but the validity is read from the body alone.
  expect(detectOtp({ subject: text, text: '', date })).toEqual({ kind: 'otp', code: '482913' });
  // A numeric date is taken as milliseconds: 5 + 600,000 = 600,005.
  expect(detectOtp({ text, date: 5 })?.expiresAt).toBe(5 + 10 * MINUTE);
});

test.each([
  ['keywords', 'code '],
  ['candidates', 'code 482913 '],
  ['catchwords', 'ABCDE1 code '],
  ['other codes', 'error code 4829 '],
  ['digits', '1 2 3 '],
  ['periods', '10 min '],
  ['validity words', 'valid'],
])('stays fast with a long text of %s', (_case, piece) => {
  // The row "candidates" makes a text of 5 + 12 × 20,000 = 240,005 characters. The piece "valid"
  // has no blank, so it forms a single word of 100,000 letters.
  const text = `code ${piece.repeat(20_000)}`;
  // The text is passed as the subject, too, because detectOtp cuts the body to 4,000 characters
  // but reads the subject in full.
  expect(measureWork(() => detectOtp({ subject: text, text, date }))).toBeLessThan(1500);
});
