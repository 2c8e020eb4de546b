/*
 * Holds the words by which detectOtp judges a message and the numbers in it, which it searches in
 * case-folded text. OTP_GATE decides whether there is a search at all, and the distance to the
 * nearest match of OTP_KEYWORDS then scores each number. DISCOUNT_WORDS behind a number rule it
 * out, whereas OTHER_USES only make it unclear, and SIGNING_IN can still let an unclear number
 * through. The remaining lists are about how long a code holds. A keyword such as "login" does not
 * open the gate by itself, so a new language needs entries in both lists.
 */
import { createVocabulary, noAsciiWord, noLetter, noLetterOrNumber } from '../wordSearch';

/** The words of messages that bring codes, in the languages of the world's larger services. */

/** A code beside one of these words is a discount code. */
export const DISCOUNT_WORDS = createVocabulary([
  {
    words: `
      discount, coupon, voucher, at checkout, free shipping, free delivery, promo, rabatt, gutschein, sparen,
      korting, réduction, remise, descuento, desconto, cupón, cupom, sconto, indirim, kupon, zniżk, rabat,
      diskon, giảm giá, and save, économis, ahorr, risparmi, подар, скидк, знижк, купон, 优惠, 折扣, 割引, クーポン, 할인, 쿠폰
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
      pincode, freigabecode
    `,
  },
  {
    words: `
      token, passwort, kennwort, password, mot de passe à usage, contraseña de un solo, clave, senha, parola,
      şifre, hasło jednoraz, jednorazow, engångs, engangs, säkerhetskod, verifieringskod, inloggningskod,
      bekræftelseskod, bekreftelseskod, bekräftelsekod, verifiseringskod, verificeringskod, sikkerhetskod,
      sikkerhedskod, aktiveringskod, koodi, kód, codul, cod de, mã xác, mã otp, mã đăng nhập, mã bảo mật,
      mã kích hoạt, mật khẩu một lần, пароль, κωδικ, 代碼, 校驗碼, 动态密码, 動態密碼, 一次性密, 安全码, 安全碼, 激活码, 认证码, ワンタイム,
      パスコード, 認証番号, 確認番号, 暗証番号, 認証キー, パスワード, 일회용, 비밀번호, كلمة المرور, סיסמה, کد, 验证码, 驗證碼, 校验码, 动态码, 代码, 認証コード,
      確認コード, コード, 인증번호, 인증 번호, 인증코드, 인증 코드, 보안 코드, 코드, رمز, كود, קוד, कोड, ओटीपी, รหัส
    `,
  },
]);

/** A code stands near one of these. */
export const OTP_KEYWORDS = createVocabulary([
  // "Toegangscode", "Zugangscode"
  { words: 'code, kode', mayPrecede: noAsciiWord },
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
    words: `
      koden, koder, kodun, kodą, kodem, engång, engang, säkerhetskod, verifierings, inloggning, bekräft,
      bekræft, bekreft, sikkerhetskod, sikkerhedskod, aktiveringskod, innlogging, vahvist, kertakäyttö, koodi,
      kód, ověřovac, jednorázov, egyszer használ, codul, clave, identificación, mã bảo mật, 代碼, 校驗碼, 动态密码, 動態密碼,
      一次性密, 密碼, 安全码, 安全碼, 激活码, 认证码, 認証番号, 確認番号, 暗証番号, 認証キー, 일회용, كلمة المرور, סיסמה, کد
    `,
  },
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

/**
 * Words that mark a period as the lifetime of a code. They may stand on either side of the number,
 * as in "valid for 10 minutes" and "3 Stunden gültig", so the list says nothing about order. The
 * last group is for sentences that set a limit without a word for validity. It holds whole phrases
 * such as "code within", because a bare "within" would also match a delivery "within 20 minutes".
 * To detectOtp a validity is more than an expiry: it also counts as a sign of signing in, and it
 * exempts a code from the check for receipts.
 */
export const OTP_VALIDITY_WORDS = createVocabulary([
  {
    words:
      'expire*, válid*, valid*, caduc*, expira*, expiră, expirar*, ważn*, wygas*, действ*, истека*, дійсн*',
  },
  {
    words: `
      expiring, active, gültig, läuft, verfällt, valable, scade, geçerli, діє, активен, 有效, 有効, 유효,
      berlaku, hiệu lực, gilt, geldig, gäller, giltig, gjelder, gyldig, gælder, platí, platn, érvényes, valabil,
      vrijedi, voimassa, ισχύει, udløber, utløper, går ut, works for, work for, funktioniert, fonctionne, funciona,
      صالح, صلاحية, בתוקף, तक मान्य, मान्य, ใช้ได้
    `,
  },
  // "Enter this code within 20 minutes"
  {
    words: `
      code within, it within, code innerhalb, ihn innerhalb, sie innerhalb, code dans les, le dans les, código en los,
      內輸入, 内输入, 以内に入力, 以内にご入力, 이내에 입력, 이내 입력, 안에 입력
    `,
  },
]);

/** The number behind one of these words is a time of day, not a period: "valid until 14 hours". */
export const UNTIL_WORDS = createVocabulary([
  {
    words: `
      until, till, bis , hasta, até, jusqu, fino a, tot , til , do godz, до, do , kadar, hingga, đến, 至, まで, 까지, حتى,
      עד
    `,
  },
]);

/**
 * Minutes and hours are kept in separate lists because the list that matches decides the factor:
 * 10 minutes are 600,000 ms, 10 hours 36,000,000 ms. A word in the wrong list would put the expiry
 * off by a factor of 60. Several entries are stems, such as "λεπτ", so that one entry serves
 * singular and plural. In Chinese, Japanese and Korean the unit follows the digits without a
 * blank, as in "10分間有効" or "3분 이내에 입력", so a unit can't be expected to stand as a word of its own.
 */
export const MINUTE_UNITS = createVocabulary([
  { words: 'min*, minut*, мин*, хв*' },
  { words: 'dakika, perc, λεπτ, دقيق, דקות, मिनट, นาที, phút, menit, 分钟, 分鐘, 分間, 分, 분' },
]);

/**
 * For Japanese and Korean the list has 時間 and 시간, which name a length of time, and leaves out the
 * bare 時 and 시, which name an hour of the clock: "14時" is two in the afternoon, "14時間" is fourteen
 * hours. Other languages use one word for both, which is why UNTIL_WORDS is needed beside this
 * list. "24 uur geldig" comes to 24 × 60 = 1,440 minutes. Hours are the longest unit in these
 * lists, so a period in days or years has no entry to match.
 */
export const HOUR_UNITS = createVocabulary([
  { words: 'stunde*, godzin*, час*, годин*' },
  { words: 'uur, uren, timmar, timer, tuntia, hodin*, óra, ώρ, ساع, שעות, घंट, ชั่วโมง' },
  {
    words: 'hour, hours, heure, heures, hora, horas, ore, ora, saat, giờ, jam, 小时, 小時, 時間, 시간',
  },
]);

/** A message with one of these words is about signing in or confirming an identity. */
export const SIGNING_IN = createVocabulary([
  {
    words: `
      verify your, verify that, verify it, verification, two-factor, two-step, 2-step, one-time, one time, otp,
      to sign in, to log in, signing in, sign-in attempt, login attempt, sign in attempt, log in attempt,
      didn't request, did not request, didn’t request, didn't ask, did not ask, didn’t ask, didn't try to,
      did not try to, don't share, do not share, don’t share, never share, not share, not give this, don't give,
      never give, not ask you for this code, never ask for this code, finish signing up,
      complete your registration, complete your sign, confirm your email, confirm your e-mail, confirm it's you,
      confirm it’s you
    `,
  },
  {
    words: `
      verifizier, verifikation, einmal, zwei-faktor, zwei-schritt, um sich anzumelden, anmeldeversuch,
      anmeldung bestätig, nicht angefordert, nicht selbst angefordert, niemandem, nicht weiter, niemals weiter,
      registrierung abzuschließen, um die anmeldung, vérifi, authentifi, usage unique, pour vous connecter,
      pas demandé, pas à l'origine, pas à l’origine, ne partagez, ne communiquez, ne le partagez,
      ne le communiquez, tentative de connexion, finaliser votre inscription, eres tú, intentado acceder,
      intentado iniciar, verific, iniciar sesión, un solo uso, no has solicitado, no solicitaste, no solicitó,
      no lo solicit, no compartas, no lo compartas, no comparta, no lo comparta, nunca compartas,
      completar tu registro, uso único, não solicitou, não compartilhe, não partilhe, não o partilhe,
      nunca compartilhe, nunca partilhe, iniciar sessão, concluir seu cadastro, verifica, monouso,
      non hai richiesto, non ha richiesto, non condividere, non condivida, non comunicar, non lo condivid,
      completare la registrazione, verifie, eenmalig, niet aangevraagd, deel deze code nooit,
      deel deze code niet, niet delen, om in te loggen, inlogpoging, engång, dela inte, dela aldrig,
      inte begärt, logga in med, för att logga in, engangs, ikke del, del aldri, del ikke, ikke bedt om,
      for å logge inn, for at logge ind, kertakäyttö, älä jaa, vahvist, doğrula, tek kullanım, paylaşma,
      siz istemediyseniz, giriş yapmak için, weryfik, jednorazow, nie udostępnia, nie podawaj, nie prosi,
      aby się zalogować, ověř, jednoráz, nesdílej, nikomu ne, egyszer használ, ne ossza meg, ne oszd meg,
      tentativo di accesso, tentativa de acesso, tentativa de login, verificare, nu împărt, nu comunica,
      nu distribui, jednokrat, ne dijelite, verifikasi, sekali pakai, jangan berikan, jangan bagikan,
      jangan beri, kepada siapa pun, rahasiakan, xác minh, xác thực, không chia sẻ, không cung cấp,
      tuyệt đối không
    `,
  },
  {
    words: `
      никому не, не сообщайте, не передавайте, не запрашивали, одноразов, подтверждения вход, для входа,
      верифик, подтвердить вход, завершить регистрацию, нікому не, не повідомляйте, для входу, верифік,
      не споделяй, еднократ, μην κοινοποι, μην μοιρα, επαλήθευσ, μίας χρήσης, 验证, 驗證, 请勿泄露, 請勿洩露, 勿告知, 勿提供,
      不要告诉, 切勿, 本人操作, 一次性, 認証, 本人確認, ワンタイム, 他人に教え, 第三者に, お心当たり, 인증, 본인 확인, 본인확인, 공유하지, 알려주지, 일회용, التحقق,
      لا تشارك, لم تطلب, تسجيل الدخول, אימות, אל תשתפ, לא ביקשת, חד פעמי, חד-פעמי, सत्याप, साझा न, ओटीपी,
      ยืนยัน, ห้ามเปิดเผย
    `,
  },
]);

/** A code beside one of these words may be for something else, such as a conference call or a door. */
export const OTHER_USES = createVocabulary([
  {
    words: `
      meeting id, meeting number, meeting link, join by phone, join the meeting, join meeting, dial in, dial-in,
      dialing, webinar, conference, einwahl, besprechungs, réunion, reunión, reunião, riunione, vergadering,
      möte, toplantı, spotkani, rapat, cuộc họp, встреч, совещан, конференц, 会议号, 会议 id, ミーティング, 회의
    `,
  },
  {
    words: `
      gift card, geschenkkarte, carte cadeau, tarjeta regalo, tarjeta de regalo, cartão presente, carta regalo,
      cadeaukaart, presentkort, gavekort, hediye kart, karta podarunkowa, подарочн, 礼品卡, 禮品卡, ギフトカード, 기프트카드,
      front door, entrance, the door, key box, keybox, lockbox, lock box, key safe, wi-fi, wifi, wlan, alarm,
      schlüssel, haustür, türcode, boîte à clé, digicode, interphone, bramk, furtk, domofon, haustor,
      eingangstür, cancello, citofono, verja, portillon, grind, brána, kapukód, öltöző, калитк, ворот,
      caja de llaves, cajetín, caixa de chaves, cassetta delle chiavi, sleutelkluis, nyckel, nøkkel, домофон,
      门锁, 門鎖, 도어락, 현관
    `,
  },
  {
    words: `
      gate, porte, portail, puerta, portal, porta, portão, portone, deur, kapı, anahtar, drzwi, klucz, дверь, двери,
      подъезд, ключ
    `,
    mayFollow: noLetter,
    mayPrecede: noLetter,
  },
]);
