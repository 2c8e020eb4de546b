/*
 * Fills the sent, drafts, junk and trash folders and two of the user's own. Each folder is a list
 * of tuples whose age in hours is turned into a time when the message is stored. The inbox must be
 * filled first, because the drafts look up the messages they answer there. When all folders are
 * stored, a last pass writes the link back from each answered message to its drafts.
 */
import { lockLetter } from '../../mail/encryption';
import { findMessage } from '../../mail/store';
import type { Reference } from '../../mail/types';
import type { User } from '../../world/types';
import type { World } from '../../world/world';
import { jpegFile, pdfFile, textFile } from '../files';
import { SEALED_FOR } from '../sealedSecret';
import { DAY, HOUR, person, type SeedMessage, storeSeedMessage } from '../seedMessage';
import { HINT, PASSWORD, sealed } from './friends';
import { ALICE, BOB, DANA, IVAN, JONAS, LIN, MIRA, PRIYA, SHOPLY, TIDE, TOM } from './people';

/** The message's id, the hours since it was stored, and its content. */
type Dated = [id: number, hoursAgo: number, message: SeedMessage];

/**
 * Takes the world only to lock the letter with a password, and the time only for that letter's
 * expiry.
 */
function sentMessages(world: World, now: number): Dated[] {
  // The four letters about the garden differ only in their lines. The shared thread number makes
  // them one conversation.
  const garden = (lines: string[]): SeedMessage => ({
    from: ALICE,
    to: [TOM, PRIYA],
    subject: 'Re: Garden project',
    lines,
    thread: 58,
  });
  // The ids do not follow the time: 203 is 40 hours old, but 204 is 250. Sorting by id and sorting
  // by date therefore give different lists.
  return [
    [
      90,
      70,
      {
        from: ALICE,
        to: [MIRA],
        subject: 'Photos for you',
        // The inbox has a message with the same id, which begins conversation 90.
        thread: '90_sent',
        lines: ['Here is the one from the pier.'],
        files: [jpegFile('pier.jpg', 96_000)],
      },
    ],
    [
      203,
      40,
      {
        from: ALICE,
        to: [DANA],
        subject: 'Re: Dinner on Friday',
        lines: ['With pleasure! At eight?'],
        thread: 71,
      },
    ],
    [204, 250, garden(['What a good idea. I ask the neighbours.'])],
    [205, 190, garden(['Then we need tools. Who has some?'])],
    [206, 100, garden(['I have ordered the seeds.'])],
    [207, 50, garden(['They should arrive this week.'])],
    [
      208,
      60,
      {
        from: ALICE,
        to: [BOB],
        subject: 'The code for the gate',
        lines: ['The gate opens with 2290.'],
        seal: sealed(
          { from: { ...ALICE, secret: SEALED_FOR.alice }, to: [{ ...BOB, secret: SEALED_FOR.bob }] },
          SEALED_FOR.alice,
        ),
      },
    ],
    [
      209,
      80,
      {
        from: ALICE,
        to: [IVAN],
        subject: 'Your papers',
        lines: ['The papers lie in the blue folder.'],
        // A function, because the lock needs the finished letter, which is handed in when the
        // message is sealed. The expiry counts from the seed time and not from the letter's own
        // date, so it lies 25 days ahead although the letter is 80 hours old.
        seal: (letter) =>
          lockLetter(world, letter, {
            password: PASSWORD,
            hint: HINT,
            expiredAt: new Date(now + 25 * DAY).toISOString(),
          }),
      },
    ],
    [
      210,
      120,
      {
        from: ALICE,
        to: [JONAS],
        subject: 'Offer and notes',
        lines: ['Both files are attached.'],
        files: [pdfFile('offer.pdf', 12_000, 2, 'Offer'), textFile('notes.txt', 640)],
      },
    ],
    [
      211,
      200,
      { from: ALICE, to: [LIN], subject: 'Library on Tuesday', lines: ['I return your book on Tuesday.'] },
    ],
    [212, 300, { from: ALICE, to: [DANA], subject: 'Thank you', lines: ['That was a lovely evening.'] }],
    [
      213,
      420,
      { from: ALICE, to: [BOB], subject: 'Key for the cellar', lines: ['It hangs beside the door.'] },
    ],
  ];
}

/**
 * Drafts 302 and 303 both answer message 56, so that message ends up with two draft references.
 * Drafts 304 and 305 answer nothing and therefore set isDraft themselves.
 */
function draftLetters(alice: User, now: number): Dated[] {
  // Gives the fields that make a letter a draft reply, to be spread into it.
  const replyTo = (id: number): Pick<SeedMessage, 'reference' | 'thread' | 'isDraft'> => {
    // The message must already be in the inbox. If it is not, taking the fields apart throws here
    // and the seeding stops.
    const { folder: mailbox, msgid, thread } = findMessage(alice, 'alice-inbox', id)!;
    // The draft's own thread is the id of the answered message, while the reference carries the
    // thread which that message was stored with. For 69 the draft gets thread 69.
    return { reference: { mailbox, id, action: 'reply', msgid, thread }, thread: id, isDraft: true };
  };
  return [
    [
      301,
      30,
      {
        from: ALICE,
        to: [LIN],
        subject: 'Re: Meeting points',
        lines: ['The second one is closer to me.'],
        ...replyTo(69),
      },
    ],
    [
      302,
      26,
      { from: ALICE, to: [DANA], subject: 'Re: Team lunch', lines: ['I come along.'], ...replyTo(56) },
    ],
    [
      303,
      25,
      {
        from: ALICE,
        to: [DANA],
        subject: 'Re: Team lunch',
        lines: ['I come, and I bring Lin.'],
        ...replyTo(56),
      },
    ],
    [
      304,
      20,
      {
        from: ALICE,
        to: [IVAN],
        subject: 'New access data',
        lines: ['The new code is'],
        isDraft: true,
        encryptionType: 'password',
        encryptedContent: { hint: HINT, expiredAt: new Date(now + 28 * DAY).toISOString() },
      },
    ],
    [
      305,
      15,
      {
        from: ALICE,
        to: [BOB],
        subject: 'Inventory',
        lines: ['The list as of today.'],
        isDraft: true,
        encryptionType: 'v2v',
        files: [textFile('inventory.txt', 3000)],
      },
    ],
  ];
}

const SPAM = person('Lucky Seven', 'play@luckyseven.example');
const OLD_NEWS = person('City Runners', 'news@cityrunners.example');

/**
 * These lists hold ages instead of dates, so they can be built once at load and need no current
 * time.
 */
const JUNK: Dated[] = [
  [401, 20, { from: SPAM, subject: 'Your seven free games', lines: ['Play today, pay never.'], seen: false }],
  [402, 90, { from: SPAM, subject: 'You almost won', lines: ['One more try and it is yours.'] }],
  [
    403,
    200,
    {
      from: person('Cheap Ink', 'sale@cheapink.example'),
      subject: 'Ink for less',
      lines: ['Ink for every printer.'],
    },
  ],
];

/**
 * The first three form one conversation, named after the id of its first message. They are four
 * hours apart, at 130, 126 and 122 hours.
 */
const TRASH: Dated[] = [
  [
    501,
    130,
    { from: OLD_NEWS, subject: 'Sunday run', lines: ['We meet at nine at the fountain.'], thread: 501 },
  ],
  [
    502,
    126,
    { from: OLD_NEWS, subject: 'Re: Sunday run', lines: ['Better at ten, it rains at nine.'], thread: 501 },
  ],
  [503, 122, { from: OLD_NEWS, subject: 'Re: Sunday run', lines: ['Ten it is.'], thread: 501 }],
  [504, 210, { from: SHOPLY, subject: 'Last chance', lines: ['The offer ends tonight.'] }],
];

const SHOPS = ['Bakery Korn', 'Bookshop Leaf', 'Cafe Anker', 'Bike Works'];

/**
 * Numbers fall as the age grows, so the highest receipt is the newest: index 0 gives 612 at 48
 * hours, index 11 gives 601 at 48 + 660 = 708 hours.
 */
const RECEIPTS: Dated[] = Array.from({ length: 12 }, (_, index) => {
  const shop = SHOPS[index % SHOPS.length]!;
  const number = 612 - index;
  // A string pattern replaces only the first space, which is enough as each shop name has just
  // one: "Bike Works" becomes bike-works.
  const address = `${shop.toLowerCase().replace(' ', '-')}@shops.example`;
  const lines = [`Thank you for your purchase of ${8 + index * 3}.40 EUR.`];
  return [number, 48 + index * 60, { from: person(shop, address), subject: `Receipt ${number}`, lines }];
});

const PLACES = ['Bergen', 'Lisbon', 'Trieste', 'Ghent', 'Riga'];

/**
 * The same order as the receipts: 705 is 300 hours old, and 701, the last, is 300 + 4 * 140 = 860.
 */
const TRAVEL: Dated[] = PLACES.map((place, index) => {
  const lines = [`Where to stay, what to see and what to eat in ${place}.`];
  return [705 - index, 300 + index * 140, { from: TIDE, subject: `Three days in ${place}`, lines }];
});

export function fillOtherFolders(world: World, alice: User, now: number): void {
  // The time is in the same unit as HOUR, so the age can simply be subtracted.
  const fill = (folder: string, messages: Dated[]) => {
    for (const [id, hoursAgo, message] of messages) {
      storeSeedMessage(world, alice, { folder, id, storedAt: now - hoursAgo * HOUR }, message);
    }
  };
  fill('alice-sent', sentMessages(world, now));
  fill('alice-drafts', draftLetters(alice, now));
  fill('alice-junk', JUNK);
  fill('alice-trash', TRASH);
  fill('alice-receipts', RECEIPTS);
  fill('alice-travel', TRAVEL);
  // Has to come after the drafts are stored, since it finds them among the user's messages.
  linkDrafts(alice);
}

/** Notes on each answered message which drafts answer it. */
function linkDrafts(user: User): void {
  // Walks through the messages of all folders and goes by the reference alone; isDraft is not
  // looked at. It adds to a list inside the answered message and leaves the map itself as it is. A
  // second run would enter each draft twice.
  for (const { folder: mailbox, id, reference } of user.messages.values()) {
    if (!reference) continue;
    const { action } = reference as Reference;
    findMessage(user, reference.mailbox, reference.id)!.draftReferences.push({ mailbox, id, action });
  }
}
