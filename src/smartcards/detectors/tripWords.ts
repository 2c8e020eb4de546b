/*
 * Turns lists of words in many languages into the vocabularies by which flights, stays and
 * cancellations are recognised and read. Each is built once, when the module loads, from groups of
 * comma-separated words, and a group may limit what stands around its words, as for the short
 * "vol, voo, lot". Keyword lists decide whether a message is searched at all, labels and units
 * lead to the values, and the lists of conditions and offers limit what a match means. The stay
 * groups and CANCELLED each go into two vocabularies, so a word added there counts in both.
 * UNSUBSCRIBE_WORDS comes in through join(), whose comma is the separator here.
 */
import { createVocabulary, isEdge, noAsciiWord, noLetter, type WordGroup } from '../wordSearch';
import { UNSUBSCRIBE_WORDS } from './unsubscribeLink';

/**
 * The words of bookings, in the languages of the world's larger services. A longer word stands before its own
 * beginning, because the first match counts.
 */

/** Without one of these a message is not searched for a flight. */
export const FLIGHT_KEYWORDS = createVocabulary([
  {
    words: `
      flight, boarding, itinerary, eticket, e-ticket, airline, flug, vuelo, volo, vlucht, uçuş, lotu, lotnisk,
      flyg, avgång, flyv, flyreise, letenk, lento, repül, zbor, πτήση, penerbangan, chuyến bay
    `,
  },
  { words: 'vol, voo, lot', mayFollow: noAsciiWord, mayPrecede: noAsciiWord },
  { words: 'рейс, перелет, перелёт, авиабилет, вылет, посадочн, авіаквит, виліт' },
  {
    words: `
      airport, flughafen, aéroport, aeropuerto, aeroporto, luchthaven, flygplats, lufthavn, lentoasem,
      havalimanı, letiště, repülőtér, aeroport, bandara, sân bay, αεροδρόμιο, аэропорт, аеропорт, летище, volar,
      facturación online, 机场, 機場, 空港, 공항, مطار, נמל התעופה
    `,
  },
  { words: '航班, 机票, 機票, 便名, 航空, フライト, 搭乗, 航空券, 항공편, 탑승, 항공권, رحلة, טיסה' },
]);

/** With both days of a stay and another sign of a booking, these words are enough to recognise a stay. */
const CHECKOUT_WORDS: WordGroup = {
  words: `
      check-out, checkout, check out, uitchecken, utcheckning, utsjekking, udtjekning, wymeldowanie, trả phòng,
      退房, チェックアウト, 체크아웃, เช็คเอาท์, เช็กเอาต์, चेक-आउट
    `,
};

/** Without one of these a message is not searched for a stay. */
const STAY_GROUPS: readonly WordGroup[] = [
  { words: 'hotel, hostel, apartment, accommodation, resort, guesthouse, guest house, booking.com, airbnb' },
  {
    words: `
      unterkunft, hôtel, hébergement, alojamiento, alloggio, konaklama, otel, zakwaterowanie, penginapan
    `,
  },
  {
    words: `
      bed and breakfast, homestay, ferienwohnung, ferienhaus, pension, gasthof, gasthaus, gîte, chambre d'hôte,
      chambre d’hôte, maison d'hôte, maison d’hôte, casa rural, hostal, apartamento, pousada, albergo, agriturismo,
      vakantiehuis, vakantiewoning, appartement, appartament, apartament, pensjonat, noclegi, pansiyon
    `,
  },
  {
    words: `
      b&b, camping, campsite, campingplatz, soggiorno, séjour, estancia, estadia, verblijf, boende, vandrarhem,
      overnatting, overnatning, majoitus, ubytování, penzion, szálloda, szállás,
      cazare, pensiunea, smještaj, ξενοδοχεί, κατάλυμα, хотел, โรงแรม, ที่พัก, होटल
    `,
  },
  {
    words: `
      double room, single room, twin room, doppelzimmer, einzelzimmer, chambre double, habitación doble, quarto duplo,
      camera doppia, tweepersoonskamer, dubbelrum, pokój dwuosobowy, pokoju dwuosobowego, çift kişilik oda,
      двухместный номер, двомісний номер
    `,
  },
  { words: 'отел, гостиниц, хостел, апартамент, проживан, готел' },
  { words: '酒店, 飯店, ホテル, 宿泊, 旅館, 民宿, 호텔, 숙소, 펜션, فندق, מלון, khách sạn, nhà nghỉ' },
];
/**
 * Leaves out the check-out words on purpose of the rule above: "Check-in 14 March, Check-out 16
 * March" holds none of these words, so the days alone do not name a place to stay. The groups set
 * no bounds, which lets a stem do the work of its forms: "отел" reaches "отель" and "отеле" alike.
 * A bound behind the word would lose them, and each form would have to be listed.
 */
export const STAY_KEYWORDS = createVocabulary(STAY_GROUPS);
/**
 * Whatever STAY_KEYWORDS finds is found here too, since the same groups are spread in before the
 * check-out words. The wider list matters for a message such as "Check-in 14 March, Check-out 16
 * March" with the subject "Your stay at Larch Lodge has changed": no stay word occurs in it, only
 * "Check-out" does. Moving CHECKOUT_WORDS into STAY_GROUPS would make both vocabularies equal, and
 * a check-out would then count as a word for a lodging.
 */
export const STAY_OR_CHECKOUT_WORDS = createVocabulary([...STAY_GROUPS, CHECKOUT_WORDS]);

/** These words in front of an airport show that the message is about a rental car, even if it names a flight. */
export const CAR_WORDS = createVocabulary([
  {
    words: `
      car park, parking at, parking space, parkplatz, aparcamiento, estacionamento, parcheggio, parkeerplaats,
      otopark, парковк, pick-up, pickup, pick up, drop-off, drop off, rental, abholung, anmietung, mietwagen,
      retrait, prise en charge, recogida, levantamento, ritiro, ophalen, alış, odbiór, получение, выдача
    `,
  },
]);

/** Words in a subject that are no town, though they stand where a route would: around a dash, or beside a town. */
export const TOWNLESS_WORDS = createVocabulary([
  {
    words: `
      your, my, our, welcome, time, ready, back, next, fly, flights, flight, trip, travel, journey, check, reminder,
      update, details, information, airlines, airways, air, reise, ihr, ihre, dein, deine, votre, tu, su, il tuo
    `,
    mayFollow: noLetter,
    mayPrecede: noLetter,
  },
  {
    words: `
      booking, reserv, réserv, confirm, ticket, itinerary, receipt, boarding, buchung, bestätigung, conferm,
      prenotazione, bevestiging, boeking, rezerw, potwierdz, rezervasyon, бронирован, подтвержд, маршрутн
    `,
  },
]);

/** Three capitals that mean something other than an airport. */
export const EXCLUDED_CODES: ReadonlySet<string> = new Set(
  `
    USD EUR RUB GBP THB CNY JPY UAH KZT TRY PLN AED CHF INR KRW VND IDR VAT PNR TAX FEE AND THE FOR YOU
    SEK NOK DKK CZK HUF RON CAD AUD NZD SGD MXN BRL ILS ETA ETD UTC GMT MSK PDF API OTP SMS FAQ CVV PIN USA RUS UAE
    ATM VIP ONE WAY NEW ALL
  `
    .trim()
    .split(/\s+/),
);

/** The labels of booking references. */
export const BOOKING_REFERENCE_LABELS = createVocabulary([
  {
    words: `
      confirmation number, confirmation code, confirmation no., confirmation no, confirmation #, confirmation,
      booking reference, booking ref., booking ref, booking code, booking number, booking no., booking no,
      booking id, reservation code, reservation number, reservation no., reservation no, record locator
    `,
  },
  { words: 'pnr', mayFollow: noAsciiWord, mayPrecede: noAsciiWord },
  {
    words: `
      код бронирования, код брони, код бронювання, номер бронирования, номер брони, номер бронювання, бронь
    `,
  },
  { words: 'buchungscode, buchungsnummer, buchungsreferenz' },
  {
    words:
      'référence de réservation, référence dossier, référence du dossier, référence, numéro de dossier, dossier, numéro de réservation, numéro de confirmation',
  },
  { words: 'localizador, código de reserva, número de reserva, numero de reserva' },
  { words: 'codice prenotazione, codice di prenotazione' },
  { words: 'rezervasyon kodu, rezervasyon numarası' },
  { words: 'kod rezerwacji, numer rezerwacji' },
  { words: 'kode booking' },
  { words: 'mã đặt chỗ' },
  { words: '预订编号, 预订号, 确认号' },
  { words: '予約番号, 確認番号' },
  { words: '예약번호, 예약 번호, 예약코드, 예약 코드' },
  {
    words: `
      reservierungsnummer, reservierungscode, bestätigungsnummer, buchungsnr., buchungsnr, buchungs-nr.,
      buchungs-nr, n° de réservation, code de réservation, número de confirmación, nº de reserva,
      código da reserva, número da reserva, numero di prenotazione, numero prenotazione, numero di conferma,
      boekingsnummer, boekingscode, reserveringsnummer, reserveringscode, bevestigingsnummer, rezervasyon no,
      nr rezerwacji, numer potwierdzenia, nomor pemesanan, kode pemesanan, nomor konfirmasi, mã đặt phòng,
      mã xác nhận, 确认码, 確認號碼, 訂位代號, 訂房編號, 확인번호, رقم الحجز, رقم التأكيد, מספר הזמנה, מספר אישור
    `,
  },
]);

/** Bookings, behind which a reference may stand without a label. */
export const BOOKING_NOUNS = createVocabulary([
  {
    words: `
      booking, reservation, buchung, reservierung, réservation, reserva, prenotazione, boeking, reservering,
      rezervasyon, rezerwacja, rezerwacji, бронирование, бронирования
    `,
  },
]);

/**
 * Labels with the name of the lodging behind them, as in "Hotel: Grand Plaza" or "Unterkunft: Haus
 * am See". These are whole words, unlike the stems in STAY_GROUPS, because what follows a label is
 * taken for the name: with "отел" instead of "отель" the last letter would be left in front of it.
 * "Property", "объект" and "struttura" stand only here, so they can label a name but do not by
 * themselves make a message one to search for a stay.
 */
export const HOTEL_NAME_LABELS = createVocabulary([
  {
    words: `
      hotel, property, accommodation, отель, гостиница, объект, готель, unterkunft, hôtel, alojamiento,
      struttura
    `,
  },
]);

/**
 * Units behind a number, as in "2 nights" or "2泊". Only the side behind the word is bounded: a
 * letter there rules the match out, so "night" can stand before "nights" in the list without
 * cutting it short. The side in front stays open, because 晚, 泊 and 박 are written right against
 * their figure. An asterisk marks a stem with changing endings, such as "ноч*" for "ночь" and
 * "ночи". In "Nights\n2" the number comes behind the word, and no count is expected from it.
 */
export const NIGHTS = createVocabulary([
  {
    words: `
      night, nights, ноч*, ночі, ночей, nächte, nacht, nuit, nuits, noche, noches, notti, gece, noc*, 晚, 泊, 박
    `,
    mayPrecede: noLetter,
  },
]);

/**
 * Guests, adults and persons count alike, so "2 nights, 2 adults" gives two guests. No word for
 * children is listed: in "2 adults, 1 child" these words lead to the 2 only. The bound behind the
 * word keeps "person" from matching the beginning of "persons" or "personne", which have entries
 * of their own, while 名, 人 and 명 may touch the number in front, as in "2名". A language whose
 * endings change with the number needs a stem with an asterisk, as "гост*" has, or each form in
 * the list.
 */
export const GUESTS = createVocabulary([
  {
    words: `
      guest, guests, adult, adults, people, person, persons, гост*, взросл*, челов*, gäste, erwachsene,
      personne, personnes, adulte, adultes, huéspedes, adultos, ospiti, adulti, misafir, kişi, gości, dorosł*,
      名, 人, 명
    `,
    mayPrecede: noLetter,
  },
]);

/**
 * Wordings for a trip that does not take place, shared by CANCELLED_WORDS and CANCELLATION_WORDS.
 * Phrases are spelled out with their inner words, hence both "fällt aus" and "fällt leider aus":
 * the first does not occur in the second. The English entries are participles and negations, so
 * "You can cancel" and "free cancellation" do not match. "If your flight is cancelled" does, which
 * is why CONDITION_WORDS and CONDITION_ENDINGS exist beside this group. Nouns such as
 * "cancellation of" belong in the further groups of CANCELLATION_WORDS, or they would count as a
 * status too.
 */
const CANCELLED: WordGroup = {
  words: `
      cancelled, canceled, not operate, not be operating, no longer operat, no longer be operating,
      not going ahead, storniert, annulliert, gestrichen, abgesagt, fällt aus, fällt leider aus,
      findet nicht statt, findet leider nicht statt, kann nicht durchgeführt, kann leider nicht durchgeführt,
      annulé, ne sera pas assuré, cancelada, cancelado, anulada, anulado, no va a operar, no operará,
      não será operado, cancellata, cancellato, annullat, non sarà operato, cancel·lat, anulat, geannuleerd,
      gaat niet door, vervalt, is vervallen, inställt, inställd, ställts in, aflyst, aflýst, innstilt,
      kansellert, peruttu, peruutettu, iptal, gerçekleştirilemeyecek, anulowan, odwołan, nie odbędzie, zrušen,
      dibatalkan, đã hủy, đã bị hủy, ακυρώθηκ, ακυρωθεί, отменен, отменён, отменяется, не состоится, аннулир,
      скасован, не відбудеться, 已取消, 被取消, 航班取消, 原因取消, 因故取消, 不佳取消, 欠航, 運休, キャンセルされ, キャンセルしま, 결항, 취소되, تم إلغاء,
      בוטל
    `,
};

/** What a trip is, as in "Status: Cancelled". */
export const CANCELLED_WORDS = createVocabulary([CANCELLED]);

/** These words tell that a trip is cancelled, unless the sentence is about what happens in that case. */
export const CANCELLATION_WORDS = createVocabulary([
  CANCELLED,
  {
    words: `
      cancellation confirm, cancellation of, flight cancellation, flight cancelation, booking cancellation,
      had to cancel, have to cancel, stornierungsb, stornierung ihrer, stornierung deiner, annullieren,
      annullierung ihres, annullierung deines, entfällt, fällt wegen, fällt aufgrund, flugausfall,
      annulation de, annulation du, d'annuler, d’annuler, dû annuler, cancelación de, que cancelar, de cancelar,
      cancelamento de, cancelamento do, annullare, dovuto cancellare, cancellazione de, să anulăm,
      annulering van, moeten annuleren, niet worden uitgevoerd, tvingats ställa in, ställt in, aflyse,
      kansellere, perumaan, odwołać, ακυρώσουμε, ακυρώσαμε, отмена, отмене рейса, вынуждены отменить, 取消通知,
      キャンセル完了, キャンセルのお知らせ, 취소 완료, 취소 안내
    `,
  },
  {
    words: `
      stornierung bestätigt, stornobestätigung, annulation confirmée, confirmation d'annulation,
      confirmation d’annulation, cancelación confirmada, confirmación de cancelación,
      confirmación de la cancelación, cancelamento confirmado, confirmação de cancelamento,
      confirmação do cancelamento, conferma cancellazione, conferma di cancellazione, annulering bevestigd,
      bevestiging annulering, bevestiging van annulering, avbokning, avbestilling, afbestilling, iptal onayı,
      rezervasyon iptali, potwierdzenie anulowania, anulowanie rezerwacji, konfirmasi pembatalan, xác nhận hủy,
      отмены бронирования, отмене бронирования
    `,
  },
]);

/** In front of such a word these show that it is a condition: "If your flight is cancelled", "You can cancel". */
export const CONDITION_WORDS = createVocabulary([
  {
    words: `
      if, in case, in the event, whose flight, whose flights, you can, you may, can be, cannot be, free, fri, wenn, falls,
      deren flug, können, kannst, kostenlose, si, s'il, s’il, en cas, dont le vol, pouvez, gratuite, en caso, cuyo vuelo,
      puedes, gratuita, se o, se a, se seu, caso, cujo voo, pode ser, gratuito, se il, se la, in caso, il cui volo, puoi,
      als uw, als je, als de, indien, van wie, kunt, hvis, jos, jeśli, jeżeli, w razie, w przypadku, możesz, bezpłatne,
      eğer, ücretsiz, dacă, în cazul, αν, εάν, σε περίπτωση, если, в случае, можете, якщо, pokud, jika, nếu
    `,
    mayFollow: noLetter,
    mayPrecede: noLetter,
  },
  { words: 'should, wird, werden, sollte, om, vid, ved, при', mayFollow: isEdge, mayPrecede: noLetter },
  { words: '如, 若, 免费, 無料, 무료' },
]);

/** The same behind it, in languages that put conditions there. */
export const CONDITION_ENDINGS = createVocabulary([
  {
    words:
      '・, の場合, となった場合, た場合, の際, edilirse, edilmesi, edilebilir, koşul, 면, 시, 는 경우, 된 경우',
    mayFollow: isEdge,
  },
]);

/** Unless the message confirms a booking, these words show that it is an advertisement or a price alert. */
export const OFFER_WORDS = createVocabulary([
  { words: UNSUBSCRIBE_WORDS.join() },
  {
    words: `
      price alert, price drop, fare alert, preisalarm, alerte prix, alerte de prix, alerta de precio, alerta de preço,
      avviso di prezzo, prijsalert, fiyat alarmı, alert cenowy
    `,
  },
]);
