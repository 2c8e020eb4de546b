/*
 * Turns word lists in many languages into vocabularies that tell from a link's label what the link
 * asks the reader to do. The table of intents feeds both the rule of each intent and the one
 * vocabulary for them together, so a word added there reaches both, and the order of the entries
 * is their rank. Short words such as "pay" limit what may stand beside them, which keeps "Payment
 * details" out, while stems such as "bestätig" have no limits and so fit "bestätigen". The lists
 * for boilerplate and check-in stand apart from the table and have to be kept up by themselves.
 */
import type { ActionIntent } from '../types';
import { createVocabulary, isEdge, noAsciiWord, noLetter, type WordGroup } from '../wordSearch';

/** The labels of links in messages, in the languages of the world's larger services. */

const INTENTS: readonly { intent: ActionIntent; groups: readonly WordGroup[] }[] = [
  {
    intent: 'confirm',
    groups: [
      { words: 'confirm, verify, activate, validate', mayFollow: isEdge, mayPrecede: noAsciiWord },
      {
        words: 'подтверди, подтвердить, подтвердите, підтверди, підтвердіть, підтвердити',
        mayPrecede: noLetter,
      },
      {
        words: `
          bestätig, verifizier, aktivier, confirmer, vérifier, activer, confirmar, verificar, activar, ativar,
          conferma, verifica, attiva, bevestig, activeer, onayla, doğrula, etkinleştir, potwierdź, potwierdz,
          zweryfikuj, aktywuj, konfirmasi, verifikasi, aktifkan, xác nhận, xác minh, kích hoạt, активировать,
          активируйте, верифиц, активув, 确认, 確認, 验证, 驗證, 激活, 啟用, 認証, 有効化, 확인, 인증, 활성화, تأكيد, تفعيل, אשר,
          אימות, पुष्टि, सत्यापित
        `,
      },
    ],
  },
  {
    intent: 'reset-password',
    groups: [
      {
        words: `
          reset password, reset your password, set password, set a password, set new password,
          set a new password, change password, passwort zurücksetzen, passwort ändern, neues passwort,
          réinitialiser, nouveau mot de passe, restablecer, nueva contraseña, redefinir, nova senha,
          reimposta, nuova password, wachtwoord resetten, wachtwoord herstellen, şifre sıfırla,
          şifreyi sıfırla, yeni şifre, zresetuj, nowe hasło, ustaw hasło, atur ulang, đặt lại mật khẩu,
          сброс* пароль, восстанов* пароль, восстанов* доступ, нов* пароль, скинути пароль, відновити, 重置密码,
          重設密碼, パスワードをリセット, パスワードを再設定, 비밀번호 재설정, إعادة تعيين
        `,
      },
      {
        words: `
          reset my password, change your password, change my password, choose a new password, choose new password,
          create a new password, create new password, create password, create a password, neues kennwort,
          kennwort zurücksetzen, changer le mot de passe, changer mon mot de passe, créer un mot de passe,
          cambiar contraseña, cambiar la contraseña, cambiar mi contraseña, crear contraseña, alterar senha,
          alterar a senha, criar senha, cambia password, cambia la password, nieuw wachtwoord, wachtwoord wijzigen,
          wachtwoord instellen, şifremi sıfırla, şifreyi yenile, şifremi yenile, zmień hasło, kata sandi baru,
          ubah kata sandi, đổi mật khẩu, изменить пароль, сменить пароль, змінити пароль, новий пароль, 修改密码, 設定新密碼,
          新しいパスワード, 비밀번호 변경, 새 비밀번호, איפוס סיסמה, पासवर्ड रीसेट
        `,
      },
    ],
  },
  {
    intent: 'sign-in',
    groups: [
      { words: 'sign in, signin, log in, login', mayFollow: isEdge, mayPrecede: noAsciiWord },
      {
        words: `
          anmelden, einloggen, se connecter, connexion, iniciar sesión, entrar, accedi, accedere, inloggen,
          giriş yap, oturum aç, zaloguj, masuk, đăng nhập, войти, вход, увійти, вхід, 登录, 登入, ログイン, 로그인,
          تسجيل الدخول
        `,
        mayFollow: isEdge,
      },
      { words: 'magic link' },
    ],
  },
  {
    intent: 'accept',
    groups: [
      { words: 'accept, join', mayFollow: isEdge, mayPrecede: noAsciiWord },
      {
        words: `
          join team, join workspace, join meeting, join the team, join the workspace, join the meeting,
          annehmen, beitreten, accepter, rejoindre, aceptar, unirse, aceitar, participar, accetta, unisciti,
          accepteren, deelnemen, kabul et, katıl, akceptuj, dołącz, terima, bergabung, chấp nhận, tham gia,
          принять, присоедин, вступить, прийняти, приєдна, 接受, 加入, 参加, 承諾, 수락, 참여, قبول, انضم
        `,
      },
    ],
  },
  {
    intent: 'manage-booking',
    groups: [
      { words: 'check-in, check in, checkin', mayFollow: isEdge, mayPrecede: noAsciiWord },
      {
        words: `
          manage booking, manage my booking, manage your booking, manage reservation, manage my reservation,
          manage your reservation, manage trip, manage my trip, manage your trip, view booking,
          view my booking, view your booking, view reservation, view my reservation, view your reservation,
          view trip, view my trip, view your trip, view itinerary, view my itinerary, view your itinerary,
          online check-in, my trip, my trips, buchung verwalten, online-check-in, einchecken,
          gérer ma réservation, gérer votre réservation, enregistrement en ligne, gestionar reserva,
          gestionar mi reserva, gestionar la reserva, administrar reserva, facturación online,
          gerenciar reserva, fazer check-in, gestisci prenotazione, gestisci la prenotazione, boeking beheren,
          rezervasyonu yönet, online check-in yap, zarządzaj rezerwacją, odprawa online, kelola pesanan,
          quản lý đặt chỗ, управл* бронирован, моё бронирование, мое бронирование, регистрац* на рейс,
          онлайн-регистрац, керувати бронюванням, реєстрац* на рейс, 管理预订, 管理預訂, 在线值机, 予約の管理, 予約を確認,
          オンラインチェックイン, 예약 관리, 온라인 체크인, إدارة الحجز
        `,
      },
    ],
  },
  {
    intent: 'pay',
    groups: [
      { words: 'pay', mayFollow: isEdge, mayPrecede: noAsciiWord },
      {
        words: `
          bezahlen, jetzt bezahlen, payer, pagar, paga, betalen, öde, ödeme yap, zapłać, bayar, thanh toán,
          оплатить, сплатити, оплатити, 支付, 付款, 支払, お支払い, 결제, ادفع
        `,
        mayFollow: isEdge,
      },
      { words: 'pay now, pay invoice' },
    ],
  },
  {
    intent: 'track',
    groups: [
      {
        words: `
          track, sendung verfolgen, verfolgen, suivre, rastrear, seguir envío, seguir pedido, traccia,
          volg pakket, volg zending, volg je pakket, volg uw pakket, volg je zending, volg uw zending,
          takip et, kargom nerede, śledź, lacak, theo dõi, отследить, отслеживан, відстежити, відстеження, 跟踪,
          追踪, 追蹤, 查询物流, 追跡, 배송 조회, 배송조회, تتبع
        `,
      },
    ],
  },
  {
    intent: 'view-order',
    groups: [
      {
        words: `
          view order, view your order, order details, order status, bestellung ansehen, bestellung anzeigen,
          bestelldetails, voir la commande, voir ma commande, détails de la commande, ver pedido,
          ver el pedido, ver mi pedido, detalles del pedido, visualizza ordine, visualizza l?ordine,
          dettagli ordine, bekijk bestelling, siparişi görüntüle, sipariş detay, zobacz zamówienie,
          lihat pesanan, xem đơn hàng, детали заказа, мой заказ, статус заказа, посмотреть заказ,
          переглянути замовлення, 查看订单, 订单详情, 查看訂單, 注文を確認, 注文詳細, 주문 확인, 주문 내역, عرض الطلب
        `,
      },
    ],
  },
];

/** The intents by importance: if a message has several such links, the first intent here gets the card. */
export const ACTION_INTENT_RULES = INTENTS.map(({ intent, groups }) => ({
  intent,
  words: createVocabulary(groups),
}));

/** The words of all intents together. One search here rules out most links. */
export const ACTION_WORDS = createVocabulary(INTENTS.flatMap(({ groups }) => groups));

/** Links that senders put into every message, such as "Unsubscribe". They never get a card. */
export const ACTION_LINK_BOILERPLATE = createVocabulary([
  {
    words: `
      unsubscribe, preferences, privacy, policy, terms, help center, support, view in browser, view in web,
      view this email in browser, view this email in web, abbestellen, abmelden vom newsletter, datenschutz,
      désabonner, désinscri, confidentialité, darse de baja, cancelar suscripción, privacidad, descadastrar,
      disiscriviti, annulla iscrizione, uitschrijven, abonelikten çık, wypisz, berhenti berlangganan,
      hủy đăng ký, отписат, відписат, настройки рассылки, открыть в браузере, конфиденциальн, 退订, 取消订阅, 退訂,
      配信停止, 購読解除, 수신 거부, 구독 취소, إلغاء الاشتراك
    `,
  },
]);

/**
 * This is the same vocabulary object as in the rule for "manage-booking", so a word added to that
 * intent also changes what counts here. The entry holds check-in phrases too: "online check-in"
 * fits both this rule and the one below, so a caller that wants the two kinds of links apart has
 * to test for check-in as well. The `!` rests on the entry in `INTENTS`: without it, `find`
 * returns undefined, and reading `words` throws while the module loads. For the same reason the
 * constant has to stay below `ACTION_INTENT_RULES`.
 */
export const MANAGE_LINK_RULE = ACTION_INTENT_RULES.find(({ intent }) => intent === 'manage-booking')!.words;

/**
 * Holds check-in phrases alone, without the wider ones for managing a booking. A new phrase has to
 * go into the "manage-booking" words as well if its link should also count as an action. The two
 * lists aren't equal: "facturación" is enough here, while the table asks for "facturación online".
 * The groups differ in what may stand beside a phrase: the first limits both sides, the second the
 * end, and the third neither. In the third, `*` stands for the rest of a word, so "регистрац* на
 * рейс" fits "регистрация на рейс".
 */
export const CHECKIN_LINK_RULE = createVocabulary([
  {
    words: 'check-in, check in, checkin, online check-in, online check in, online checkin',
    mayFollow: isEdge,
    mayPrecede: noAsciiWord,
  },
  { words: 'check in online, check-in online, einchecken, facturación', mayFollow: isEdge },
  {
    words: `
      online-check-in, enregistrement en ligne, fazer check-in, online check-in yap, odprawa online,
      регистрац* на рейс, онлайн-регистрац, реєстрац* на рейс, 在线值机, オンラインチェックイン, 온라인 체크인
    `,
  },
]);
