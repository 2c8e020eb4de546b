import { createRoleWords } from './roleWords';

/** The words with which messages tell old values from new ones. */
export const CHANGE_WORDS = createRoleWords({
  /** Phrases that contain such words but mean nothing here. */
  nothing: `
    years old, year old, year-old, months old, new to, what's new, newsletter, new window, jahre alt,
    jahre alte, yaşında, new year, new york, new delhi, new zealand, new orleans, new jersey, nouvelle-zélande,
    neu-delhi, nova york, nueva york, nueva zelanda
  `,
  /** What follows is outdated. */
  former: `
    old, previous, previously, former, formerly, original, originally, earlier code, was scheduled, was due,
    was on, instead of, rather than, not at, not on, nicht um, nicht am, pas à, no a las, não às, non alle,
    niet om, niet op, inte kl, ikke kl, nie o, не в, replaces, in place of, alt, alte, alter, alten, altes,
    bisher, bisherige*, vorherige*, ursprünglich*, früher, frühere*, statt, anstatt, anstelle, ersetzt, war für,
    ehemalige*, ancien, ancienne, anciens, anciennes, précédent, précédente, précédents, initialement, initial,
    au lieu de, au lieu du, remplace, d'origine, d’origine, était prévu*, anterior, anteriores, anteriormente,
    antiguo, antigua, antiguos, en lugar de, en vez de, originales, reemplaza, sustituye, estaba previsto,
    estaba prevista, previo, previa, antigo, antiga, em vez de, ao invés de, em lugar de, substitui,
    estava previsto, vecchio, vecchia, vecchi, precedente, precedenti, invece di, anziché, al posto di,
    originario, originaria, originale, sostituisce, prima era, oud, oude, vorige, eerdere, voorheen,
    oorspronkelijk*, in plaats van, vervangt, was gepland, gammal, gamla, tidigare, ursprunglig*, istället för,
    i stället för, ersätter, gammel, gamle, tidligere, opprinnelig*, oprindelig*, i stedet for, erstatter,
    vanha, aiempi, aikaisempi, alkuperäinen, eski, önceki, stary, stara, stare, poprzedni*, pierwotn*, zamiast,
    zastępuje, wcześniejsz*, starý, stará, staré, původní*, předchozí*, místo, namísto, pôvodn*, predošl*, régi,
    korábbi, eredeti, vechi, veche, vechiul, anterioar*, inițial*, în loc de, stari, prethodn*, prvobitn*,
    umjesto, lama, sebelumnya, semula, menggantikan, cũ, trước đây, ban đầu, thay vì, thay cho, стар*, прежн*,
    предыдущ*, раньше, ранее, первоначальн*, вместо, заменяет, был назначен, попередн*, раніше, замість,
    початков*, предишн*, παλιός, παλιά, παλιό, προηγούμεν*, αρχικ*, αντί, 原定, 原计划, 原計劃, 原航班, 原时间, 原時間, 原订, 原先,
    旧, 舊, 之前的, 变更前, 變更前, 调整前, 調整前, 而非, 代替, 変更前, 以前の, 旧便, 元の, 当初, 기존, 이전, 변경 전, 변경전, 원래, السابق, السابقة, القديم,
    القديمة, الأصلي, الأصلية, بدلا من, بدلاً من, הקודם, הקודמת, הישן, הישנה, המקורי, המקורית, במקום, पुराना,
    पिछला, पुराने, पहले, เดิม, ก่อนหน้า
  `,
  /** What follows is valid. */
  current: `
    but at, but on, sondern, mais à, mais le, sino, mas às, ma alle, maar om, maar op, utan, men kl, ale o, а в,
    new, now, updated, revised, current, rebooked, instead, from now on, latest, amended, will depart,
    will leave, will now, neu, neue, neuer, neues, neuen, jetzt, nun, nunmehr, aktuell*, umgebucht, geänderte*,
    aktualisierte*, nouveau, nouvelle, nouveaux, nouvelles, nouvel, désormais, maintenant, actualisé*, modifié*,
    nuevo, nueva, nuevos, nuevas, ahora, actualizado, actualizada, actual, modificado, modificada, novo, nova,
    novos, novas, agora, atualizado, atualizada, atual, alterado para, alterada para, nuovo, nuova, nuovi,
    nuove, adesso, aggiornato, aggiornata, attuale, modificato, nieuw, nieuwe, nu, voortaan, huidige,
    gewijzigde, bijgewerkte, ny, nya, nytt, nye, nå, nyt, oppdatert, uppdaterad, opdateret, uusi, uudet, yeni,
    şimdi, artık, güncel, güncellenen, nowy, nowa, nowe, nowego, obecnie, teraz, aktualn*, zaktualizowan*,
    zmienion*, nový, nová, nové, nyní, teď, aktuální, új, mostantól, aktuális, módosított, nou, nouă, noua,
    noul, noile, acum, actualizat*, novi, sada, baru, terbaru, sekarang, kini, mới, hiện tại, bây giờ, нов*,
    теперь, сейчас, обновлен*, обновлён*, актуальн*, изменен на, изменён на, тепер, зараз, оновлен*, сега, νέος,
    νέα, νέο, νέες, τώρα, 新, 现改为, 現改為, 改为, 改為, 变更后, 變更後, 调整后, 調整後, 现在, 現在, 更改后, 変更後, 新しい, 現在の, 변경 후, 변경후, 새로운,
    새, 변경된, الجديد, الجديدة, الآن, الحالي, החדש, החדשה, חדש, חדשה, עכשיו, כעת, נוכחי, नया, नई, नए, अब, ใหม่,
    ปัจจุบัน
  `,
  /** "Instead of" in languages that say it behind the old day or time. */
  replaced: `yerine, helyett, sijaan, 대신, の代わり, के बजाय`,
  /** What stands in front of it in the sentence is outdated. */
  ended: `
    no longer works, no longer work, no longer valid, no longer active, no longer be used, no longer operat*,
    has expired, have expired, has been cancelled, has been canceled, been cancelled, been canceled,
    was cancelled, was canceled, is cancelled, is canceled, will not operate, stopped working,
    has been replaced, was replaced, replaced by, replaced with, ersetzt durch, remplacé par, sustituido por,
    reemplazado por, substituído por, sostituito da, vervangen door, expired on, have been cancelled,
    ist abgelaufen, nicht mehr gültig, gilt nicht mehr, wurde storniert, wurde annulliert, wurde gestrichen,
    ist gestrichen, wurde abgesagt, entfällt, fällt aus, funktioniert nicht mehr, verliert seine gültigkeit,
    ist nicht mehr, n'est plus, n’est plus, ne fonctionne plus, a expiré, est expiré, est périmé, a été annulé*,
    est annulé*, ya no es válid*, ya no funciona, ya no sirve, ha caducado, ha expirado, caducó,
    ha sido cancelado, ha sido cancelada, fue cancelado, fue cancelada, está cancelado, se ha cancelado,
    ha vencido, expiró, não é mais válid*, já não é válid*, não funciona mais, expirou, foi cancelado,
    foi cancelada, deixou de ser válid*, já não funciona, non è più valid*, non funziona più, è scaduto,
    è scaduta, è stato cancellato, è stata cancellata, è stato annullato, è stata annullata, è cancellato,
    non vale più, is verlopen, niet meer geldig, werkt niet meer, is geannuleerd, is vervallen,
    gäller inte längre, fungerar inte längre, har gått ut, är inställt, har ställts in, är inställd,
    gjelder ikke lenger, er utløpt, er innstilt, er kansellert, gælder ikke længere, er udløbet, er aflyst,
    ei ole enää voimassa, on vanhentunut, on peruttu, artık geçerli değil*, süresi doldu, süresi dolmuş*,
    iptal edildi, iptal edilmiştir, stracił ważność, wygasł, nie jest już ważny, nie działa, został anulowany,
    został odwołany, została odwołana, jest nieważny, utracił ważność, již neplatí, už neplatí, vypršel*,
    byl zrušen, je zrušen, lejárt, már nem érvényes, törölték, törölve, nu mai este valabil*, a expirat,
    a fost anulat*, više ne vrijedi, istekao, tidak berlaku lagi, sudah tidak berlaku, telah kedaluwarsa,
    sudah kedaluwarsa, telah dibatalkan, dibatalkan, đã hết hạn, không còn hiệu lực, đã bị hủy, đã hủy,
    больше не действ*, уже не действ*, больше не работает, истёк, истек, истекло, отменен*, отменён*,
    утратил силу, устарел*, більше не діє, вже не діє, не дійсний, скасовано, скасований, минув,
    вече не е валид*, изтекъл, отменен, έχει λήξει, δεν ισχύει πλέον, έληξε, ακυρώθηκε, 已失效, 已过期, 已過期, 不再有效,
    已作废, 已取消, 取消了, 有効期限が切れました, 無効になりました, 無効となりました, 使用できなくなりました, уже недействител*, 欠航, 만료되었, 만료됐, 더 이상 유효하지,
    더 이상 사용할 수 없, 결항, 취소되었, انتهت صلاحية, لم يعد صالح*, منتهي الصلاحية, تم إلغاء, ألغيت, פג תוקפו, פג תוקף,
    אינו בתוקף, כבר לא תקף, בוטלה, בוטל, समाप्त हो गया, समाप्त हो चुका, หมดอายุแล้ว, ยกเลิกแล้ว
  `,
  /** What follows is outdated, but only if the word is the whole label: "Before: 07:20". */
  before: `
    before, was, vorher, vor der änderung, avant, antes, prima, voor, före, før, ennen, önce, przed,
    przed zmianą, před, előtte, înainte, prije, sebelum, trước, до, было, до изменения, було, до зміни, πριν,
    之前, 前, 전, قبل, לפני, ก่อน
  `,
  after: `
    after, is, nachher, nach der änderung, après, después, depois, dopo, na, efter, etter, jälkeen, sonra, po,
    po zmianie, utána, după, nakon, sesudah, setelah, sau, после, стало, после изменения, після, після зміни,
    μετά, 之后, 后, 後, 후, بعد, אחרי, बाद, หลัง
  `,
  /** A day or time behind "to" replaces the one in front of it. */
  changed: `
    change, changes, änderung*, changement*, cambio*, cambió, alteração, mudança, modifica, wijziging*,
    ändring*, endring*, ændring*, değişiklik*, zmian*, změn*, módosít*, изменени*, змін*, perubahan, thay đổi,
    changed, rescheduled, moved, postponed, delayed, brought forward, retimed, geändert, ändert, verschoben,
    verschiebt, verlegt, vorverlegt, reporté*, avancé*, décalé*, déplacé*, retardé*, passe, cambiad*, cambia,
    reprogramad*, aplazad*, adelantad*, trasladad*, retrasad*, modificad*, pasa, remarcad*, adiad*, antecipad*,
    alterad*, mudou, reagendad*, passou, spostat*, posticipat*, anticipat*, cambiat*, riprogrammat*, modificat*,
    passa, verplaatst, verzet, gewijzigd, uitgesteld, vervroegd, flyttats, flyttad, ändrats, ändrad,
    senarelagts, flyttet, endret, ændret, utsatt, udskudt, siirretty, muutettu, muuttunut, değişti*,
    değiştirildi, güncellendi, ertelendi, przełożon*, przesunięt*, přesunut*, změněn*, átkerült, módosult,
    mutat, reprogramat*, diubah, dipindahkan, dijadwalkan ulang, đổi, dời, chuyển, перенес*, перенёс*, изменен*,
    изменён*, изменил*, сдвинут*, змінен*, преместен*, μεταφέρθηκε, άλλαξε, 变更, 變更, 调整, 調整, 更改, 改至, 推迟, 提前, 延误,
    延誤, 延後, 変更, 변경
  `,
  /** The time behind it replaces the one in front of it. */
  willLeave: `
    will now depart, will now leave, now departs, now leaves, wird abfliegen, startet nun, fliegt nun, partira,
    décollera, saldrá, despegará, partirá, sairá, decolará, partirà, decollerà, zal vertrekken, vertrekt nu,
    kommer att avgå, avgår nu, vil avgå, afgår nu, lähtee nyt, kalkacak*, odleci, wyleci, odletí, va pleca,
    akan berangkat, sẽ khởi hành, вылетит, отправится, вилетить, ще излети, θα αναχωρήσει, 将于, 將於
  `,
  /** What follows is outdated if the message names a new plan later. */
  planned: `
    scheduled*, planned, timetabled, planmäßig*, geplant*, flugplanmäßig*, prévu, prévue, prévus, programmé,
    programado, programada, previsto, prevista, programmato, programmata, gepland, geplande, planerad*, planlagt*,
    aikataulun mukainen, planlanan, tarifeli, planowan*, planovan*, plánovan*, tervezett, programat, jadwal,
    dijadwalkan, theo lịch, dự kiến, по расписанию, запланирован*, заплановано, за розкладом, προγραμματισμέν*, 计划,
    計劃, 預定, 预定, 定刻, 予定, 예정, المقرر, المجدول, המתוכנן, मूल, กำหนดการ
  `,
});
