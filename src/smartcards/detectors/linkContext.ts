import type { AnchorLink } from '@/html/htmlText';
import type { ActionIntent } from '../types';
import { createVocabulary, foldCase, isEdge, noAsciiWord, type Vocabulary } from '../wordSearch';
import { ACTION_LINK_BOILERPLATE } from './linkWords';
import { PARCEL_KEYWORDS } from './parcelWords';
import { BOOKING_REFERENCE_LABELS } from './tripWords';
import type { MessageText } from './types';

/** Tells the link that is the purpose of a message from links that advertise or stand in every message of a sender. */

const ADVERTISING = createVocabulary([
  {
    words: `
      discount, coupon, voucher, angebot, rabatt, gutschein, offre, oferta, descuento,
      desconto, offerta, sconto, aanbieding, korting, indirim, kampanya, zniżk, rabat, promo, diskon,
      khuyến mãi, акци, скидк, знижк, 优惠, 特典, クーポン, セール, 할인, 쿠폰, %
    `,
  },
]);

const FOLLOWING = `
  instagram, facebook, tiktok, youtube, linkedin, twitter, pinterest, telegram, whatsapp, discord, threads,
  mastodon, bluesky, snapchat, вконтакте
`;

/** Labels that contain the words of an intent but mean something else. */
const LOOKALIKES: Partial<Record<ActionIntent, Vocabulary>> = {
  confirm: createVocabulary([{ words: 'offer, interattiv, 詳しく確認, 자세히' }]),
  'sign-in': createVocabulary([{ words: 'newsletter, entrar em contato, entrar en contacto' }]),
  accept: createVocabulary([
    { words: FOLLOWING },
    {
      words: `
        newsletter, join us, join our, join the conversation, join the community, join the club, join the movement,
        accept payments, accept cards, nous rejoindre sur, terima kasih
      `,
    },
  ]),
  'manage-booking': createVocabulary([{ words: 'check in with, check in on' }]),
  pay: createVocabulary([
    {
      words: `
        pay less, pay later, pay nothing, pay in 2, pay in 3, pay in 4, pay in inst, pay it forward, pay as you go, pay attention, pay gap, pay rise,
        pagament, ödemeler
      `,
      mayFollow: isEdge,
    },
  ]),
  track: createVocabulary([
    { words: FOLLOWING },
    { words: 'nous suivre, suivre l, bizi takip, chúng tôi, śledź nas, lacak kami' },
  ]),
};

/** "Track" without a name of what is tracked: "Track it", "Track & trace". */
const TRACK_FILLERS =
  /^track(?:ing)?(?: (?:your|my|the|this|that|it|here|now|live|online|status|&|and|trace))*$/;
const ORDERED_THINGS = createVocabulary([
  {
    words:
      'order, item, purchase, return, refund, ride, flight, bag, luggage, ups, usps, dhl, dpd, gls, fedex',
    mayFollow: noAsciiWord,
  },
]);

/** Whether "track" means something other than a delivery, such as a song or a race. */
function isOtherTrack(label: string): boolean {
  const rest = label.replace(/track/g, '');
  if (rest === label || TRACK_FILLERS.test(label)) return false;
  return !PARCEL_KEYWORDS.find(rest) && !ORDERED_THINGS.find(rest);
}

/** In Japanese and Korean the word for "confirm" also means "have a look at", for example at a menu. */
const isLookingAt = (label: string): boolean =>
  /[を을를]\s?ご?(?:確認|확인)/.test(label) &&
  !/メール|アドレス|アカウント|本人|登録|메일|주소|계정|본인/.test(label);

/** `label` is prepared with `foldCase`. */
export function isLookalike(intent: ActionIntent, label: string): boolean {
  if (ADVERTISING.isIn(label) || LOOKALIKES[intent]?.isIn(label)) return true;
  return intent === 'track' ? isOtherTrack(label) : intent === 'confirm' && isLookingAt(label);
}

const ORDER_TOPICS = `
  your order, your parcel, your package, your shipment, your delivery, has shipped, been shipped, dispatched,
  on its way, on the way, tracking number, order number, order no, ihre bestellung, deine bestellung, ihr paket,
  dein paket, ihre sendung, deine sendung, sendungsnummer, votre commande, votre colis, expédié, numéro de suivi,
  tu pedido, su pedido, tu paquete, su paquete, seu pedido, sua encomenda, tuo ordine, suo ordine, tuo pacco,
  spedito, je bestelling, uw bestelling, je pakket, uw pakket, siparişin, kargon, twoje zamówienie, zamówienia,
  twoja paczka, przesyłk, pesanan anda, paket anda, đơn hàng của, ваш заказ, вашего заказа, ваша посылка,
  ваше замовлення, ваша посилка, 您的订单, 您的包裹, ご注文, お荷物, 発送, 주문하신, 주문이, 배송이, طلبك, ההזמנה שלך
`;

/**
 * The words that a message uses if it really asks for the intent. Resetting a password needs none: no other message has
 * such a link.
 */
const TOPICS: Partial<Record<ActionIntent, Vocabulary>> = {
  confirm: createVocabulary([
    {
      words: `
        confirm, verif, vérif, activat, validat, signing up, signed up, registr, bestätig, aktivier, activer,
        conferm, attiva, bevestig, activeer, onay, doğrul, etkinleş, potwierd, aktyw, konfirm, aktif, xác nhận,
        xác minh, kích hoạt, подтвер, підтвер, активир, активув, верифи, регистр, реєстр, 确认, 確認, 验证, 驗證, 激活, 啟用,
        認証, 有効化, 登録, 확인, 인증, 활성화, تأكيد, تفعيل, אשר, אימות, पुष्टि, सत्याप
      `,
    },
  ]),
  'sign-in': createVocabulary([
    {
      words: `
        sign in, sign-in, signing in, log in, login, log-in, logging in, magic link, anmeld, einlogg, connecter,
        connexion, iniciar sesión, inicio de sesión, entrar, acesso, accedi, accesso, accedere, inlog, giriş,
        oturum, zalog, logowan, masuk, đăng nhập, войти, войд, вход, увійти, вхід, 登录, 登入, ログイン, 로그인, تسجيل الدخول
      `,
    },
  ]),
  accept: createVocabulary([
    {
      words: `
        invit, meeting, workspace, your team, the team, einlad, eingeladen, besprechung, réunion, convite, convid,
        reunión, reunião, riunione, uitnod, vergadering, davet, toplantı, zapros, zaprasz, spotkani, undang, rapat,
        lời mời, приглаш, встреч, запрош, зустріч, 邀请, 邀請, 会议, 会議, 招待, 초대, 회의, دعوة, הזמנה
      `,
    },
  ]),
  'manage-booking': createVocabulary([
    {
      words: `
        your booking, your reservation, your trip, your stay, your flight, your itinerary, ihre buchung, ihr flug,
        deine buchung, votre réservation, votre vol, votre séjour, tu reserva, su reserva, tu vuelo, sua reserva,
        seu voo, tua prenotazione, sua prenotazione, je boeking, uw boeking, rezervasyonun, twoja rezerwacja,
        pesanan anda, đặt chỗ của, ваше бронирование, ваш рейс, вашего рейса, ваше бронювання, 您的预订, ご予約, 예약하신, 예약이
      `,
    },
  ]),
  pay: createVocabulary([
    {
      words: `
        invoice, your bill, amount due, due on, due by, payment due, balance due, overdue, rechnung, fällig,
        zahlungserinnerung, facture, échéance, factura, vencimiento, recibo, cuota, fatura, boleto, vencimento,
        fattura, bolletta, scadenza, factuur, son ödeme, faktur, termin płatności, tagihan, hóa đơn, счет, счёт,
        рахун, к оплате, до сплати, 账单, 帳單, 請求, 청구, فاتورة, חשבונית
      `,
    },
  ]),
  track: createVocabulary([{ words: ORDER_TOPICS }]),
  'view-order': createVocabulary([{ words: ORDER_TOPICS }]),
};

const MAX_TEXT_LENGTH = 8000;

/** The text without the labels of its links. `links` has to be in the order of the text. */
function withoutLinks(text: string, links: readonly AnchorLink[]): string {
  let rest = '';
  let done = 0;
  for (const link of links) {
    const label = foldCase(link.text);
    const start = label ? text.indexOf(label, done) : -1;
    if (start === -1) continue;
    rest += `${text.slice(done, start)} `;
    done = start + label.length;
  }
  return rest + text.slice(done);
}

/**
 * Senders of newsletters put the same links around every message: "Log in", "Track order", "Manage booking". If a
 * message has such links, its text has to mention what a link asks for, outside of the links themselves.
 */
export function createTopicCheck(
  links: readonly AnchorLink[],
  { subject = '', text }: MessageText,
): (intent: ActionIntent) => boolean {
  let words: string | undefined;
  let hasFurniture: boolean | undefined;
  const speaksOf = (intent: ActionIntent): boolean => {
    const topic = TOPICS[intent];
    hasFurniture ??= links.some((link) => ACTION_LINK_BOILERPLATE.find(foldCase(link.text)));
    if (!topic || !hasFurniture) return true;
    words ??= `${foldCase(subject)}\n${withoutLinks(foldCase(text.slice(0, MAX_TEXT_LENGTH)), links)}`;
    if (topic.isIn(words)) return true;
    return intent === 'manage-booking' && BOOKING_REFERENCE_LABELS.isIn(words);
  };
  const answers = new Map<ActionIntent, boolean>();
  return (intent) => {
    const answer = answers.get(intent) ?? speaksOf(intent);
    answers.set(intent, answer);
    return answer;
  };
}
