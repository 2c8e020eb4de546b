/*
 * Turns comma-separated word lists into two finders, which take a text prepared with `foldCase`
 * and return the matching words from left to right. Entries of all roles compete at each position
 * and the longest match wins, so "error code" is `other` although "code" alone is `code`, and
 * "security code" is `oneTime`. A more exact phrase in any list therefore overrides a shorter one.
 * Between whole words or phrases of equal length the role listed first stays, so the order of the
 * keys matters if an entry is repeated. Each finder builds its index on its first call and keeps
 * it for later ones.
 */
import { createRoleWords } from './roleWords';

/**
 * Feeds both finders: `RECEIPT_WORDS` looks for these words alone, and `NUMBER_WORDS` has them at
 * the head of `other`, so a new entry changes both. In "invoices 4821", `invoice*` is found by its
 * first three letters "inv" and then stretched over the whole word, which gives the number the
 * role `other`. Line breaks count as blanks, so a comma is needed at the end of each line but the
 * last; without it, the words on both sides would merge into one phrase. The last entry needs
 * none, because the comma behind the insertion in `other` separates it from "bill".
 */
const RECEIPTS = `
  invoice*, receipt*, *rechnung*, facture*, factur*, comprobante, recibo, fatura*, comprovante, nota fiscal,
  notas fiscais, nfs-e, nf-e, fattura*, ricevuta, factuur*, faktur*, dekont*, számla*, tagihan*, hóa đơn, чек, чека, чеки,
  reçu de paiement, potwierdzenie płatności, квитанц*, спасибо за покупку, фактур*, τιμολόγι*, 发票, 請求書, فاتورة, الفاتورة, חשבונית
`;

/**
 * A message that begins with one of these brings no code: the "Код авторизации" on a receipt belongs to the payment, and
 * the "Código de verificação" of an invoice proves that it is genuine.
 */
export const RECEIPT_WORDS = createRoleWords({ receipt: RECEIPTS });

/** The words that name numbers, in the languages of the world's larger services. */
export const NUMBER_WORDS = createRoleWords({
  /** Codes that are typed in once. */
  oneTime: `
    verification code*, verify code, verification pin, verification number, security code*, one-time code*,
    one time code*, one-time password*, one time password*, one-time passcode*, one time passcode*, one-time pin*,
    one time pin*, single-use code, temporary code, otp, otps, tan, mtan, smstan, passcode, pass code, sign-in code*,
    sign in code*, signin code, sign-up code, login code*, log-in code*, log in code*, logon code, login pin,
    authentication code*, authenticator code, two-factor code, two factor code, 2fa code, identification code,
    token, activation code, registration code, device code, code to sign in, code to log in, code to verify,

    *bestätigungscode*, *sicherheitscode*, *verifizierungscode*, *verifikationscode*, *einmalcode*, *einmal-code*,
    *anmeldecode*, *logincode*, login-code, *aktivierungscode*, *authentifizierungscode*, *registrierungscode*,
    *freischaltcode*, *freigabecode*, *einmalpasswort*, *einmalkennwort*, einmal-passwort, *prüfcode*,

    code de vérification, code de verification, code de sécurité, code de connexion, code à usage unique,
    code temporaire, code d'authentification, code d’authentification, code d'activation, code d’activation,
    code d'identification, code d’identification, mot de passe à usage unique, code de validation, code unique,

    código de verificación, codigo de verificacion, código de seguridad, código de inicio de sesión,
    código de un solo uso, clave de un solo uso, contraseña de un solo uso, código de activación,
    código temporal, clave dinámica, código único, clave temporal, código de ingreso, código de verificação,
    código de segurança, código de ativação, código de login, código de uso único, código de validação,
    código temporário, senha de uso único, código de entrada, código de validación, código de identificación,

    codice di verifica, codice di sicurezza, codice di attivazione, codice monouso,
    codice usa e getta, codice temporaneo, codice otp, password monouso, codice di login, codice di convalida,

    *verificatiecode*, *beveiligingscode*, *inlogcode*, eenmalige code, *activeringscode*, *activatiecode*,
    eenmalig wachtwoord, tijdelijke code, *aanmeldcode*, *controlecode*,

    *engångskod*, *engångslösenord*, *verifieringskod*, *säkerhetskod*, *inloggningskod*, *aktiveringskod*,
    *engangskode*, *engangskoden*, *bekræftelseskode*, *verifiseringskode*, *verificeringskode*, *sikkerhetskode*,
    *sikkerhedskode*, *innloggingskode*, *loginkode*, *aktiveringskode*, *engangspassord*, *engangsadgangskode*,
    *vahvistuskoodi*, *kertakäyttökoodi*, *turvakoodi*, *kirjautumiskoodi*, *varmennuskoodi*,

    doğrulama kodu*, doğrulama kodunuz, güvenlik kodu*, giriş kodu*, onay kodu*, aktivasyon kodu*,
    tek kullanımlık şifre*, tek kullanımlık kod*, tek kullanımlık parola*,

    kod weryfikacyjny, kod weryfikacji, kodu weryfikacyjnego, kod logowania, kod do logowania, kod bezpieczeństwa,
    kod jednorazowy, jednorazowy kod, hasło jednorazowe, jednorazowe hasło, kod sms, kod autoryzacyjny,
    kod aktywacyjny, kod uwierzytelniający, kod potwierdzający, kod do potwierdzenia,

    ověřovací kód, jednorázový kód, jednorázové heslo, bezpečnostní kód, přihlašovací kód, overovací kód,
    jednorazový kód, ellenőrző kód*, egyszer használatos kód*, biztonsági kód*, hitelesítő kód*, megerősítő kód*,
    cod de verificare, codul de verificare, codul de securitate, cod de securitate, codul de confirmare, parola unică,
    kontrolni kod, kod za potvrdu, sigurnosni kod, jednokratni kod,

    kode verifikasi, kode otp, kode keamanan, kode masuk, kode aktivasi, kode login, kode sekali pakai,
    kod pengesahan, kod keselamatan, mã xác minh, mã xác thực, mã otp, mã đăng nhập, mã bảo mật, mã kích hoạt,
    mật khẩu một lần,

    код подтверждения, кода подтверждения, код для подтверждения, код проверки, проверочный код, код для входа,
    код входа, код безопасности, код активации, одноразовый код, одноразовый пароль, одноразового пароля,
    код из смс, код авторизации, код верификации, код доступа, код підтвердження, код перевірки, код для входу,
    код входу, код безпеки, одноразовий код, одноразовий пароль, код верифікації, код активації,
    код для підтвердження, код за потвърждение, код за проверка, еднократен код, еднократна парола,
    κωδικός επαλήθευσης, κωδικός επιβεβαίωσης, κωδικός ασφαλείας, κωδικός μίας χρήσης, κωδικός μιας χρήσης,

    验证码, 驗證碼, 校验码, 校驗碼, 动态码, 动态密码, 動態密碼, 一次性密码, 一次性密碼, 安全码, 安全碼, 登录码, 登入碼, 激活码, 确认代码, 验证代码, 驗證代碼, 認証コード, 認証番号,
    確認コード, ワンタイムパスワード, ワンタイムコード, セキュリティコード, セキュリティ コード, ログインコード, パスコード, 検証コード, 認証キー, 本人確認コード, 인증번호, 인증 번호, 인증코드,
    인증 코드, 보안 코드, 보안코드, 확인 코드, 확인코드, 일회용 비밀번호, 일회용 코드, 로그인 코드, رمز التحقق, رمز التأكيد, رمز الأمان, رمز الدخول,
    كود التحقق, كود التفعيل, رمز التفعيل, كلمة المرور لمرة واحدة, رمز لمرة واحدة, קוד אימות, קוד האימות,
    קוד חד פעמי, קוד חד-פעמי, סיסמה חד פעמית, סיסמה חד-פעמית, קוד הכניסה, קוד כניסה, קוד אבטחה, קוד האבטחה,
    सत्यापन कोड, ओटीपी, सुरक्षा कोड, รหัส otp, รหัสยืนยัน, รหัสผ่านครั้งเดียว, รหัสความปลอดภัย, کد تایید,
    کد تأیید
  `,
  /** Words such as "code" and "PIN", which have many meanings. */
  code: `
    code, codes, code number, code no, code no., code nr, code nr., pin, pins, pin-code, pincode, *-code, kod,
    koda, koden, kode, kodu, kodunuz, kodun, kodunuzu, koodi, koodisi, codice, código, codigo, cod, codul, kód,
    kódja, kódod, kódot, mã, clave, codi, код, кода, кодом, κωδικός, κωδικό, κωδικοσ, access code*, entry code*,
    code d'accès, code d’accès, código de acceso, código de acesso, codice di accesso, codice d'accesso,
    codice d’accesso, *toegangscode*, kod dostępu, kode akses, アクセスコード, clave de acceso, *zugangscode*, 代码, 代碼,
    コード, 暗証番号, 코드, رمز, الرمز, رمزك, كود, الكود, קוד, הקוד, कोड, รหัส, کد
  `,
  /** Names of codes that are also used for bookings, receipts, doors and accounts. */
  sharedName: `
    código de autenticación, código de autenticação, codice di autenticazione, confirmation code*,
    authorization code*, authorisation code*, auth code, approval code, password*, reference code*, code de,
    code d', code d’, code du, code des, numéro de code, passwort, kennwort, code de confirmation,
    code d'autorisation, code d’autorisation, mot de passe, code secret, código de, codigo de, código del,
    código do, código da, código de confirmación, código de confirmação, código de autorización,
    código de autorização, contraseña, senha, codice di, codice del, codice della, codice dell', codice dell’,
    codice d', codice d’, codice di conferma, codice di autorizzazione, codice autorizzazione,
    *bevestigingscode*, wachtwoord, *lösenord*, passord, adgangskode, salasana, şifre*, parola*, hasło, heslo,
    jelszó, kod potwierdzenia, kode konfirmasi, kata sandi, mã xác nhận, mật khẩu, пароль, пароля, паролем,
    пароль для входа, 密码, 密碼, 确认码, パスワード, 비밀번호, كلمة المرور, كلمة السر, סיסמה, รหัสผ่าน
  `,
  /** Numbers that aren't typed in for signing in, such as order and telephone numbers. */
  other: `
    ${RECEIPTS}, bill, order*, purchase*, customer*, client, account*, acct, contract*, policy, polic*, member*,
    membership, reference*, ref, ref., case, ticket*, booking*, reservation*, itinerary, tracking*, parcel*,
    package*, shipment*, phone*, telephone*, tel, tel., mobile, fax, call, dial, hotline, text us, sms to, zip*,
    postal*, postcode*, p.o. box, po box, box, suite, room, floor, gate, seat*, row, door*, locker, zone,
    location, station, terminal, platform, bay, lot, building, apartment, unit, meter, serial*, model, version,
    build, error*, exit, status, port, line, item*, article*, sku, product*, barcode, iban, vat, tax*,
    registered, registration no, company no, registration number, license*, licence*, promo*, coupon*,
    discount*, voucher*, gift*, card, cards, ending in, ending with, ends in, ends with, last four, last 4,
    number, numbers, no., id, ids, request, incident, meeting*, webinar, conference*, reservation, patient*,
    student, employee, vehicle, plate, deposit, amount, total, balance, points, people, transaction*, payment*,
    batch, lot no, transfer, statement,

    *bestell*, *auftrag*, *kunden*, *vertrag*, *konto, *kontonummer*, *buchung*, *reservierung*, *sendung*,
    *paket*, *telefon*, *nummer, *nummern, *nr, karte, karten, endet auf, endend auf, endziffern, ruf*, anruf*,
    postfach, plz, artikel*, zähler*, aktenzeichen, vorgang*, mitglied*, gutschein*, rabatt*, betrag, summe,
    *kennzeichen, geschäftszeichen,

    commande*, réf, réf., référence*, compte, contrat*, carte, se terminant par, termine par, finissant par,
    dossier, réservation*, colis, suivi, numéro, numéros, n°, nº, appelez, appeler, téléphone, billet*,
    réduction*, montant, client*, adhérent,

    pedido*, referencia*, cuenta, contrato*, tarjeta, terminada en, termina en, finalizada en, acabada en,
    reserva*, localizador, teléfono*, llame*, llama al, número, números, núm., expediente, póliza, envío,
    seguimiento, descuento*, cupón, importe, autorización, cliente*, referência*, conta, cartão, final,
    terminado em, terminada em, protocolo*, telefone, ligue, reserva, rastreio, desconto*, cupom, valor,
    atendimento, apólice, encomenda, boleto,

    ordine*, riferimento*, conto, contratto*, carta, termina con, che termina, prenotazione*, telefono, chiami,
    chiama, numero, numeri, pratica, polizza, spedizione, sconto, buono, importo, biglietto, numero verde,

    bestelling*, referentie*, rekening, klant*, kaart, eindigend op, eindigt op, reservering*, boeking*,
    telefoon, bel, zending, korting*, bedrag, dossier*, polis, *beställning*, *referens*, *kund*, kort,
    slutar på, som slutar, ordre*, *kunde*, *referanse*, *reference*, ring, telefon*, *kort, ender på,
    som slutter, tilaus*, viite*, asiakas*, lasku*, kortti*, puhelin*, varaus*,

    sipariş*, müşteri*, hesap, kart*, ile biten, biten, rezervasyon*, referans*, numara*, no:, takip, indirim*,
    tutar, işlem, zamówieni*, klient*, rachun*, kończąc*, rezerwacj*, numer*, zgłoszeni*, umow*, przesyłk*,
    rabat*, kwot*, infolini*, objednávk*, zákazn*, číslo, čísla, rezervac*, rendelés*, ügyfél*, kártya*, szám*,
    comand*, comenz*, card*, număr*, rezervare*, narudžb*, broj*, pesanan*, pelanggan*, kartu*, berakhiran,
    nomor*, telepon, hubungi, referensi, resi, transaksi, antrean, đơn hàng, khách hàng, tài khoản, thẻ, số,
    đuôi, gọi, tổng đài, giao dịch,

    заказ*, счет*, счёт*, клиент*, договор*, карт*, оканчива*, номер*, брони*, бронь, телефон*, тел, тел.,
    звон*, позвон*, обращени*, заявк*, полис*, трек*, посылк*, скидк*, купон*, индекс, сумм*, чек*, билет*,
    талон*, инн, операци*, замовлен*, рахун*, клієнт*, догов*, картк*, бронюв*, зверненн*, дзвон*, знижк*,
    квит*, поръчк*, клиентск*, παραγγελί*, πελάτη*, αριθμός, αριθμό, τηλέφωνο, κάρτα*, κράτηση*,

    订单, 單號, 单号, 編號, 编号, 号码, 號碼, 尾号, 尾號, 卡号, 银行卡, 信用卡, 客服, 电话, 電話, 热线, 熱線, 账号, 帳號, 账户, 金额, 工单, 快递, 优惠, 折扣, 預訂,
    预订, 会员, 注文, 番号, 末尾, 下4桁, 下四桁, カード, お客様, 会員, 予約, 請求, 口座, 伝票, 割引, クーポン, 金額, ダイヤル, 번호, 주문, 고객, 카드, 끝자리, 전화, 문의,
    예약, 계좌, 송장, 할인, 쿠폰, 금액, 접수, رقم, طلب, الطلب, بطاقة, البطاقة, المنتهية, حساب, هاتف, اتصل, الحجز, العميل,
    מספר, הזמנה, כרטיס, המסתיים, לקוח, טלפון, חשבון, आदेश, कार्ड, खाता, नंबर, หมายเลข, บัตร, โทร, คำสั่งซื้อ,

    postleitzahl, cap, cp, exit code, code puk, puk, exit status, error code, status code, return code,
    response code, result code, reason code, exited with code, failed with code, returned code, source code,
    code review, code change, code coverage, code owner, code freeze, code of conduct, zip code, post code,
    postal code, area code, country code, city code, dialling code, dialing code, sort code, tax code,
    dress code, bar code, qr code, product code, item code, article code, colour code, color code, promo code,
    promotion code, promotional code, discount code, coupon code, voucher code, gift code, offer code,
    sale code, referral code, booking code, reservation code, tracking code, order code, gate code, door code,
    alarm code, course code, http code, licence code, license code, member code, customer code, friend code,
    conference code, dial-in code, code snippet, code scanning, tour code, event code, class code, swift code,
    ean code, model code, style code, batch code, lot code, store code, branch code, project code, patient code,
    client code, code postal, code promo, code de réduction, code réduction, code avantage, code client,
    code article, code erreur, code d'erreur, code d’erreur, código postal, codigo postal, código promocional,
    código de descuento, codigo de descuento, código de desconto, código de error, código de erro,
    codice postale, codice sconto, codice promo, codice fiscale, codice cliente, codice articolo, codice errore,
    codice di errore, kod pocztowy, kod rabatowy, kod promocyjny, kod kreskowy, kod błędu, posta kodu,
    indirim kodu, promosyon kodu, kupon kodu, hata kodu, ürün kodu, kode pos, kode promo, kode diskon,
    kode voucher, mã giảm giá, mã bưu, code patient, code adhérent, código de cliente, código do cliente,
    código de paciente, código de producto, código do produto, código do pedido, código de barras,
    codice prodotto, codice pratica, codice a barre, codice paziente, müşteri kodu, hasta kodu, kod klienta,
    kod produktu, kod pacjenta, kode pelanggan, kode antrean, kode produk, код скидки, код знижки, код купона,
    код ошибки, код помилки, код товара, код товару, код страны, код країни, код города, код міста,
    код домофона, код домофону, код клиента, код клієнта, код заказа, код замовлення, код талона, код пациента,
    код звернення, 预约代码, 客户代码, 会員コード, お客様コード, 顧客コード, 予約コード, 고객 코드, 고객코드, 예약 코드, 예약코드, 错误代码, 源代码, 优惠代码, 股票代码,
    商品代码, エラーコード, クーポンコード, 割引コード, プロモコード, プロモーションコード, 商品コード, バーコード, qrコード, 오류 코드, 할인 코드, 쿠폰 코드, 상품 코드, qr 코드,
    바코드, رمز الخصم, كود الخصم, الرمز البريدي, קוד קופון, קוד הנחה, पिन कोड
  `,
});
