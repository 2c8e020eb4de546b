/**
 * A forwarded message has its old header in the text. The date there says when it was sent, and belongs to no journey.
 */

const readLabels = (labels: string) => labels.trim().split(/,\s*/).join('|');

/** The labels of header lines. */
const HEADER_LABELS = readLabels(`
  from, sent, date, to, cc, subject, reply-to, von, gesendet, datum, an, betreff, de, envoyé, à, objet, fecha,
  enviado, enviado el, enviado em, enviada em, enviada, para, asunto, assunto, data, da, inviato, a, oggetto,
  van, verzonden, aan, onderwerp, från, skickat, till, ämne, fra, sendt, dato, til, emne, lähettäjä, lähetetty,
  päiväys, vastaanottaja, aihe, od, wysłano, do, temat, odesláno, komu, předmět, feladó, elküldve, dátum,
  címzett, tárgy, de la, trimis, către, subiect, от, отправлено, дата, кому, тема, від, надіслано, από,
  στάλθηκε, ημερομηνία, προς, θέμα, kimden, gönderen, gönderildi, tarih, kime, konu, dari, dikirim, tanggal,
  kepada, ke, perihal, subjek, từ, đã gửi, ngày, tới, đến, chủ đề, 发件人, 寄件者, 发送时间, 寄件日期, 日期, 收件人, 主题, 主旨, 差出人,
  送信元, 送信日時, 日時, 日付, 宛先, 件名, 보낸 사람, 보낸 날짜, 날짜, 받는 사람, 제목, من, التاريخ, إلى, الموضوع, תאריך, נשלח, מאת, אל, נושא
`);
const HEADER_LINE = new RegExp(String.raw`^\s*(?:${HEADER_LABELS})\s?[:：]`, 'iu');

/** The end of the line above a quote: "On 1 January 2027 at 18:42 Tom wrote:". */
const ATTRIBUTION =
  /(?:wrote|schrieb|a écrit|escribió|escreveu|ha scritto|schreef|skrev|kirjoitti|napisał\(?a?\)?|napsal|írta|a scris|написал|написала|пише|написав|yazdı|menulis|đã viết|写道|寫道|님이 작성|كتب|כתב|έγραψε)\s*[:：]\s*$/iu;

const MAX_LINES = 8;

/** The text with blanks in place of such headers, so that all positions stay the same. */
export function withoutMailHeaders(text: string): string {
  if (!text.includes('@') && !/[:：]\s*$/m.test(text)) return text;
  const lines = text.split('\n');
  const blank = (line: string) => line.replace(/./g, ' ');
  for (let first = 0; first < lines.length; first += 1) {
    if (ATTRIBUTION.test(lines[first]!.slice(-40))) lines[first] = blank(lines[first]!);
    let next = first;
    while (next < lines.length && next - first < MAX_LINES && HEADER_LINE.test(lines[next]!)) next += 1;
    // Only lines with an e-mail address are a header. "From: Oslo, To: Berlin" is a journey.
    if (next - first < 2 || !lines.slice(first, next).some((line) => line.includes('@'))) continue;
    for (let index = first; index < next; index += 1) lines[index] = blank(lines[index]!);
    first = next - 1;
  }
  return lines.join('\n');
}
