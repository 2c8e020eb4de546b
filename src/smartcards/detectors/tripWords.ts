import { createVocabulary, noAsciiWord, noLetter } from '../wordSearch';

/** The words of bookings, in the languages of the world's larger services. A longer word stands before its beginning. */

/** Without one of these a message is not searched for a flight. */
export const FLIGHT_KEYWORDS = createVocabulary([
  {
    words: `
      flight, boarding, itinerary, eticket, e-ticket, airline, flug, vuelo, volo, vlucht, uçuş, lotu,
      penerbangan, chuyến bay
    `,
  },
  { words: 'vol, voo', mayFollow: noAsciiWord, mayPrecede: noAsciiWord },
  { words: 'рейс, перелет, перелёт, авиабилет, вылет, посадочн, авіаквит, виліт' },
  { words: '航班, 机票, 機票, フライト, 搭乗, 航空券, 항공편, 탑승, 항공권, رحلة, טיסה' },
]);

/** Without one of these a message is not searched for a stay. */
export const STAY_KEYWORDS = createVocabulary([
  { words: 'hotel, hostel, apartment, accommodation, resort, guesthouse, guest house, booking.com, airbnb' },
  {
    words: `
      unterkunft, hôtel, hébergement, alojamiento, alloggio, konaklama, otel, zakwaterowanie, penginapan
    `,
  },
  { words: 'отел, гостиниц, хостел, апартамент, проживан, готел' },
  { words: '酒店, 飯店, ホテル, 宿泊, 호텔, 숙소, فندق, מלון' },
]);

/** Three capitals that are no airport. */
export const EXCLUDED_CODES: ReadonlySet<string> = new Set(
  `
    USD EUR RUB GBP THB CNY JPY UAH KZT TRY PLN AED CHF INR KRW VND IDR VAT PNR TAX FEE AND THE FOR YOU
    ETA ETD UTC GMT MSK PDF API OTP SMS FAQ CVV PIN USA RUS UAE ATM VIP ONE WAY NEW ALL
  `
    .trim()
    .split(/\s+/),
);

/** What stands in front of a booking's reference. */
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
  { words: 'référence de réservation, référence, numéro de réservation, numéro de confirmation' },
  { words: 'localizador, código de reserva, número de reserva, numero de reserva' },
  { words: 'codice prenotazione, codice di prenotazione' },
  { words: 'rezervasyon kodu, rezervasyon numarası' },
  { words: 'kod rezerwacji, numer rezerwacji' },
  { words: 'kode booking' },
  { words: 'mã đặt chỗ' },
  { words: '预订编号, 预订号, 确认号' },
  { words: '予約番号, 確認番号' },
  { words: '예약번호, 예약 번호, 예약코드, 예약 코드' },
]);

export const CHECKIN_LABELS = createVocabulary([
  {
    words: `
      check-in, check in, checkin, arrival, заезд, въезд, прибытие, заїзд, anreise, arrivée, llegada, entrada,
      arrivo, giriş, zameldowanie, 入住, チェックイン, 체크인
    `,
  },
]);

export const CHECKOUT_LABELS = createVocabulary([
  {
    words: `
      check-out, check out, checkout, departure, выезд, отъезд, виїзд, abreise, départ, salida, partenza,
      çıkış, wymeldowanie, 退房, チェックアウト, 체크아웃
    `,
  },
]);

export const HOTEL_NAME_LABELS = createVocabulary([
  {
    words: `
      hotel, property, accommodation, отель, гостиница, объект, готель, unterkunft, hôtel, alojamiento,
      struttura
    `,
  },
]);

export const NIGHTS = createVocabulary([
  {
    words: `
      night, nights, ноч*, ночі, ночей, nächte, nacht, nuit, nuits, noche, noches, notti, gece, noc*, 晚, 泊, 박
    `,
    mayPrecede: noLetter,
  },
]);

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
