/*
 * Finds the link for unsubscribing in a message's HTML. Anchors are read in order; the first with
 * a fitting text ends the search, while one with only a fitting address is kept until the end.
 */
import { extractAnchors } from '@/html/htmlText';
import { getUrlHost } from '@/mailSafety/domains';

const LONGEST_LINK_TEXT = 60;

/**
 * Entries must be in lower case, as the link text is before the comparison, and free of commas,
 * because tripWords joins them into a comma-separated list.
 */
export const UNSUBSCRIBE_WORDS: readonly string[] = [
  ...['unsubscribe', 'opt out', 'opt-out', 'optout', 'stop receiving'],
  ...['manage preferences', 'manage subscriptions', 'manage email preferences', 'manage email subscriptions'],
  ...['abbestellen', 'abmelden', 'désabonner', 'désinscri', 'se désinscrire', 'darse de baja'],
  ...[
    'cancelar suscripción',
    'cancelar la suscripción',
    'descadastrar',
    'cancelar inscrição',
    'disiscriviti',
  ],
  ...['annulla iscrizione', 'uitschrijven', 'afmelden', 'abonelikten çık', 'wypisz', 'rezygnuj'],
  ...['berhenti berlangganan', 'hủy đăng ký'],
  ...['отписат', 'отказаться от рассыл', 'відписат'],
  ...['退订', '取消订阅', '退訂', '配信停止', '購読解除', '수신 거부', '구독 취소', 'إلغاء الاشتراك'],
];

interface UnsubscribeLink {
  url: string;
  host: string;
}

/** The link by which a message's sender lets go of the reader: by what it says, else by what its address says. */
export function findUnsubscribeLink(html: string): UnsubscribeLink | undefined {
  let fallback: UnsubscribeLink | undefined;
  for (const { href, text } of extractAnchors(html, 2000)) {
    const host = getUrlHost(href);
    if (!host || !/^https:\/\//i.test(href)) continue;
    const link = { url: href, host };
    const shown = text.toLowerCase();
    if (text.length <= LONGEST_LINK_TEXT && UNSUBSCRIBE_WORDS.some((word) => shown.includes(word)))
      return link;
    // `??=` keeps the first such address; a later link may still win by its text.
    if (/unsub|opt[-_]?out/i.test(href)) fallback ??= link;
  }
  return fallback;
}
