/*
 * Builds the messages that people have sent to Alice, as pairs of id and description, with the
 * highest id first. Besides ordinary mail they cover threads, attachments, quoted replies and two
 * kinds of encryption. `sealed` encrypts the body with a shared secret and adds a copy of that
 * secret for each reader, while `lockLetter` protects a letter with a password, a hint and an
 * expiry. Both work through the `seal` callback, which receives the letter and returns the
 * encrypted one. Dates are relative to `now`, so the same messages are open or expired whenever
 * the seed runs.
 */
import { encryptText } from '../../keys';
import { lockLetter } from '../../mail/encryption';
import type { Letter } from '../../mail/types';
import type { World } from '../../world/world';
import { archiveFile, jpegFile, pdfFile, pngFile, textFile, workbookFile } from '../files';
import { SEALED_FOR, SECRET } from '../sealedSecret';
import { DAY, person, type SeedMessage } from '../seedMessage';
import { ALICE, BOB, CAROL, DANA, IVAN, JONAS, LIN, MIRA, PRIYA, TOM } from './people';

/**
 * 1,048,576 bytes. Sizes near a boundary are written with it: the panorama in message 73 has 5 *
 * MIB + 1 = 5,242,881 bytes, one more than five MiB.
 */
const MIB = 1024 ** 2;
/**
 * Alice under her sales alias. Message 76 reaches her only through this address in `cc`, so its
 * secret is sealed for the alias key at path 7 and not for her main key.
 */
const SALES = person('Alice Hart', 'sales@vorlix.example');

/**
 * Opens both locked messages, 91 and 74. They share password and hint, so the expiry alone decides
 * which of them can still be opened.
 */
export const PASSWORD = 'Sunflower 7';
export const HINT = 'A flower and a digit';

/** Encrypts a seeded message. `people` holds the secret for each person who can read it. */
export function sealed(people: Partial<Letter>, secret?: string): SeedMessage['seal'] {
  // Returns a function, since the body is known only once the letter exists. The text is taken
  // from `letter.html` while `html` is emptied in the new object, so the letter passed in stays
  // unchanged. `people` is spread after the letter and thus replaces whole lists such as `to` or
  // `cc`. In message 95 the body becomes encrypted text, Bob and Alice each carry their own copy
  // of the secret, and the letter itself carries Alice's. Without the second argument, `secret` is
  // undefined and the copies are found only with the people.
  return (letter) => ({
    ...letter,
    ...people,
    text: encryptText(letter.html.join(''), SECRET),
    html: [],
    encryptionType: 'v2v',
    secret,
  });
}

/**
 * The sender gets a copy of the secret as well, otherwise Bob could not read what he sent.
 * Spreading makes new objects, so the shared `BOB` and `ALICE` stay free of secrets.
 */
const FROM_BOB_TO_ALICE = {
  from: { ...BOB, secret: SEALED_FOR.bob },
  to: [{ ...ALICE, secret: SEALED_FOR.alice }],
};

/**
 * Three quotes nested in each other, from Lin to Tom to Jonas, with 24 numbered paragraphs in the
 * innermost. `line` starts at 0, so the points run from 1 to 24. Angle brackets around addresses
 * are escaped, as a browser would otherwise take them for tags.
 */
const REPLY_CHAIN = `<div dir="ltr">Agreed on all three points. I will bring the keys on Thursday.</div>
<br>
<div class="gmail_quote">
  <div dir="ltr" class="gmail_attr">On Tue, Lin Park &lt;lin@park.example&gt; wrote:<br></div>
  <blockquote class="gmail_quote" style="margin:0 0 0 .8ex;border-left:1px solid #ccc;padding-left:1ex">
    <div dir="ltr">The minutes are fine with me. Two remarks: the cellar is dry again, and the painter comes a week later.</div>
    <div class="gmail_quote">
      <div dir="ltr" class="gmail_attr">On Mon, Tom Weber &lt;tom.weber@werkstatt.example&gt; wrote:<br></div>
      <blockquote class="gmail_quote" style="margin:0 0 0 .8ex;border-left:1px solid #ccc;padding-left:1ex">
        <div dir="ltr">Here are the minutes: 1. the roof, 2. the cellar, 3. the keys. Please answer by Thursday.</div>
        <div class="gmail_quote">
          <div dir="ltr" class="gmail_attr">On Mon, Jonas Berg &lt;jonas@berg-office.example&gt; wrote:<br></div>
          <blockquote class="gmail_quote" style="margin:0 0 0 .8ex;border-left:1px solid #ccc;padding-left:1ex">
            ${Array.from({ length: 24 }, (_, line) => `<p>Point ${line + 1}: who takes care of it, and until when?</p>`).join('\n            ')}
          </blockquote>
        </div>
      </blockquote>
    </div>
  </blockquote>
</div>`;

/**
 * Unlike the reply chain, this has neither a `blockquote` nor a `gmail_quote` class. Only the
 * dashed line and the header lines below it show where the forwarded part begins.
 */
const FORWARDED = `<p>This is the way that we talked about.</p><br/><br/>
<div dir="ltr">---------- Forwarded message ---------<br>
From: <strong dir="auto">Lin Park</strong> <span dir="auto">&lt;lin@park.example&gt;</span><br>
Date: Sun, Mar 2, 2025 at 9:12 AM<br>Subject: Route<br>To: Jonas Berg &lt;jonas@berg-office.example&gt;<br><br>
<p>Over the old bridge, then left at the mill and straight on to the lake.</p></div>`;

/** Alice's mail from people, by id. */
export function friendsMessages(world: World, now: number): [number, SeedMessage][] {
  // Counts from `now` in either direction: `inDays(20)` lies twenty days ahead and `inDays(-1)`
  // one day back.
  const inDays = (days: number) => new Date(now + days * DAY).toISOString();
  // The content id equals the file name. Message 72 uses this one list both for its `cid:` image
  // links and for its attachments, so the two cannot drift apart. The three images come to 6 MiB
  // together.
  const inlineImages = ['a.png', 'b.png', 'c.png'].map((name) => pngFile(name, 2 * MIB, { cid: name }));
  // A thread is named by the id of its first message: 93 belongs to 71, and 88, 70 and 64 belong
  // to 58. Several entries are edge cases. Message 90 has file names with Cyrillic letters, `#`
  // and `%`, one named like the inherited property `constructor`, and a text of 1023 bytes, just
  // under one KiB. Message 75 is sealed with a secret that Alice's key cannot open, 57 has no
  // sender name, subject or body, and 56 lists Bob in both `to` and `cc`.
  return [
    [
      95,
      {
        from: BOB,
        subject: 'Key handover',
        lines: ['The archive code is 4711.'],
        seal: sealed(FROM_BOB_TO_ALICE, SEALED_FOR.alice),
      },
    ],
    [
      93,
      {
        from: DANA,
        subject: 'Re: Dinner on Friday',
        lines: ['Eight it is. I have booked the table by the window.'],
        thread: 71,
      },
    ],
    [
      91,
      {
        from: IVAN,
        subject: 'Contract',
        lines: ['The signed contract is in the safe on the second floor.', 'Please confirm until Friday.'],
        // The inner sender differs from Ivan, who appears on the outside. The expiry lies twenty
        // days ahead, so the password still works on a fresh seed.
        seal: (letter) =>
          lockLetter(world, letter, {
            password: PASSWORD,
            hint: HINT,
            expiredAt: inDays(20),
            innerFrom: person('Legal Office', 'legal@nordpost.example'),
          }),
      },
    ],
    [
      90,
      {
        from: MIRA,
        subject: 'Invoice 117',
        lines: ['Hello Alice,', 'the invoice and everything that belongs to it are attached.', 'Best, Mira'],
        flagged: true,
        files: [
          pdfFile('report.pdf', 15_700, 5, 'Invoice 117'),
          pdfFile('Счёт #5 50%.pdf', 8192, 1, 'Invoice 5'),
          workbookFile('budget.xlsx', 24_576),
          jpegFile('photo.jpg', 204_800),
          textFile('readme.txt', 1023),
          archiveFile('backup.tar.gz', 2_000_000),
          textFile('constructor', 12),
        ],
      },
    ],
    [
      88,
      {
        from: PRIYA,
        subject: 'Re: Garden project',
        lines: ['The seeds have arrived. Shall we start on Saturday?'],
        thread: 58,
      },
    ],
    [
      76,
      {
        from: BOB,
        subject: 'Offer',
        lines: ['We can deliver forty boxes by the end of the month.'],
        to: [CAROL],
        cc: [SALES],
        addressId: 'ad_alice_sales',
        seal: sealed({ cc: [{ ...SALES, secret: SEALED_FOR.aliceSales }] }),
      },
    ],
    [
      75,
      {
        from: BOB,
        subject: 'Old secret',
        lines: ['Nobody reads this any more.'],
        seal: sealed({ to: [{ ...ALICE, secret: SEALED_FOR.nobody }] }, SEALED_FOR.nobody),
      },
    ],
    [
      74,
      {
        from: IVAN,
        subject: 'Access data',
        lines: ['This was readable for a week.'],
        // The same lock with an expiry one day before `now`, so this letter is expired from the
        // start even for someone who knows the password.
        seal: (letter) =>
          lockLetter(world, letter, { password: PASSWORD, hint: HINT, expiredAt: inDays(-1) }),
      },
    ],
    [
      73,
      {
        from: MIRA,
        subject: 'Sunday',
        lines: ['Six pictures and the panorama from the tower.'],
        files: [
          ...Array.from({ length: 6 }, (_, index) => pngFile(`sunday-${index + 1}.png`, MIB)),
          pngFile('panorama.png', 5 * MIB + 1),
        ],
      },
    ],
    [
      72,
      {
        from: TOM,
        subject: 'Plans',
        html: `<p>Three drafts for the front:</p>${inlineImages.map(({ cid }) => `<p><img src="cid:${cid}" alt="${cid}" width="320"></p>`).join('')}<p>Which one do you like?</p>`,
        files: inlineImages,
      },
    ],
    [
      71,
      {
        from: DANA,
        subject: 'Dinner on Friday',
        lines: ['Are you free on Friday evening? I would like to try the new place at the harbour.'],
        thread: 71,
        answered: true,
      },
    ],
    [
      70,
      {
        from: TOM,
        subject: 'Re: Garden project',
        lines: ['I can bring the wheelbarrow and two spades.'],
        thread: 58,
      },
    ],
    [
      69,
      {
        from: LIN,
        subject: 'Meeting points',
        plain: 'See (https://a.example/x), mail Bob@a.example. Or shop.example.co.uk/p! one=1 online=yes',
        flagged: true,
      },
    ],
    [66, { from: JONAS, subject: 'Re: Minutes of Monday', html: REPLY_CHAIN }],
    [
      64,
      {
        from: PRIYA,
        subject: 'Re: Garden project',
        lines: ['The neighbours agree, as long as the path stays free.'],
        thread: 58,
      },
    ],
    [
      58,
      {
        from: TOM,
        subject: 'Garden project',
        lines: ['The yard behind the house lies waste. Shall we make a garden of it?'],
        thread: 58,
        answered: true,
      },
    ],
    [57, { from: person('', 'x@quiet.example'), subject: '', html: '', seen: false }],
    [
      56,
      {
        from: DANA,
        subject: 'Team lunch',
        lines: ['Lunch on Wednesday at noon, who comes along?'],
        to: [ALICE, BOB],
        cc: [BOB, CAROL],
      },
    ],
    [
      55,
      {
        from: person('Ticket Desk', 'noreply@tickets.example'),
        subject: 'Case 12',
        lines: ['Your case was answered. Reply to this mail to add something.'],
        replyTo: [person('Case 12', 'case-12@tickets.example')],
        files: [textFile('ticket.txt', 2048, true)],
      },
    ],
    [45, { from: JONAS, subject: 'Fwd: Route', html: FORWARDED }],
  ];
}
