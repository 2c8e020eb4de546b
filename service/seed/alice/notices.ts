/*
 * Builds the mails with login codes, the system mails and those in other scripts, as pairs of
 * inbox id and message for fillInbox. The current time is needed for the login alert and for the
 * day named in the Arabic mail.
 */
import { pdfFile } from '../files';
import { DAY, HOUR, person, type SeedMessage } from '../seedMessage';
import { systemMessage as system } from '../systemMessages';

const TEMPLATE_HOST = 'https://content.vorlix.example/templates';
/**
 * The word has 19 letters, so eleven copies give 209, cut to 200. With the ending the name has 204
 * characters but 404 bytes in UTF-8, as a Cyrillic letter takes two.
 */
const LONG_NAME = `${'ПодтверждениеЗаказа'.repeat(11).slice(0, 200)}.pdf`;

/** Messages with codes, system messages, and two in other scripts or written from right to left. */
export function notices(now: number): [number, SeedMessage][] {
  // Id 94 is two minutes old by ageOf, so its ten minutes are still running, while 77 is 90 hours
  // old and its code has expired. Id 63 sets seen itself, because fillInbox would otherwise mark
  // it as read.
  return [
    [
      94,
      {
        from: person('Lockbox', 'no-reply@lockbox.example'),
        subject: 'Your verification code',
        lines: ['Your verification code is 482 913. It expires in 10 minutes.'],
      },
    ],
    [
      92,
      system('login-alert', {
        city: 'Oslo',
        country: 'Norway',
        loginAt: new Date(now - 3 * HOUR).toISOString(),
        device: "Nord 5 <b> & 'x' $&",
      }),
    ],
    [
      77,
      {
        from: person('Lockbox', 'no-reply@lockbox.example'),
        subject: '554433 is your login code',
        lines: ['Use 554433 to sign in. The code is valid for 10 minutes.'],
      },
    ],
    [
      63,
      {
        from: person('Почта Север', 'info@sever.example'),
        subject: 'Ваш код подтверждения',
        lines: ['Ваш код подтверждения: 731 204. Он действует 10 минут, никому его не сообщайте.'],
        files: [pdfFile(LONG_NAME, 4096, 1, 'Order')],
        seen: false,
      },
    ],
    [
      61,
      {
        from: person('さくら商店', 'order@sakura.example'),
        subject: 'ご注文',
        lines: ['ご注文ありがとうございます。', '商品は明日お届けします。'],
      },
    ],
    [
      60,
      {
        from: person('مكتبة النور', 'books@alnoor.example'),
        subject: 'طلبك',
        html: `<div dir="rtl"><p>شكراً لطلبك من مكتبة النور.</p><p>الكتب الثلاثة جاهزة منذ ${new Date(now - 2 * DAY).getDate()} من الشهر.</p></div>`,
      },
    ],
    [52, system('promotion', { url: `${TEMPLATE_HOST}/agents.html` }, 'A mailbox for your agent')],
    [51, system('welcome')],
    [50, system('aliases')],
    [49, system('discord')],
    [48, system('links')],
    [47, system('ecosystem')],
    [46, system('spring-letter', { url: `${TEMPLATE_HOST}/spring.html` }, 'A quiet spring')],
  ];
}
