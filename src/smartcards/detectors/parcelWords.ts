import { createVocabulary, noAsciiWord, noLetter } from '../wordSearch';

/** Without one of these stems a message is not searched for a parcel. */
export const PARCEL_KEYWORDS = createVocabulary([
  { words: 'track, shipment, shipped, dispatched, parcel, package, delivery, courier' },
  {
    words: `
      sendung, paket, lieferung, versand, zustell, colis, livraison, expédi, suivi, envío, envio, paquete,
      entrega, seguimiento, rastreio, encomenda, spedizion, pacco, consegna, traccia, zending, pakket, bezorg,
      kargo, gönderi, teslimat, takip, przesyłk, paczk, dostaw, kurier, pengiriman, giao hàng, vận đơn
    `,
  },
  {
    words: `
      отслеж, трек, посылк, посилк, отправлени, відправлен, доставк, курьер, кур?єр, груз, ттн, накладн
    `,
  },
  {
    words:
      '包裹, 快递, 快遞, 物流, 运单, 運單, 配送, 発送, 荷物, 追跡, 배송, 택배, 운송장, شحن, طرد, משלוח, डिलीवरी',
  },
]);

/** The labels of tracking numbers. A longer label stands before its own beginning, because the first match counts. */
export const TRACKING_NUMBER_LABELS = createVocabulary([
  {
    words: `
      tracking number, tracking no., tracking no, tracking code, tracking #, tracking id, trackcode,
      track-code, trackingcode, tracking-code
    `,
  },
  { words: 'sendungsnummer, trackingnummer, paketnummer' },
  { words: 'numéro de suivi' },
  { words: 'número de seguimiento, número de rastreo, número de rastreio, código de rastreio' },
  { words: 'codice di tracciamento, numero di tracking' },
  { words: 'takip numarası, takip no, kargo takip' },
  { words: 'numer przesyłki, numer paczki, numer śledzenia' },
  {
    words: `
      трек-номер, трек номер, трекномер, трек-код, трек код, треккод, номер отслеживания, номер отправления,
      номер посылки, номер накладной, номер відстеження, номер посилки, ттн
    `,
  },
  {
    words:
      '运单号码, 运单号, 快递单号, 物流单号, 追跡番号, お問い合わせ番号, 伝票番号, 운송장 번호, 운송장번호, 송장 번호, 송장번호',
  },
  { words: 'nomor resi, mã vận đơn' },
  {
    words: `
      kollinummer, kolli-id, sändningsnummer, sendingsnummer, sporingsnummer, forsendelsesnummer, pakkenummer,
      lähetystunnus, seurantakoodi, číslo zásilky, číslo zásielky, csomagszám, număr awb, αριθμός αποστολής
    `,
  },
  {
    words: `
      de seguimiento, de suivi, di tracciamento, de rastreio, de rastreamento, de rastreo, śledzenia,
      tracking reference, parcel number, parcel no., shipment number, consignment number, waybill number,
      sendungsnr, sendungs-nr, sendungs-id, sendungsverfolgungsnummer, sendungsverfolgung, trackingnr,
      tracking-nr, tracking-nummer, tracking-id, paketnr, paket-nr, paketscheinnummer, n° de suivi, nº de suivi,
      numéro de colis, n° de colis, colis n°, colis nº, numéro d'expédition, numéro d’expédition,
      código de seguimiento, número de envío, nº de envío, código de rastreamento, número de rastreamento,
      numero di spedizione, numero spedizione, spedizione n., spedizione n°, codice spedizione, codice tracking,
      numero di tracciamento, zendingsnummer, zendingnummer, pakketnummer, track & trace-code,
      track & trace code, track & trace, track-en-trace, takip numaranız, takip kodu, gönderi numarası,
      nr przesyłki, nr paczki, numer nadania, numer listu przewozowego, no. resi, no resi, số vận đơn,
      номер відправлення, номер накладної, номер для отслеживания
    `,
  },
  {
    words: `
      运单编号, 運單號, 快遞單號, 物流單號, 追蹤編號, 追蹤號碼, 送り状番号, お問合せ番号, お問い合せ番号, お問い合わせ伝票番号, 荷物問い合わせno., 荷物問い合わせno,
      등기번호, رقم التتبع, رقم الشحنة, מספר מעקב, מספר משלוח, ट्रैकिंग नंबर
    `,
  },
]);

/** "Parcel" also means a plot of land. One of these words shows that the message is about a delivery. */
export const DELIVERY_WORDS = createVocabulary([
  {
    words: 'track, ship, dispatch, deliver, courier, carrier, on its way, collect, pick up, locker, customs',
  },
]);

/** A long number right behind one of these words is a tracking number. */
export const PARCEL_NOUNS = createVocabulary([
  {
    words: `
      parcel, package, shipment, sendung, paket, colis, envío, paquete, spedizione, pacco, zending, pakket,
      gönderi, paczka, paczkę, przesyłka, przesyłkę, посылка, посылку, отправление, посилка, посилку, відправлення, 包裹
    `,
    mayPrecede: noLetter,
  },
]);

/** A number behind one of these words is no tracking number, even if the message names a carrier. */
export const OTHER_NUMBERS = createVocabulary([
  {
    words: `
      order, invoice, customer, account, client, contract, article, item, sku, iban, vat, tax, registration,
      company no, company number, ticket, hotline, phone, call, fax, mobile, member, policy number, e-mail, email
    `,
  },
  {
    words: `
      bestell, auftrag, rechnung, kunden, vertrag, konto, telefon, artikel, steuer, mitglied, commande, facture,
      compte, téléphone, appelez, siret, pedido, factura, cliente, cuenta, teléfono, llám, llame, nif, encomenda n,
      fatura, conta, ligue, ordine, fattura, conto, telefono, chiama, partita iva, klant, factuur, rekening, bel ons,
      telefoon, kvk, sipariş, müşteri, hesap, zamówien, faktur, klient, nip, regon, pesanan, đơn hàng
    `,
  },
  { words: 'tel', mayFollow: noAsciiWord, mayPrecede: noAsciiWord },
  {
    words: `
      заказ, замовлен, счет, счёт, рахун, клиент, клієнт, договор, договір, телефон, звоните, инн, огрн, єдрпоу,
      электронн* почт, эл. почт, эл.почт
    `,
  },
  { words: '订单, 发票, 發票, 电话, 電話, 客户, 注文, 請求, 会員, 주문, 청구, 전화, 고객' },
]);

/** Words about tracking the visitors of a web site, which has "tracking numbers" too. */
export const WEB_TRACKING_WORDS = createVocabulary([
  { words: 'analytics, affiliate, campaign, conversion, pixel, advertis, measurement, tag manager' },
]);
