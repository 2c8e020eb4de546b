/*
 * Turns comma-separated word lists into two tables, one for flights and one for stays, that say
 * which role a word gives to a day or time near it. Both tables share the lists for paperwork and
 * limits, so a word added to either of those changes how flights and stays are read alike. The
 * travel words are kept apart because their meaning shifts: "check-in" is a preparation for a
 * flight, but the arrival of a stay. Stays have no preparation role, so "dinner" says nothing
 * there. The keys must be the roles that `readMoments` handles, where a limit takes over the role
 * of the word before it and otherwise means `other`.
 */
import { createRoleWords } from './roleWords';

/** The words that explain days and times, in the languages of the world's larger services. */

/** Bookings, payments, deadlines and the like: their days and times are no part of the journey. */
const PAPERWORK = `
  booked, booked on, booking date, date of booking, date booked, reserved on, reservation date,
  reservation made, purchased, purchased on, purchase date, date of purchase, ordered on, order date, issued,
  issued on, issue date, date of issue, issuing date, ticketed, ticketing date, printed, printed on, created,
  created on, generated on, sent, sent on, updated, last updated, as of, confirmed on, received on, made on,
  requested on, paid, paid on, payment date, payment due, pay by, pay until, pay before, due, due date, due by,
  due on, deadline, valid until, valid from, valid to, valid through, expires, expires on, expiry, expiry date,
  expiration date, expiration, passport, visa, date of birth, birth, birthday, born, dob, refund*, cancel,
  cancel by, cancellation, free cancellation, opens, opens on, open on, open from, opening, available from,
  available on, check-in from, check in from, check-in starts, check-in begins, check-in available, closes,
  closes on, invoice date, charged on, debited on, member since, offer ends, sale ends, survey, renews on,
  date of application, hold until, on hold until, option until,

  gebucht am, gebucht, buchungsdatum, buchungstag, datum der buchung, buchung vom, reserviert am, gekauft am,
  kaufdatum, bestelldatum, ausgestellt*, ausstellungsdatum, ausstelldatum, gedruckt*, druckdatum, erstellt*,
  stand, gesendet*, bezahlt am, zahlbar bis, zu zahlen bis, zahlungsfrist, zahlung bis, fällig*, frist,
  gültig bis, gültig ab, ablaufdatum, läuft ab, ablauf, reisepass*, geburtsdatum, geboren, erstattung*,
  stornier*, kostenlos stornierbar, stornierung*, öffnet, möglich ab, ab dem, verfügbar ab, schließt,
  rechnungsdatum, abgebucht am,

  réservé le, réservation effectuée, date de réservation, date de la réservation, réservation du, acheté le,
  date d'achat, date d’achat, commandé le, émis le, date d'émission, date d’émission, émission, imprimé le,
  édité le, créé le, envoyé le, payé le, à payer avant, paiement avant, règlement avant, échéance, date limite,
  valable jusqu, expire, expire le, passeport*, date de naissance, né le, née le, remboursement, annulation*,
  annulation gratuite, ouvre, ouvre le, ouverture, ouvert à partir, à partir du, disponible dès, ferme,
  débité le, facture du,

  reservado el, fecha de reserva, fecha de la reserva, reserva realizada, comprado el, fecha de compra,
  fecha de emisión, emitido, emitido el, emisión, impreso, impreso el, creado el, enviado el, pagado el,
  pagar antes, pague antes, pago antes, vencimiento, vence, vence el, fecha límite, plazo, válido hasta, caduca,
  caduca el, caducidad, pasaporte, fecha de nacimiento, nacimiento, reembolso, cancelación,
  cancelación gratuita, se abre, abre el, abre, apertura, disponible desde, a partir del, cierra, cargo el,

  reservado em, data da reserva, data de reserva, reserva feita, comprado em, data da compra, data de compra,
  data de emissão, emitido em, emissão, impresso em, criado em, enviado em, pago em, pagar até, pague até,
  pagamento até, vencimento, vence em, prazo, válido até, expira em, validade, passaporte, data de nascimento,
  nascimento, cancelamento*, abre em, abertura, disponível a partir, a partir de, fecha em, fecha às,

  prenotato il, data di prenotazione, data prenotazione, prenotazione del, prenotazione effettuata,
  acquistato il, data di acquisto, data acquisto, emesso il, data di emissione, data emissione, emissione,
  stampato il, creato il, inviato il, pagato il, pagare entro, paga entro, pagamento entro, scadenza, scade,
  scade il, valido fino, passaporto, data di nascita, nato il, nata il, rimborso, cancellazione*, apre, apre il,
  disponibile dal, a partire dal, chiude,

  geboekt op, boekingsdatum, datum van boeking, gekocht op, aankoopdatum, uitgegeven op, afgifte*, geprint op,
  gemaakt op, verzonden op, betaald op, betalen voor, betaal voor, betaal vóór, vervaldatum, geldig tot,
  verloopt, paspoort*, geboortedatum, terugbetaling, annuler*, gratis annuleren, opent, beschikbaar vanaf,
  sluit,

  bokat, bokad, bokningsdatum, köpt, inköpsdatum, utfärdat, utfärdad, utskriven, skapad, skickat, betald,
  betalas senast, förfallodatum, förfaller, giltig till, giltigt till, passet, födelsedatum, född,
  återbetalning, avbokning, avboka, öppnar, tillgänglig från, stänger, bestilt, bestillingsdato, kjøpt, købt,
  utstedt, udstedt, skrevet ut, opprettet, betalt, betales innen, betales senest, forfallsdato, forfalder,
  gyldig til, fødselsdato, refusjon, avbestilling, åpner, åbner, tilgjengelig fra, stenger, lukker, varattu,
  varauspäivä, ostettu, myönnetty, maksettava, eräpäivä, voimassa, passi, syntymäaika, peruutus, avautuu,
  sulkeutuu,

  rezervasyon tarihi, rezervasyon yapılan tarih, satın alma tarihi, satın alındı, düzenlenme tarihi,
  düzenleme tarihi, basım tarihi, oluşturulma*, gönderildi, ödendi, son ödeme, ödeme tarihi, ödeme için son,
  son tarih, geçerlilik, pasaport*, doğum tarihi, iade, iptal*, ücretsiz iptal, açılır, açılış, açılacak,
  kapanır,

  data rezerwacji, zarezerwowano, data zakupu, kupiono, data wystawienia, wystawiono, wydrukowano, utworzono,
  wysłano, zapłacono, termin płatności, zapłać do, zapłać przed, płatność do, ważny do, ważne do, wygasa, paszport*,
  data urodzenia, zwrot*, anulowanie, bezpłatne anulowanie, otwiera się, otwarcie, od dnia, dostępne od, zamyka się,

  datum rezervace, rezervováno, zakoupeno, vystaveno, datum vystavení, vytištěno, vytvořeno, zaplatit do,
  splatnost, splatné do, platnost do, platí do, cestovní pas, datum narození, zrušení, otevírá se,
  foglalás dátuma, foglalás napja, kiállítva, kiállítás, fizetési határidő, határidő, érvényes, útlevél,
  születési*, lemondás, megnyílik, data rezervării, rezervat la, emis la, data emiterii, plătiți până, scadența,
  valabil până, pașaport, data nașterii, anulare*, se deschide,

  tanggal pemesanan, tanggal pembelian, dipesan pada, diterbitkan, tanggal terbit, dicetak, dibuat, dikirim,
  dibayar, bayar sebelum, batas pembayaran, batas waktu, jatuh tempo, berlaku hingga, paspor, tanggal lahir,
  pengembalian, pembatalan, dibuka, tersedia mulai, ditutup, ngày đặt, ngày mua, ngày xuất vé, ngày phát hành,
  ngày in, ngày tạo, đã gửi, thanh toán trước, hạn thanh toán, hạn chót, hộ chiếu, hết hạn, ngày sinh,
  hoàn tiền, hủy miễn phí, hủy, mở, đóng,

  дата бронирования, забронировано, дата покупки, куплено, дата оформления, оформлен*, дата выдачи,
  дата выписки, выписан, выдан, распечатано, напечатано, создан*, отправлен*, обновлено, оплачен*, оплатите до,
  оплатить до, срок оплаты, оплата до, срок, действует до, действителен до, истекает, паспорт*, дата рождения,
  возврат*, отмена, отменить, бесплатная отмена, бесплатно отменить, открывается, откроется, начинается,
  доступна с, закрывается, по состоянию на, дата бронювання, заброньовано, дата придбання, дата оформлення,
  дата видачі, надруковано, створено, надіслано, оплачено, сплатити до, сплатіть до, термін оплати, дійсний до,
  дата народження, повернення, скасування, відкривається, закривається, дата на резервацията, дата на издаване,
  валиден до, роден, ημερομηνία κράτησης, ημερομηνία έκδοσης, εκδόθηκε, πληρωμή έως, προθεσμία, λήγει,
  διαβατήριο, ημερομηνία γέννησης, ακύρωση, ανοίγει,

  预订日期, 預訂日期, 预订时间, 預訂時間, 订购日期, 下单时间, 下單時間, 订单日期, 出票日期, 出票时间, 出票時間, 开票日期, 開票日期, 购买日期, 打印时间, 列印日期, 创建时间, 发送时间,
  支付时间, 付款时间, 付款期限, 付款截止, 支付截止, 截止, 前支付, 有效期, 护照, 護照, 出生日期, 退款, 免费取消, 免費取消, 取消, 开放时间, 开始办理, 開放, 今天, 予約日, ご予約日,
  購入日, ご購入日, 発行日, 発券日, 印刷日, 作成日, 送信日時, 支払期限, お支払い期限, 支払い期限, 期限, 有効期限, パスポート, 旅券, 生年月日, 払戻, キャンセル, 受付開始, 開始, 締切,
  本日, 예약일, 예약 일자, 예약일자, 구매일, 결제일, 발권일, 발행일, 인쇄일, 작성일, 발송일, 결제 기한, 결제기한, 기한, 만료, 유효기간, 여권, 생년월일, 환불, 취소, 오픈, 시작,
  마감, 오늘, تاريخ الحجز, تاريخ الشراء, تاريخ الإصدار, صدر, طُبع, أُرسل, الدفع قبل, آخر موعد, تنتهي, صالح,
  جواز السفر, تاريخ الميلاد, استرداد, إلغاء, يفتح, תאריך ההזמנה, תאריך הזמנה, תאריך רכישה, תאריך הנפקה, הונפק,
  הודפס, נשלח, לתשלום עד, בתוקף, תוקף, דרכון, תאריך לידה, החזר, ביטול, נפתח, बुकिंग की तारीख, बुकिंग तिथि, जारी,
  जन्म तिथि, पासपोर्ट, วันที่จอง, วันที่ออก, หนังสือเดินทาง, วันเกิด, ชำระภายใน, ยกเลิก
`;

/** Words such as "by". The word in front tells what the deadline is for: "check-out by 11:00". */
const LIMITS = `
  no later than, not later than, until, till, by, before, spätestens, bis, bis zum, bis zu, vor dem, avant le,
  avant, au plus tard, jusqu'au, jusqu’au, jusqu'à, jusqu’à, antes del, antes de, a más tardar, hasta, hasta el,
  até, até o dia, entro, entro il, prima del, fino al, fino alle, uiterlijk, tot, tot en met, vóór, senast,
  till och med, innen, senest, frem til, viimeistään, tarihine kadar, najpóźniej, do dnia, nejpozději, până la,
  sebelum, sampai, hingga, paling lambat, trước ngày, trước, đến hết, не позднее, до, не пізніше, έως, μέχρι,
  之前, まで, 까지, حتى, قبل, עד
`;

/** Other things on the day of a journey, such as boarding or dinner. */
const PREPARATION = `
  boarding, boarding time, boarding starts, the gate, gate, gate closes, gate opens, gate closing, gate opening,
  be at the airport, at the airport, arrive at the airport, bag drop, baggage drop, check-in, check in,
  security, lounge, pick-up, pick up, pickup, drop-off, drop off, shuttle, transfer, meal, dinner, lunch,
  breakfast, meet, meeting, einstieg, einsteigen, einsteigezeit, gate schließt, gepäckabgabe, am flughafen,
  am gate, abholung, abendessen, treffen, treffpunkt, embarquement, enregistrement, présentez-vous,
  présentation, fin d'embarquement, dépose bagages, à l'aéroport, à l’aéroport, dîner, rendez-vous, navette,
  embarque, puerta de embarque, facturación, cierre de puertas, en el aeropuerto, preséntate, preséntese, cena,
  recogida, traslado, encuentro, portão, check-in fecha, apresente-se, no aeroporto, jantar, encontro,
  despacho de bagagem, imbarco, chiusura imbarco, consegna bagagli, in aeroporto, presentarsi, ritrovo, navetta,
  instappen, instaptijd, gate sluit, bagage-afgifte, op de luchthaven, diner, incheckning, ombordstigning,
  boardingtid, middag, middagsmat, innsjekking, lähtöselvitys, portti, portille, biniş, biniş saati,
  kapı kapanış, bagaj teslim, havalimanında, akşam yemeği, wejście na pokład, odprawa, zamknięcie bramki,
  nadanie bagażu, na lotnisku, kolacja, nástup, odbavení, beszállás, îmbarcare, naik pesawat, waktu boarding,
  di bandara, makan malam, lên máy bay, giờ lên máy bay, cửa ra máy bay, làm thủ tục, ăn tối, начало посадки,
  окончание посадки, посадка, посадка начинается, посадка заканчивается, выход на посадку, регистрац*,
  в аэропорту, ужин, встреча, сдача багажа, початок посадки, реєстрац*, в аеропорту, вечеря, επιβίβαση, 登机, 登機,
  登机时间, 登機時間, 值机, 值機, 到达机场, 晚餐, 搭乗時刻, 搭乗開始, 搭乗口, 保安検査, 集合, 夕食, チェックイン, 탑승시간, 탑승 시간, 탑승시각, 탑승 시작, 탑승, 체크인, 수속,
  저녁, الصعود, بوابة, עלייה למטוס, עליה למטוס, שער
`;

/**
 * Used for flights only; stays have their own list further down. "New time" and its translations
 * count as the departure, so "New time: 07:20" is read as `leaves`. In `readMoments`, length
 * matters: an entry of under five characters, such as "ab" or "dep", has to stand right in front
 * of its value, with nothing but filler words between, while a longer one may have one other word
 * there. "Departure Oslo 07:20" therefore still gets `leaves`, but with two such words between,
 * the time gets no role. A word right behind the value works too, as in "07:20発".
 */
const LEAVES = `
  new time, neue zeit, neue uhrzeit, nouvel horaire, nouvelle heure, nuevo horario, nueva hora, novo horário,
  nuovo orario, nieuwe tijd, ny tid, yeni saat, nowa godzina, новое время, новий час, 新时间, 新時間, 新しい時刻, dep,
  dep., depart, departs, departed, departing, departure*, leaves, leaving, leave, takes off, take-off, takeoff,
  outbound, abflug*, ab, abf., startet, abflugzeit, hinflug, départ, départs, part à, décolle*, décollage,
  aller, salida, sale, sale a las, despegue, despega, ida, saída, partida, parte às, decolagem, decola,
  partenza, parte, parte alle, decollo, andata, vertrek*, vertrektijd, heenvlucht, heenreis, avgång*, avgår,
  utresa, avgang*, avreise, utreise, afgang*, udrejse, lähtö*, lähtee, menolento, kalkış*, kalkar, gidiş, odlot,
  wylot*, odlatuje, odlet, odlétá, indulás, indul, plecare, pleacă, polazak, keberangkatan, berangkat,
  khởi hành, cất cánh, giờ bay, chiều đi, вылет*, вылетает, отправление, отправляется, туда, виліт, вилітає,
  відправлення, заминаване, αναχώρηση, 起飞, 起飛, 出发, 出發, 去程, 出発, 発, 往路, 출발, 가는 편, المغادرة, الإقلاع, يغادر, המראה,
  יציאה, प्रस्थान, ออกเดินทาง
`;

/**
 * Also for flights only. "An" is German here but an English article as well; with two characters
 * it explains a value behind it only if no other word comes between, which keeps most English
 * sentences out. Together with a word for leaving, these words also serve as table headings. With
 * "Departure" and "Arrival" on adjacent lines and then 07:20 and 09:45 on their own lines, the
 * first time gets `leaves` and the second `arrives`. If just one time follows the two headings, it
 * gets no role, because either heading could be meant.
 */
const ARRIVES = `
  arr, arr., arrive, arrives, arriving, arrival*, lands, landing, land, touchdown, ankunft*, an, landung,
  landet, arrivée, arrivées, arrive à, atterri*, llegada, llega, llega a las, aterriza*, chegada, chega,
  chega às, aterrissagem, pouso, arrivo, arriva, arriva alle, atterraggio, aankomst*, landt, ankomst*, ankommer,
  lander, landar, saapu*, varış*, varır, iniş, przylot*, przyjazd, ląduje, ląduj*, přílet*, přistání, érkezés,
  érkezik, sosire, dolazak, kedatangan, tiba, mendarat, hạ cánh, đến nơi, giờ đến, прилет*, прилёт*, прибыт*,
  прибывает, приліт*, прибут*, прибуває, кацане, άφιξη, 到达, 抵達, 抵达, 到着, 着, 도착, الوصول, يصل, נחיתה, הגעה, आगमन,
  ถึง
`;

/**
 * For flights. Preparations such as boarding explain only times, not days, because their headings also stand above the
 * whole journey.
 */
export const FLIGHT_MOMENTS = createRoleWords({
  leaves: LEAVES,
  arrives: ARRIVES,
  preparation: PREPARATION,
  other: PAPERWORK,
  limit: LIMITS,
});

/** For stays. Checking in is the arrival, and departing is the end of the stay. */
export const STAY_MOMENTS = createRoleWords({
  arrives: `
    check-in*, check in, checkin, arrival*, arriving, arrive, заезд*, въезд, прибытие, заїзд, anreise*, ankunft,
    arrivée, llegada, entrada, arrivo, giriş*, zameldowanie, przyjazd, 入住, 到着, チェックイン, 체크인, chegada, inchecken,
    aankomst, incheckning, ankomst*, innsjekking, indtjekning, saapuminen, tulopäivä, sisäänkirjautuminen,
    příjezd, nástup, érkezés, bejelentkezés, sosire, dolazak, настаняване, άφιξη, tanggal masuk, masuk,
    nhận phòng, ngày đến, تسجيل الوصول, الوصول, צ'ק-אין, צ׳ק-אין, הגעה, चेक-इन, เช็คอิน, เช็กอิน
  `,
  leaves: `
    check-out*, check out, checkout, departure*, departing, depart, выезд*, отъезд, виїзд, abreise*, départ,
    salida, partenza, çıkış*, wymeldowanie, wyjazd, 退房, 离店, 離店, チェックアウト, 체크아웃, saída, partida, uitchecken,
    vertrek, utcheckning, avresa, avreise, utsjekking, afrejse, udtjekning, lähtö*, lähtöpäivä,
    uloskirjautuminen, odjezd, távozás, kijelentkezés, plecare, odlazak, напускане, αναχώρηση, tanggal keluar,
    keluar, trả phòng, ngày đi, تسجيل المغادرة, المغادرة, צ'ק-אאוט, צ׳ק-אאוט, עזיבה, चेक-आउट, เช็คเอาท์,
    เช็กเอาต์
  `,
  other: PAPERWORK,
  limit: LIMITS,
});
