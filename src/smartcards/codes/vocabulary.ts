import { createVocabulary, noAsciiWord, noLetter, noLetterOrNumber } from '../wordSearch';

/** The words of mails with codes, in the languages of the world's larger services. */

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
      mã xác, mã otp, mã đăng nhập, κωδικ, 验证码, 驗證碼, 校验码, 动态码, 代码, 認証コード, 確認コード, コード, 인증번호, 인증 번호, 인증코드,
      인증 코드, 보안 코드, 코드, رمز, كود, קוד, कोड, ओटीपी, รหัส
    `,
  },
]);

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

export const OTP_VALIDITY_WORDS = createVocabulary([
  { words: 'expire*, válid*, valid*, caduc*, expira*, ważn*, wygas*, действ*, истека*, дійсн*' },
  {
    words: `
      expiring, active, gültig, läuft, verfällt, valable, scade, geçerli, діє, активен, 有效, 有効, 유효,
      berlaku, hiệu lực
    `,
  },
]);

export const MINUTE_UNITS = createVocabulary([
  { words: 'min*, minut*, мин*, хв*' },
  { words: 'dakika, perc, phút, menit, 分钟, 分鐘, 分間, 分, 분' },
]);

export const HOUR_UNITS = createVocabulary([
  { words: 'stunde*, godzin*, час*, годин*' },
  {
    words: 'hour, hours, heure, heures, hora, horas, ore, ora, saat, giờ, jam, 小时, 小時, 時間, 시간',
  },
]);
