import { afterAll, expect, onTestFinished, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

/** The log of the day, which is printed if the test fails. */
const story = vi.hoisted((): string[] => []);

/** The letters that the user was told are not sent, each with the messages that were in Sent Mail at that moment. */
const denials = vi.hoisted((): { html: string; sent: Promise<number[]> }[] => []);

/** The letters of which the user was told that another device has changed them. */
const parted = vi.hoisted(() => new Set<string>());

/**
 * The letters that were closed while Send was getting them ready. They leave, unless the user hears of something else.
 */
const hurried = vi.hoisted(() => new Set<string>());

/** The drafts that another device has sealed, and what has left in the clear in spite of that. */
const secrets = vi.hoisted(() => ({ drafts: new Set<string>(), revealed: [] as string[] }));

vi.mock('./stepLetter', async (importOriginal) => {
  const { stepLetter } = await importOriginal<typeof import('./stepLetter')>();
  const hideTrace = (key: string, value: unknown) => (key === 'trace' ? undefined : value);
  const toLine = (event: LetterEvent, [{ id, form, place, draft }, ...commands]: Step) => {
    const detail = JSON.stringify({ ...event, form: undefined }).slice(0, 120);
    const orders = commands.map(({ type }) => type).join();
    return `  ${id.slice(0, 4)} ${form.html}: ${detail} > ${JSON.stringify(place, hideTrace)} ${draft?.id}: ${orders}`;
  };
  const isDenied = ({ news, place }: Letter, event: LetterEvent, [, ...commands]: Step) =>
    (event.type === 'told' &&
      (news === 'unsent' || (place.at === 'sending' && place.fate.is === 'refused'))) ||
    commands.some((command) => command.type === 'say' && command.isGood);
  const watchHurry = ({ form }: Letter, { type }: LetterEvent, [{ place }]: Step) => {
    const name = getName(toText(form.html));
    if (type === 'closed' && place.at === 'sending') hurried.add(name);
    if (['told', 'undoPressed', 'discarded'].includes(type)) hurried.delete(name);
  };
  const watchSecrets = ({ draft }: Letter, event: LetterEvent) => {
    if (!draft || !secrets.drafts.has(draft.id) || !('form' in event) || !event.form) return;
    const isOpen = event.form.encryption.encryptionType === 'Standard encryption';
    // From here on, the user sees the encryption on this device, too, and may change it.
    if (!isOpen) secrets.drafts.delete(draft.id);
    else if (event.type === 'handedOver') secrets.revealed.push(toText(event.form.html));
  };
  return {
    stepLetter: (letter: Letter, event: LetterEvent) => {
      const step = stepLetter(letter, event);
      story.push(toLine(event, step));
      if (isDenied(letter, event, step))
        denials.push({ html: letter.form.html, sent: listNew('alice-sent') });
      if (event.type === 'partingTold') parted.add(getName(toText(letter.form.html)));
      watchSecrets(letter, event);
      watchHurry(letter, event, step);
      return step;
    },
  };
});

import { decryptAES256P } from '@/accounts/keys';
import { decryptV2VMessageForUser } from '@/accounts/v2v';
import type { FullMessage } from '@/mail/records';
import { deviceFiles } from '@/platform/files';
import { createDice } from '@/testing/dice';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import type { LetterEvent } from './events';
import type { Letter } from './letter';
import { FILE_LOST_MESSAGE } from './messages';
import type { Step } from './steps/step';
import { type Desk, openDesk } from './testing/desk';
import { createStandingNetwork, type Trouble } from './testing/network';
import { createSecondDevice } from './testing/secondDevice';
import type { ComposerForm } from './types';

/**
 * Plays random days. The user writes letters, attaches files, changes the encryption, sends, presses Undo, closes and
 * reopens. Answers are late, lost or refusals. On some days another device of the account sends and saves letters with
 * the same subjects, and changes drafts. On hard days a second window writes the same letters, windows die, files can't
 * be read for a while, sessions can't be renewed, and the phone's clock is wrong. In the end each letter must be in one place with everything that
 * was written. Only a letter that both devices have changed may be there twice.
 *
 * On shared days another device goes on with the same drafts: it adds pictures, links and files, and seals letters. The
 * network repeats requests, and the folders have many pages. There, the user must have been told of each second version.
 * On hard shared days, windows die meanwhile, and drafts can't be read for a moment.
 *
 * On hurried days, letters are closed right after Send. They leave all the same.
 *
 * On broken days, letters with files are taken back and opened again and again, and the application often ends right
 * after Undo.
 */
const PASSWORD = 'Sunflower 7';
const SUBJECTS = ['Letter A', 'Letter B'];
const BOB = { address: ACCOUNTS.bob.address, name: ACCOUNTS.bob.name };
const ALICE = { address: ACCOUNTS.alice.address, name: ACCOUNTS.alice.name };

interface Written {
  words: string[];
  /** How often the other device has changed it. */
  foreignChanges: number;
  files: string[];
  /** Files that were only in a window that has died. They may be lost. */
  forgotten: Set<string>;
}

type Dice = ReturnType<typeof createDice>;

interface PickedFiles {
  /** The card doesn't answer. */
  isHidden: boolean;
  /** The device may forget a picked file when the window closes in which it was picked. Here it always does. */
  windows: Map<string, Desk>;
}

interface Storm extends Dice {
  /** The window in which the next step happens. */
  desk: Desk;
  /** The windows that are open. */
  desks: Desk[];
  other: TestClient;
  network: ReturnType<typeof createStandingNetwork>;
  files: PickedFiles;
  /** The letters by their first word, which is different for each. */
  written: Map<string, Written>;
  second: ReturnType<typeof createSecondDevice>;
}

const toText = (html: string) =>
  html
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
const getName = (text: string) => text.split(' ')[0] ?? '';

const encryptions: ((form: ComposerForm) => ComposerForm['encryption'])[] = [
  ({ encryption }) => ({ ...encryption, encryptionType: 'Standard encryption', passwordSettings: null }),
  ({ encryption }) => ({
    ...encryption,
    encryptionType: 'Vorlix encryption',
    v2vPassword: ACCOUNTS.alice.password,
    passwordSettings: null,
  }),
  ({ encryption }) => ({
    ...encryption,
    encryptionType: 'Encrypt by password',
    passwordSettings: { password: PASSWORD, expiration: '2100-01-01T00:00:00.000Z' },
  }),
];

function begin({ written }: Storm, device: string): string {
  const name = `${device}${written.size + 1}`;
  written.set(name, { words: [name], foreignChanges: 0, files: [], forgotten: new Set() });
  return name;
}

function startLetter(storm: Storm): void {
  const { desk, pick } = storm;
  if (desk.screen) return;
  const html = `<p>${begin(storm, 'here')}</p>`;
  desk.compose({ subject: pick(SUBJECTS), to: [{ ...BOB, valid: true }], html });
}

function addWord({ written, roll }: Storm, text: string): string {
  const word = `w${Math.floor(roll() * 100_000)}`;
  written.get(getName(text))!.words.push(word);
  return `${text} ${word}`;
}

function type(storm: Storm): void {
  const { screen } = storm.desk;
  if (screen?.isOpen) screen.change({ html: `<p>${addWord(storm, toText(screen.form.html))}</p>` });
}

function attach({ desk, written, files, pick }: Storm): void {
  if (!desk.screen?.isOpen) return;
  const { attachments, encryption, html } = desk.screen.form;
  if (encryption.encryptionType === 'Encrypt by password') return;
  const letter = written.get(getName(toText(html)))!;
  const filename = `${pick(['a', 'b', 'c', 'd'])}.txt`;
  if (letter.files.includes(filename)) {
    letter.files = letter.files.filter((file) => file !== filename);
    desk.screen.change({ attachments: attachments.filter((file) => file.filename !== filename) });
    return;
  }
  letter.files.push(filename);
  letter.forgotten.delete(filename);
  const uri = `blob:${files.windows.size}/${filename}`;
  files.windows.set(uri, desk);
  const file = { id: `picked ${filename}`, filename, size: 5, uri, type: 'text/plain' };
  desk.screen.change({ attachments: [...attachments, file] });
}

function encrypt({ desk, pick }: Storm): void {
  if (!desk.screen?.isOpen || desk.screen.form.attachments.length > 0) return;
  desk.screen.change({ encryption: pick(encryptions)(desk.screen.form) });
}

const DRAFTS = '/v1/mailboxes/alice-drafts/messages';

/** The messages that only fill the folders. */
const notes = new Set<number>();

/** The letters that the day has brought into a folder. */
async function listNew(folder: string): Promise<number[]> {
  const { folders } = (await service.dev('GET', '/state?user=u_alice')).body;
  const { uids } = folders.find(({ id }: { id: string }) => id === folder);
  return uids.filter((uid: number) => uid > 1000 && !notes.has(uid));
}

async function pickDraft({ pick }: Storm): Promise<number | undefined> {
  const own = await listNew('alice-drafts');
  return own.length > 0 ? pick<number>(own) : undefined;
}

/** Opens a draft as a tap on its row does. */
async function reopen(storm: Storm): Promise<void> {
  const { desk } = storm;
  const id = desk.screen ? undefined : await pickDraft(storm);
  if (id === undefined) return;
  const { composers } = desk;
  const reading = desk.outbox.openDraft({ mailbox: 'alice-drafts', id: String(id) });
  void reading.then((stored) => {
    if (stored !== 'sending' && 'params' in stored && desk.composers === composers) {
      desk.compose({}, stored.params);
    }
  });
}

const standard = (subject: string, text: string) => ({
  from: ALICE,
  to: [BOB],
  cc: [],
  bcc: [],
  subject,
  html: `<p>${text}</p>`,
  attachments: [],
});

async function sendElsewhere(storm: Storm): Promise<void> {
  const { other, pick } = storm;
  const letter = standard(pick(SUBJECTS), begin(storm, 'away'));
  await other.post('/v1/messages/submit', letter, await other.ticket());
}

const storeElsewhere = (storm: Storm) =>
  storm.other.post('/v1/messages/drafts/submit', {
    ...standard(storm.pick(SUBJECTS), begin(storm, 'there')),
    encryptionType: null,
  });

/**
 * If another device changes a draft between the check of the draft and the save that follows, the application can't
 * notice it. So this step happens only while no request is running.
 */
async function writeOnElsewhere(storm: Storm): Promise<void> {
  const { other, written, network } = storm;
  if (!network.isQuiet()) return;
  const id = await pickDraft(storm);
  const draft: FullMessage | undefined = id && (await other.get(`${DRAFTS}/${id}`)).body;
  const text = toText(String(draft?.html ?? ''));
  const letter = written.get(getName(text));
  // The draft of a cancelled encrypted letter has no text.
  if (!draft || !letter) return;
  letter.foreignChanges += 1;
  const attachments = (draft.attachments ?? []).map(({ filename, size, contentType }) => ({
    filename,
    size,
    contentType,
    contentDisposition: 'attachment',
    content: btoa(filename),
  }));
  const body = { ...standard(draft.subject, addWord(storm, text)), attachments };
  await other.post('/v1/messages/drafts/submit', { ...body, encryptionType: null, replaceDraftId: id });
}

async function changeTogether(storm: Storm, change: (draft: FullMessage, letter: Written) => Promise<void>) {
  const { written, network, second } = storm;
  if (!network.isQuiet()) return;
  const id = await pickDraft(storm);
  const draft = id && (await second.read(id));
  const letter = draft && written.get(getName(toText(String(draft.html))));
  if (!letter) return;
  letter.foreignChanges += 1;
  await change(draft, letter);
}

const addTogether = (storm: Storm) =>
  changeTogether(storm, async (draft, letter) => {
    letter.words.push(await storm.second.add(draft));
  });

const sealTogether = (storm: Storm) => changeTogether(storm, (draft) => storm.second.seal(draft));

/** Adds a word, and leaves the pictures and links of the other device in their places. */
function typeTogether(storm: Storm): void {
  const { screen } = storm.desk;
  if (!screen?.isOpen) return;
  const { html } = screen.form;
  const word = addWord(storm, toText(html)).split(' ').at(-1);
  screen.change({ html: `${html}<p>${word}</p>` });
}

/** More than two pages of newer messages. */
async function fillFolders(): Promise<void> {
  const note = { to: 'alice', from: ALICE, subject: 'Note', count: 70 };
  for (const folder of ['alice-sent', 'alice-drafts']) {
    const before = await listNew(folder);
    await service.dev('POST', '/messages', { ...note, folder });
    for (const id of await listNew(folder)) if (!before.includes(id)) notes.add(id);
  }
}

/** Presses Send, and closes the letter while the service looks for sensitive content. Sometimes it finds some. */
async function hurry({ desk, network, roll }: Storm): Promise<void> {
  const { screen } = desk;
  if (!screen?.isOpen) return;
  let answer = (_isSensitive: boolean) => {};
  desk.judge = () =>
    new Promise((judge) => {
      answer = judge;
    });
  void (screen.isWarned ? screen.sendOpenly() : screen.send());
  await network.settle();
  screen.close();
  desk.judge = async () => false;
  for (let goes = Math.floor(roll() * 4); goes > 0; goes -= 1) await network.advance();
  answer(roll() < 0.2);
}

const REQUESTS = [/(password-encrypted|messages)\/submit$/, /cancel$/, /drafts\/submit$/, /drafts\/submit$/];
const TROUBLES: Trouble[] = ['never arrives', 'answer lost', 'answer lost', 503, 400];

function disturb({ network, pick }: Storm): void {
  network.trouble(pick(REQUESTS), pick(TROUBLES));
}

/** If the service refused to cancel the second copy of a letter, both would arrive. */
function disturbTogether({ network, pick }: Storm): void {
  const path = pick(REQUESTS);
  const trouble = pick([...TROUBLES, 'repeated', 'repeated'] as const);
  network.trouble(path, path.test('cancel') && trouble === 400 ? 'repeated' : trouble);
}

const send = ({ desk }: Storm) => void desk.screen?.send();

const STEPS: ((storm: Storm) => unknown)[] = [
  startLetter,
  startLetter,
  type,
  type,
  type,
  attach,
  encrypt,
  reopen,
  reopen,
  disturb,
  disturb,
  send,
  ({ desk }) => desk.undo(),
  ({ desk }) => desk.undo(),
  ({ desk }) => desk.screen?.close(),
  ({ desk }) => desk.screen?.close(),
  ({ desk, roll }) => void desk.pass(roll() * 3000),
  ({ desk, pick }) => desk.appState.set(pick(['active', 'background'])),
];
const STEPS_ELSEWHERE = [sendElsewhere, storeElsewhere, writeOnElsewhere, writeOnElsewhere];

const STEPS_OF_SHARED_DAYS: ((storm: Storm) => unknown)[] = [
  ...STEPS.map((step) => (step === type ? typeTogether : step === disturb ? disturbTogether : step)),
  ...[addTogether, addTogether, addTogether, sealTogether, fillFolders, disturbTogether],
];

/** A draft or a folder can't be read at that moment. */
const disturbReading = ({ network, pick }: Storm) =>
  network.trouble(/^GET .*alice-(drafts|sent)/, pick(['never arrives', 503]));

/** Nothing can cancel what the network has repeated for a window that is dead by now. So it repeats nothing here. */
const STEPS_OF_HARD_SHARED_DAYS = [
  ...STEPS_OF_SHARED_DAYS.map((step) => (step === disturbTogether ? disturb : step)),
  ...[disturbReading, disturbReading],
];

const openNext = async (storm: Storm): Promise<void> => {
  const { network, desks, desk } = storm;
  let next: Desk | undefined;
  void openDesk(service, desk.device).then((opened) => {
    next = opened;
  });
  while (!next) {
    await network.settle();
    await network.advance();
  }
  next.openingMs = 300;
  desks.push(next);
  next.outbox.lookAfterLetters();
};

/** Kills the window. The device has everything that was typed more than a quarter of a second before. */
async function kill(storm: Storm): Promise<void> {
  const { desk, desks, network, other, written } = storm;
  desk.pass(300);
  await network.settle();
  const stored = await readLetters(other);
  for (const [name, { files, forgotten }] of written) {
    const copies = stored.filter(({ text }) => getName(text) === name);
    for (const file of files) if (!copies.some((copy) => copy.files.includes(file))) forgotten.add(file);
  }
  desk.die();
  desks.splice(desks.indexOf(desk), 1);
  if (desks.length === 0) await openNext(storm);
}

/** The session has run out, and the service can't renew it at that moment. */
function failRenewal({ network, pick }: Storm): void {
  network.trouble(pick(REQUESTS), 401);
  network.trouble(/auth\/refresh$/, 503);
}

/** Picked files can't be read for a while, as on a slow memory card. */
const hideFiles = ({ files }: Storm) => {
  files.isHidden = !files.isHidden;
};

const STEPS_OF_HARD_DAYS: ((storm: Storm) => unknown)[] = [
  (storm) => storm.desks.length < 2 && openNext(storm),
  (storm) => storm.desks.length < 2 && openNext(storm),
  kill,
  kill,
  failRenewal,
  hideFiles,
  hideFiles,
];

/** The application ends before the service has the first word that was typed after Undo. */
async function endAfterUndo(storm: Storm): Promise<void> {
  const { desk, network } = storm;
  const until = async (isTrue: () => boolean) => {
    for (let steps = 0; steps < 200 && !isTrue(); steps += 1) {
      desk.pass(10);
      await network.settle();
      await network.advance();
    }
  };
  if (!desk.screen?.isOpen) return;
  send(storm);
  await until(() => !desk.screen);
  desk.pass(50);
  desk.undo();
  await until(() => desk.screen?.isOpen === true);
  type(storm);
  await kill(storm);
}

const STEPS_OF_BROKEN_DAYS = [...STEPS, attach, reopen, reopen, send, send, endAfterUndo, endAfterUndo];

const STEPS_OF_HURRIED_DAYS = [...STEPS, hurry, hurry, hurry, hurry, kill];

async function readHtml(reader: TestClient, message: FullMessage): Promise<string> {
  if (message.isDraft || !message.encryptionType) return String(message.html ?? '');
  const { address, password, encryptedSeedPhrase: phrases } = ACCOUNTS.alice;
  if (message.encryptionType === 'v2v') {
    const keys = { aliases: [], password, phrases, secret: message.secret, user: { address } };
    return decryptV2VMessageForUser({ ...keys, message });
  }
  const { content } = (await reader.get(`/v1/encrypted-content/${message.encryptedContent?.key}`)).body;
  return JSON.parse(decryptAES256P(content, PASSWORD)).html[0];
}

interface Found {
  id: number;
  folder: string;
  text: string;
  html: string;
  files: string[];
}

/** Every letter of the storm that Alice has anywhere. */
async function readLetters(reader: TestClient): Promise<Found[]> {
  const letters: Found[] = [];
  for (const folder of ['alice-sent', 'alice-drafts']) {
    const path = `/v1/mailboxes/${folder}/messages`;
    for (const id of await listNew(folder)) {
      const message: FullMessage = (await reader.get(`${path}/${id}`)).body;
      const files = (message.attachments ?? []).map(({ filename }) => filename).sort();
      const html = await readHtml(reader, message);
      letters.push({ id, folder, text: toText(html), html, files });
    }
  }
  return letters;
}

/** What is wrong with a letter, if anything. */
function judge(name: string, { words, foreignChanges, files, forgotten }: Written, found: Found[]): string[] {
  const copies = found.filter(({ text }) => getName(text) === name);
  const faults: string[] = [];
  const has = ({ html, files }: Found, sign: string) =>
    new RegExp(`\\b${sign}\\b`).test([html, ...files].join(' '));
  const missing = words.filter((word) => !copies.some((copy) => has(copy, word)));
  if (missing.length > 0) faults.push(`${name} lacks ${missing.join(' ')}`);
  if (copies.length > 1 + foreignChanges) faults.push(`${name} is there ${copies.length} times`);
  const [copy] = copies;
  const list = (names: string[]) =>
    names
      .filter((file) => !forgotten.has(file))
      .sort()
      .join();
  if (foreignChanges === 0 && copy && list(copy.files) !== list(files)) {
    faults.push(`${name} has the files ${copy.files.join()}`);
  }
  return faults;
}

vi.setConfig({ testTimeout: 60_000 });
afterAll(() => service.close());

/** `STORMS=1-500` runs these seeds instead. The larger ones in the lists have once found a fault. */
const [first, last = first] = (process.env.STORMS ?? '').split('-').map(Number);
const chooseSeeds = (usual: number[]) =>
  first ? Array.from({ length: last! - first + 1 }, (_, index) => first + index) : usual;

const DAYS = [
  ...chooseSeeds([116, 128, 141, 198, 461, 1, 2, 3]).map((seed) => ['an ordinary', seed] as const),
  ...chooseSeeds([11, 22, 40, 48, 56]).map((seed) => ['a hard', seed] as const),
  ...chooseSeeds([47, 124, 296, 1, 2]).map((seed) => ['a broken', seed] as const),
  ...chooseSeeds([4, 28, 30, 34, 43]).map((seed) => ['a hurried', seed] as const),
  ...chooseSeeds([5, 16, 56, 106]).map((seed) => ['a shared', seed] as const),
  ...chooseSeeds([22, 36, 56, 96, 472, 615, 904]).map((seed) => ['a hard shared', seed] as const),
];

test.each(DAYS)('every letter is whole and in one place after %s day %i', async (kind, seed) => {
  for (const level of ['warn', 'error', 'debug'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  const files: PickedFiles = { isHidden: false, windows: new Map() };
  const isThere = (path: string) => desks.includes(files.windows.get(path)!);
  vi.spyOn(deviceFiles, 'read').mockImplementation(async (path) => {
    if (files.isHidden || !isThere(path)) throw new Error('The file can’t be read');
    return btoa(path.split('/')[1]!);
  });
  vi.spyOn(deviceFiles, 'exists').mockImplementation(async (path) => isThere(path));

  story.length = 0;
  denials.length = 0;
  parted.clear();
  notes.clear();
  hurried.clear();
  const desk = await openDesk(service);
  desk.openingMs = 300;
  const other = await service.signedIn('alice');
  const dice = createDice(seed);
  const desks = [desk];
  const network = createStandingNetwork(dice, story, (row) => {
    for (const one of desks) one.outbox.followCopies(row);
  });
  onTestFinished(network.remove);
  const second = createSecondDevice(other, dice);
  secrets.drafts = second.sealed;
  secrets.revealed = [];
  const storm: Storm = { ...dice, desk, desks, other, network, files, written: new Map(), second };
  const pace = dice.pick([1.5, 2, 4]);
  const isShared = kind.endsWith('shared');
  const isHard = kind.startsWith('a hard');
  const stepsTogether = isHard ? STEPS_OF_HARD_SHARED_DAYS : STEPS_OF_SHARED_DAYS;
  const isBroken = kind === 'a broken';
  const isHurried = kind === 'a hurried';
  const stepsAlone = isBroken ? STEPS_OF_BROKEN_DAYS : isHurried ? STEPS_OF_HURRIED_DAYS : STEPS;
  const steps = isShared ? stepsTogether : dice.pick([stepsAlone, [...stepsAlone, ...STEPS_ELSEWHERE]]);
  if (isHard) {
    // The clocks of phone and service differ by minutes.
    await service.dev('POST', '/time', { addMs: dice.pick([-240_000, 0, 240_000]) });
    desk.outbox.lookAfterLetters();
  }
  const said: string[] = [];
  const everyDesk = new Set(desks);
  for (let step = 0; step < 90; step += 1) {
    if (isHard || isBroken || isHurried) storm.desk = dice.pick(desks);
    const act = dice.pick(isHard ? [...steps, ...STEPS_OF_HARD_DAYS] : steps);
    story.push(`window ${[...everyDesk].indexOf(storm.desk) + 1}: ${act.name || act}`);
    await act(storm);
    for (const one of desks) everyDesk.add(one);
    await network.settle();
    for (let goes = Math.floor(dice.roll() * pace); goes > 0; goes -= 1) await network.advance();
  }

  network.calm();
  files.isHidden = false;
  const finish = () => network.finish(desks);
  // When its user returns, a window looks for the letters of dead ones.
  for (const one of desks) {
    one.appState.set('background');
    one.appState.set('active');
  }
  await finish();
  // After one letter was closed, another may open that was taken back.
  while (desks.some((one) => one.screen)) {
    for (const one of desks) one.screen?.close();
    await finish();
  }
  network.remove();
  for (const one of everyDesk) said.push(...one.said);
  const found = await readLetters(other);
  const faults = [...storm.written].flatMap(([name, letter]) => judge(name, letter, found));
  for (const { html, sent } of denials) {
    const denied = toText(html);
    const known = await sent;
    if (found.some(({ id, text }) => known.includes(id) && text === denied))
      faults.push(`${denied} was in Sent Mail when the user was told that it isn't sent`);
  }
  const isForgotten = [...storm.written.values()].some(({ forgotten }) => forgotten.size > 0);
  if (said.includes(FILE_LOST_MESSAGE) && !isForgotten) faults.push('A file was called lost');
  for (const name of hurried) {
    const isSent = found.some(({ folder, text }) => folder === 'alice-sent' && getName(text) === name);
    if (!isSent) faults.push(`${name} is not sent, and nobody was told`);
  }
  for (const text of secrets.revealed) faults.push(`${text} left in the clear`);
  for (const name of isShared ? storm.written.keys() : []) {
    const versions = found.filter(({ text }) => getName(text) === name);
    if (versions.length > 1 && !parted.has(name)) faults.push(`Nobody was told of the versions of ${name}`);
  }
  const tellStory = () =>
    [
      ...faults.map((fault) => `FAULT ${fault}`),
      ...story,
      ...found.map((letter) => JSON.stringify(letter)),
    ].join('\n');
  expect(faults, faults.length > 0 ? tellStory() : '').toEqual([]);
  const sentHere = found.filter(({ folder, text }) => folder === 'alice-sent' && !text.startsWith('away'));
  const announced = said.filter((text) => text === 'Message sent').length;
  expect(announced, 'announced as sent').toBeLessThanOrEqual(sentHere.length);
  const left = [...(await desk.app.records.readAll()).keys()];
  expect(left, left.length > 0 ? `left on the device\n${tellStory()}` : '').toEqual([]);
});
