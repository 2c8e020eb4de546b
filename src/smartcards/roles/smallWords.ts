import { foldCase } from '../wordSearch';

/**
 * Small words between a number or date and the word that explains it, in the languages of the world's larger services.
 */

/** The words of a text. In some scripts they have signs between the letters: "है". */
export const listWords = (text: string): readonly string[] => text.match(/[\p{L}\p{M}]+/gu) ?? [];

const readWords = (words: string): ReadonlySet<string> => new Set(foldCase(words).trim().split(/\s+/));

/** Between a name and its number: "is", "lautet", "es el". */
export const NUMBER_FILLERS = readWords(`
  new nuevo nueva novo nova nuovo nuova nouveau neu nieuw ny nowy nový yeni baru mới новый новий ใหม่
  is are be as now it this here to the a an your below following equals code number no
  ist lautet heißt ihr dein der die das den hier nun jetzt nummer
  est le la votre ton voici suivant ci dessous c
  es el su tu este siguiente aquí
  é o seu teu seguinte
  è il tuo suo questo seguente
  het dit je uw
  är din ditt er det detta här on
  jest twój oto
  váš
  adalah ini anda ialah
  là của bạn
  ваш это твой вот є це
  είναι ο σας σου
  ein itt kami
  olan
  是 为 為 はは は です が 는 은 이 가 입니다 هو هي الخاص الخاصة بك הוא היא שלך שלכם है คือ ของคุณ ของคุณคือ
`);

/** In front of "code" these words don't name another kind of code: "this code", as against "region code". */
export const CODE_DETERMINERS = readWords(`
  your the this a an my our new following other another same valid voici nouveau dernier enter use type with is digit
  digits and or of by sms sent copy paste one get here
  character dedicated personal secret unique pin tan otp mfa fa app
  ihr ihren ihrem dein deinen deinem der den dem diesen diesem dieser einen einem ein mit per neuer neuen neuem
  folgenden folgendem ziffern stelliger stelligen
  je uw de deze een met nieuwe din denne en ny jouw cyfrowy twój swój ten ta
  bu size yeni için haneli váš tento az ezt 아래 다음 해당 새로운 위의 आपका यह
`);
/** Verbs for using a code, such as "enter". */
export const TYPING_WORDS = readWords(`
  enter use type input submit copy paste please
  geben gib verwenden verwende nutzen nutze tippen bitte eingeben sie
  saisissez saisir entrez utilisez renseignez merci veuillez
  introduce introduzca ingresa ingrese escribe usa utiliza utilice digita digite insira informe utilize por favor
  inserisci inserisca digiti usi utilizza utilizzi immetti
  voer vul gebruik typ ange skriv använd indtast tast brug bruk syötä käytä
  gir girin giriniz kullan kullanın yaz wpisz podaj użyj zadejte zadajte použijte introduceți folosiți unesite
  masukkan gunakan nhập dùng введите используйте укажите введіть використайте въведете εισαγάγετε χρησιμοποιήστε
  输入 輸入 使用 请输入 請輸入 入力 입력 أدخل استخدم הזן הזינו הקלידו दर्ज กรอก ป้อน
`);

/** In front of "code" these words say that it is the one that the message brings: "your code", "this code". */
export const DETERMINERS = readWords(`
  your this ihr ihre ihren ihrem dein deine deinen deinem diesen diesem diese dieser votre ton ce je jouw uw deze
  din ditt denna denne twój ten váš tento tu su este tuo suo questo seu teu tău bu ваш твой этот цей आपका
  following folgenden folgender folgendem suivant siguiente seguinte seguente volgende följande følgende aşağıdaki
  następujący poniższy следующий наступний
`);

/** Behind these words stands what a code is for, and not its kind: "code for your order", "Code zur Bestätigung". */
export const PURPOSE =
  /^ ?[(（,]|[\s,](?:for|to|you|that|für|zur|zum|um|pour|qui|para|que|per|che|voor|om|för|for|til|do|dla|pro|pre|untuk|để|cho|для|на|по|con|mit|med|com|à saisir|da inserire|a introducir|a inserir)\s|\s[לل]\p{L}/u;

/** Words that join two names: "Your PIN and your customer number:". */
export const CONJUNCTION = /\s(?:and|und|et|y|e|i|a|en|och|og|ja|ve|és|și|и|та|і|dan|và)\s|[&,，、和と]/;

/** Between a day or time and the word that explains it, or between a day and its time: "on Friday", "um", "at". */
export const MOMENT_FILLERS = readWords(`
  on at the of is from date time day and local hrs h around approx about scheduled
  today heute aujourd hui hoy hoje oggi vandaag idag bugün dzisiaj hari ini hôm nay сегодня сьогодні اليوم היום
  mon tue wed thu fri sat sun monday tuesday wednesday thursday friday saturday sunday tues thur thurs
  am um den der dem ist uhr gegen ca datum zeit mo di mi do fr sa so montag dienstag mittwoch donnerstag freitag
  samstag sonnabend sonntag
  le la à de du les est vers heure heures lun mar mer jeu ven sam dim lundi mardi mercredi jeudi vendredi samedi
  dimanche
  el los las a al del es hora horas fecha lunes martes miércoles jueves viernes sábado domingo
  em o as às dia data seg ter qua qui sex sáb dom segunda terça quarta quinta sexta feira
  il lo alle ore dal e gio mart lunedì martedì mercoledì giovedì venerdì sabato domenica
  op om het uur maandag dinsdag woensdag donderdag vrijdag zaterdag zondag ma wo vr za zo
  kl klo kello på måndag tisdag onsdag torsdag fredag lördag söndag mandag tirsdag lørdag søndag
  saat günü tarihi pazartesi salı çarşamba perşembe cuma cumartesi pazar pzt çar per cum cmt paz
  godz godzinie dnia w we dniu godzina poniedziałek wtorek środa czwartek piątek sobota niedziela pn wt śr czw pt
  sob nd pon niedz
  dne v ve hod pondělí úterý středa čtvrtek pátek neděle în ora luni marți miercuri joi vineri sâmbătă duminică
  pada pukul jam tanggal senin selasa rabu kamis jumat sabtu minggu vào lúc ngày giờ thứ hai ba tư năm sáu bảy
  chủ nhật
  в на во дата время пн вт ср чт пт сб вс понедельник вторник среда среду четверг пятница пятницу суббота
  субботу воскресенье
  о у час понеділок вівторок середа середу четвер п’ятниця п’ятницю субота суботу неділя неділю στις την
  mié jue vie sab sal sen sel rab kam jum min cn mån tis ons tors tor fre lör sön man tir tirs lør søn
  maanantai tiistai keskiviikko torstai perjantai lauantai sunnuntai ti ke to pe su po út st čt pá ne
  hétfő kedd szerda csütörtök péntek szombat vasárnap k sze cs p szo mie vin sâm dum
  δευτέρα τρίτη τετάρτη πέμπτη παρασκευή σάββατο κυριακή δευ τρί τετ πέμ παρ σάβ κυρ нд пʼятниця
  الاثنين الثلاثاء الأربعاء الخميس الجمعة السبت الأحد יום א ג ד ה ו ראשון שני שלישי רביעי חמישי שישי שבת
  सोमवार मंगलवार बुधवार गुरुवार शुक्रवार शनिवार रविवार सोम मंगल बुध गुरु शुक्र शनि रवि
  วันจันทร์ วันอังคาร วันพุธ วันพฤหัสบดี วันศุกร์ วันเสาร์ วันอาทิตย์ จันทร์ อังคาร พุธ พฤหัส ศุกร์ เสาร์ อาทิตย์
  月曜日 火曜日 水曜日 木曜日 金曜日 土曜日 日曜日 월요일 화요일 수요일 목요일 금요일 토요일 일요일
  日期 时间 時間 日時 月 火 水 木 金 土 日 周一 周二 周三 周四 周五 周六 周日 星期 날짜 시간 일시 월 화 수 목 금 토 일 في يوم الساعة ב ביום בשעה
`);

/** Between an old value and the new one: "from 07:20 to 08:05". */
export const CHANGE_LINKS = readWords(`
  to until for auf zu à au aux al a alle ao às para naar tot till til na на до ke menjadi sang thành
  至 到 为 為 に へ から 로 으로 에서 إلى → ➔ ⇒ ->
`);
