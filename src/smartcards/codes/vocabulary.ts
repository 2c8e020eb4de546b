/*
 * Collects the words that tell a code for signing in from the other numbers and names of a
 * message. Each word list is built once, when the module loads; the copulas are a plain set, and
 * the number words a pattern anchored to the end of its text. `readText` blanks the names in
 * `OTHER_CODES` with as many spaces, so the 482913 of "qr code 482913" stays at index 8, and it
 * looks for `SIGN_IN_WORDS` only when asked. Entries are in lower case and compared character by
 * character, so a text has to go through `foldCase` first, and "código" and "codigo" need an entry
 * each.
 */
import { createVocabulary, noAsciiWord, noLetter, noLetterOrNumber } from '../wordSearch';

/** The words of mails with codes, in the languages of the world's larger services. */

/** Codes that are for nobody's sign-in: of errors, places, goods and price reductions, and what programmers write. */
export const OTHER_CODES = createVocabulary([
  { words: 'postleitzahl, plz, cap, c.p., cp', mayFollow: noLetterOrNumber, mayPrecede: noLetterOrNumber },
  {
    words: `
      exit code, exit status, error code, status code, return code, response code, result code, reason code,
      exited with code, failed with code, returned code, source code, code review, code change, code coverage,
      code owner, code freeze, code of conduct, zip code, post code, postal code, area code, country code,
      city code, dialling code, dialing code, sort code, tax code, dress code, bar code, qr code, product code,
      item code, article code, colour code, color code, promo code, promotion code, promotional code,
      discount code, coupon code, voucher code, gift code, offer code, sale code, referral code, booking code,
      reservation code, tracking code, order code, gate code, door code, alarm code, course code, http code,
      licence code, license code, member code, customer code, friend code, conference code, dial-in code,
      code snippet, code scanning, tour code, event code, class code, swift code, ean code, model code, style code,
      batch code, lot code, store code, branch code, project code, patient code, client code
    `,
  },
  {
    words: `
      code postal, code promo, code de réduction, code réduction, code avantage, code client, code article,
      code erreur, code d'erreur, code d’erreur, código postal, codigo postal, código promocional,
      código de descuento, codigo de descuento, código de desconto, código de error, código de erro,
      codice postale, codice sconto, codice promo, codice fiscale, codice cliente, codice articolo,
      codice errore, codice di errore, kod pocztowy, kod rabatowy, kod promocyjny, kod kreskowy, kod błędu,
      posta kodu, indirim kodu, promosyon kodu, kupon kodu, hata kodu, ürün kodu, kode pos, kode promo,
      kode diskon, kode voucher, mã giảm giá, mã bưu, code patient, code adhérent, código de cliente, código do cliente,
      código de paciente, código de producto, código do produto, código do pedido, código de barras, codice prodotto,
      codice pratica, codice a barre, codice paziente, müşteri kodu, hasta kodu, kod klienta, kod produktu, kod pacjenta,
      kode pelanggan, kode antrean, kode produk
    `,
  },
  {
    words: `
      код скидки, код знижки, код купона, код ошибки, код помилки, код товара, код товару, код страны,
      код країни, код города, код міста, код домофона, код домофону,
      код клиента, код клієнта, код заказа, код замовлення, код талона, код пациента, код звернення
    `,
  },
  {
    words: `
      预约代码, 客户代码, 会員コード, お客様コード, 顧客コード, 予約コード, 고객 코드, 고객코드, 예약 코드, 예약코드, 错误代码, 源代码, 优惠代码, 股票代码, 商品代码, エラーコード, クーポンコード, 割引コード, プロモコード, プロモーションコード, 商品コード, バーコード,
      qrコード, 오류 코드, 할인 코드, 쿠폰 코드, 상품 코드, qr 코드, 바코드, رمز الخصم, كود الخصم, الرمز البريدي, קוד קופון, קוד הנחה, पिन कोड
    `,
  },
]);

/** A number or word beside one of these makes something cheaper. */
export const DISCOUNT_WORDS = createVocabulary([
  {
    words: `
      discount, coupon, voucher, at checkout, free shipping, free delivery, promo, rabatt, gutschein, sparen,
      korting, réduction, remise, descuento, desconto, cupón, cupom, sconto, indirim, kupon, zniżk, rabat,
      diskon, giảm giá, and save, économis, ahorr, risparmi, подар, скидк, знижк, купон, 优惠, 折扣, 割引, クーポン, 할인, 쿠폰
    `,
  },
]);

/** What a code is for that looks like a word. */
export const SIGN_IN_WORDS = createVocabulary([
  {
    words: `
      verif, vérif, confirm, sign in, sign-in, log in, login, otp, passcode, one-time, one time, two-factor,
      two factor, 2fa, authenti, security code, bestätig, anmeld, einmal, sicherheitscode, connexion, acceso,
      acesso, accesso, inlog, giriş, doğrula, weryfik, logowan, masuk, xác, подтвер, підтвер, вход, вхід, 验证,
      登录, 認証, ログイン, 인증, 로그인, التحقق, אימות, सत्यापन
    `,
  },
]);

/** Without one of these a message is not searched for a code. */
export const OTP_GATE = createVocabulary([
  { words: 'code, codes', mayFollow: noLetter, mayPrecede: noLetter },
  {
    words: 'codice, código, codigo, otp, passcode, pin, tan, 2fa, one time, one-time',
    mayFollow: noAsciiWord,
    mayPrecede: noLetterOrNumber,
  },
  { words: 'kod*', mayFollow: noAsciiWord, mayPrecede: noLetterOrNumber },
  { words: 'код', mayFollow: noLetter },
  {
    words: `
      bestätigungscode, sicherheitscode, verifizierungscode, einmalcode, anmeldecode, zugangscode,
      aktivierungscode, authentifizierungscode, verifikationscode, registrierungscode, freischaltcode, logincode,
      einmalpasswort, einmalkennwort, verificatiecode, bevestigingscode, beveiligingscode, inlogcode, toegangscode,
      pincode
    `,
  },
  {
    words: `
      mã xác, mã otp, mã đăng nhập, κωδικ, 验证码, 驗證碼, 校验码, 动态码, 代码, 認証コード, 確認コード, コード, 인증번호, 인증 번호, 인증코드,
      인증 코드, 보안 코드, 코드, رمز, كود, קוד, कोड, ओटीपी, รหัส
    `,
  },
]);

/** What stands between a code and its name: "is", "lautet", "es el". */
export const COPULAS: ReadonlySet<string> = new Set(
  `
    is was are be use enter type ist lautet folgt wie est le la es el é è e o to jest это этот є це είναι là adalah
    olan
  `
    .trim()
    .split(/\s+/),
);

/** What it counts stands in front of it: "code number", but also "case number". */
export const NUMBER_WORDS = /(?<!\p{L})(?:number|nummer|número|numéro|numero|numer|номер)\s*$/u;

/** A code stands near one of these. */
export const OTP_KEYWORDS = createVocabulary([
  {
    words: `
      code, codes, kod, kode, kodu, codice, otp, pin, tan, 2fa, token, login, log in, sign in, sign-in,
      passcode, one time, one-time, two factor, two-factor
    `,
    mayFollow: noAsciiWord,
    mayPrecede: noAsciiWord,
  },
  {
    words: `
      verif, vérif, confirm, security code, password, passwort, bestätig, anmeld, einmal, sicherheitscode,
      connexion, mot de passe, contraseña, código, inicio de sesi, acceso, senha, accesso, parola,
      wachtwoord, inlog, doğrula, dogrula, şifre, sifre, giriş, weryfik, potwierdz, potwierdź, hasło, haslo,
      logowan, jednorazow, kata sandi, masuk, xác minh, xác thực, mật khẩu, đăng nhập, mã xác, mã otp
    `,
  },
  { words: 'код', mayFollow: noLetter },
  {
    words: 'парол, подтверд, підтвердж, регистрац, реєстрац, верифик, верифікац, вход, вхід, κωδικ',
  },
  {
    words: `
      验证码, 驗證碼, 校验码, 动态码, 密码, 登录, 代码, 認証コード, 確認コード, ワンタイム, パスコード, コード, パスワード, ログイン, 인증번호, 인증 번호, 인증코드, 인증 코드,
      보안 코드, 코드, 비밀번호, 로그인, رمز, كود, التحقق, קוד, אימות, कोड, ओटीपी, सत्यापन, รหัส
    `,
  },
]);

/** A number that follows one of these is something else: an order, a price reduction, a telephone. */
export const OTP_EXCLUSIONS = createVocabulary([
  {
    words: `
      promo, coupon, discount, voucher, gift card, zip, postal, postcode, order, invoice, tracking, ticket,
      booking, reservation, account number, account no, phone
    `,
  },
  { words: 'tel', mayPrecede: noAsciiWord },
  { words: 'meeting id, meeting-id, webinar id, conference id' },
  {
    words: `
      bestell, rechnung, gutschein, rabatt, sendungsnummer, commande, facture, réduction, suivi, pedido,
      factura, descuento, cupón, seguimiento, rastreio, ordine, fattura, sconto, spedizione, sipariş, fatura,
      indirim, kupon, takip, zamówien, faktur, przesyłk, telefon
    `,
  },
  {
    words: `
      промо, купон, скидк, знижк, сертификат, индекс, заказ, замовлен, счет, счёт, рахун, трек, отслеж,
      відстеж, брониров, бронюв, билет, квиток, телефон, тел.
    `,
  },
  {
    words:
      '订单, 發票, 发票, 优惠, 折扣, 运单, 快递, 注文, 請求, 割引, クーポン, 追跡, 주문, 청구, 할인, 쿠폰, 운송장',
  },
]);

/**
 * `findValidity` accepts a period only near one of these words, so "arrives in 10 minutes" says
 * nothing about a code. A word in front may end up to 25 characters before the number, with no
 * digit between them; a word behind has to begin within 15 characters of the end of the unit. In
 * "有効期限は10分" the word ends at 2 and the number begins at 5, a gap of 3, which gives 600,000
 * milliseconds. A period with the word in front wins over an earlier one with the word behind. No
 * group limits its neighbours, so a short new entry would also be found inside longer words.
 */
export const OTP_VALIDITY_WORDS = createVocabulary([
  { words: 'expire*, válid*, valid*, caduc*, expira*, ważn*, wygas*, действ*, истека*, дійсн*' },
  {
    words: `
      expiring, active, gültig, läuft, verfällt, valable, scade, geçerli, діє, активен, 有效, 有効, 유효,
      berlaku, hiệu lực
    `,
  },
]);

/**
 * `listPeriods` asks these before the hours and counts 60,000 milliseconds for each: "10 perc"
 * becomes 600,000. The unit has to begin right behind the number or after a single space; with two
 * spaces the number has no unit. Numbers of 0 or above 999 drop out before. The first entry that
 * fits wins, so 分 stands behind the longer words that begin with it, or the unit of "10分間" would
 * end one character early. 分 also closes a time of day: the 35 of "14時35分" is no period, because 時
 * stands in front of it.
 */
export const MINUTE_UNITS = createVocabulary([
  { words: 'min*, minut*, мин*, хв*' },
  { words: 'dakika, perc, phút, menit, 分钟, 分鐘, 分間, 分, 분' },
]);

/**
 * Asked only where no minute word fits, and counted as 3,600,000 milliseconds each: "2 ore"
 * becomes 7,200,000. The list has 時間 but not 時 alone, which belongs to a time of day, so "2時間" is
 * a period while the 14 of "14時" finds no unit. A word such as "hours" can stand behind a time of
 * day as well. For that reason `isBehindWord` refuses periods of an hour or more with an "until"
 * between the validity word and the number. It goes by the length and not by the unit, so 60
 * minutes are checked too, but 59 are not.
 */
export const HOUR_UNITS = createVocabulary([
  { words: 'stunde*, godzin*, час*, годин*' },
  {
    words: 'hour, hours, heure, heures, hora, horas, ore, ora, saat, giờ, jam, 小时, 小時, 時間, 시간',
  },
]);
