/*
 * Plays random sequences of composer actions against a local service and checks that no letter
 * ends up lost, doubled or cut short. Dice with a seed pick steps from `STEPS`, which act on the
 * shared desk and, where they write something, on the ledger `written` too. Between the steps the
 * standing network moves on by a random amount. Then all remaining work runs to its end, and what
 * Alice's folders hold is compared with the ledger. The subject ties a letter on screen to its
 * entry and to its stored copy.
 */
import { afterAll, expect, onTestFinished, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports below are evaluated, so the service is up when they
 * load. For the same reason it has to import its helper dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { decryptAES256P } from '@/accounts/keys';
import { decryptV2VMessageForUser } from '@/accounts/v2v';
import { readStoredDraft } from '@/mail/drafts/storedDraft';
import type { FullMessage } from '@/mail/records';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { createDice } from '@/testing/dice';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { type Desk, openDesk } from './testing/desk';
import { createStandingNetwork, type Trouble } from './testing/network';
import type { ComposerForm } from './types';

/**
 * Somebody writes, attaches, changes the encryption, sends, takes back, closes and reopens letters, while answers are
 * late, lost or refusals. Whatever the order, in the end each letter is in one place, with all that was written.
 */
const PASSWORD = 'Sunflower 7';

/**
 * Text without tags and file names without content, the form in which `readLetters` returns
 * letters too.
 */
interface Written {
  text: string;
  files: string[];
}

type Dice = ReturnType<typeof createDice>;

/**
 * The dice are spread into the storm, so a step can take `roll` and `pick` from its one argument.
 * `written` is keyed by subject.
 */
interface Storm extends Dice {
  desk: Desk;
  network: ReturnType<typeof createStandingNetwork>;
  written: Map<string, Written>;
}

/**
 * The first two choices clear the password settings, so that none stay behind from an earlier
 * "Encrypt by password".
 */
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

/**
 * Entries are never removed from `written`, so its size gives unique subjects: after two letters
 * comes "Letter 3". Even a letter in which nobody types is expected at the end, with empty text
 * and no files.
 */
function startLetter({ desk, written }: Storm): void {
  if (desk.screen) return;
  const subject = `Letter ${written.size + 1}`;
  written.set(subject, { text: '', files: [] });
  const { address, name } = ACCOUNTS.bob;
  desk.compose({ subject, to: [{ address, name, valid: true }] });
}

function type({ desk, written, roll }: Storm): void {
  const letter = written.get(desk.screen?.form.subject ?? '');
  if (!desk.screen || !letter) return;
  // An empty text yields no space here, so the words grow as "w12", then "w12 w700".
  letter.text += `${letter.text && ' '}w${Math.floor(roll() * 1000)}`;
  desk.screen.change({ html: `<p>${letter.text}</p>` });
}

/**
 * Works as a switch: a name that the letter already has is removed, a new one is added. So no
 * letter holds two files of the same name.
 */
function attach({ desk, written, pick }: Storm): void {
  const letter = written.get(desk.screen?.form.subject ?? '');
  if (!desk.screen || !letter) return;
  const { attachments, encryption } = desk.screen.form;
  // Together with the check in `encrypt`, which leaves letters with files alone, this keeps the
  // steps from combining files with a password.
  if (encryption.encryptionType === 'Encrypt by password') return;
  const filename = `${pick(['a', 'b', 'c', 'd'])}.txt`;
  if (letter.files.includes(filename)) {
    letter.files = letter.files.filter((file) => file !== filename);
    desk.screen.change({ attachments: attachments.filter((file) => file.filename !== filename) });
    return;
  }
  letter.files.push(filename);
  // The content of each file is its own name. "a.txt" has five characters, hence the size of 5
  // below.
  const uri = `data:text/plain;base64,${btoa(filename)}`;
  const file = { id: `picked ${filename}`, filename, size: 5, uri, type: 'text/plain' };
  desk.screen.change({ attachments: [...attachments, file] });
}

function encrypt({ desk, pick }: Storm): void {
  if (!desk.screen || desk.screen.form.attachments.length > 0) return;
  desk.screen.change({ encryption: pick(encryptions)(desk.screen.form) });
}

/** As a tap on its row does. */
async function reopen({ desk, pick }: Storm): Promise<void> {
  const { folders } = (await service.dev('GET', '/state?user=u_alice')).body;
  const { uids } = folders.find(({ id }: { id: string }) => id === 'alice-drafts');
  const own = uids.filter((uid: number) => uid > 1000);
  if (desk.screen || own.length === 0) return;
  const id = pick<number>(own);
  const { composers } = desk;
  // Not awaited, so other steps can happen while the draft is being read. It opens only if
  // `desk.composers` is still the same object by then.
  const reading = desk.store.dispatch(readStoredDraft({ mailbox: 'alice-drafts', id: String(id) }));
  void reading.then((stored) => {
    if (stored !== 'sending' && 'data' in stored && desk.composers === composers) {
      desk.compose({}, { mode: 'draft', data: stored.data });
    }
  });
}

/**
 * Repeated entries weigh more. If all are equally likely, half of the troubles meet the storing of
 * a draft, and two in five are a lost answer.
 */
const REQUESTS = [/(password-encrypted|messages)\/submit$/, /cancel$/, /drafts\/submit$/, /drafts\/submit$/];
const TROUBLES: Trouble[] = ['never arrives', 'answer lost', 'answer lost', 503, 400];

/**
 * Each of the 18 entries is one chance, so typing, listed three times, makes up about 15 of 90
 * steps. The loop awaits what a step returns; `void` lets sending and the passing of time overlap
 * with later steps.
 */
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
  ({ network, pick }) => network.trouble(pick(REQUESTS), pick(TROUBLES)),
  ({ network, pick }) => network.trouble(pick(REQUESTS), pick(TROUBLES)),
  ({ desk }) => void desk.screen?.send(),
  ({ desk }) => desk.undo(),
  ({ desk }) => desk.undo(),
  ({ desk }) => desk.screen?.close(),
  ({ desk }) => desk.screen?.close(),
  ({ desk, roll }) => void desk.pass(roll() * 3000),
  ({ desk, pick }) => desk.appState.set(pick(['active', 'background'])),
];

/**
 * Drafts and unencrypted letters carry their text openly. The others are decrypted, from the
 * message itself with Alice's keys or from separately stored content with the password, and lose
 * their tags: "<p>w1 w2</p>" becomes "w1 w2".
 */
async function readText(reader: TestClient, message: FullMessage): Promise<string> {
  if (message.isDraft || !message.encryptionType) return message.text ?? '';
  const toText = (html: string) => html.replace(/<[^>]*>/g, '');
  const { address, password, encryptedSeedPhrase: phrases } = ACCOUNTS.alice;
  if (message.encryptionType === 'v2v') {
    const keys = { aliases: [], password, phrases, secret: message.secret, user: { address } };
    return toText(decryptV2VMessageForUser({ ...keys, message }));
  }
  const { content } = (await reader.get(`/v1/encrypted-content/${message.encryptedContent?.key}`)).body;
  return toText(JSON.parse(decryptAES256P(content, PASSWORD)).html[0]);
}

/** Every letter of the storm that Alice has anywhere. */
async function readLetters(reader: TestClient) {
  const letters: (Written & { subject: string })[] = [];
  // A letter found in both folders is listed twice, which makes the final comparison fail.
  for (const folder of ['alice-sent', 'alice-drafts']) {
    const path = `/v1/mailboxes/${folder}/messages`;
    const { results } = (await reader.get(`${path}?search=Letter`)).body;
    for (const { id } of results) {
      const message: FullMessage = (await reader.get(`${path}/${id}`)).body;
      const files = (message.attachments ?? []).map(({ filename }) => filename).sort();
      letters.push({ subject: message.subject, text: await readText(reader, message), files });
    }
  }
  // "Letter 10" sorts before "Letter 2" here. That does no harm, as the expected letters are
  // sorted in the same way.
  return letters.sort((a, b) => a.subject.localeCompare(b.subject));
}

vi.setConfig({ testTimeout: 60_000 });
afterAll(() => service.close());

/** `STORMS=1-500` runs as many others. The first two once left a copy too many. */
const [first, last = first] = (process.env.STORMS ?? '').split('-').map(Number);
/**
 * Without `STORMS`, `first` is 0 and the fixed list runs. "7" runs only seed 7, because `last`
 * defaults to `first`.
 */
const seeds = first
  ? Array.from({ length: last! - first + 1 }, (_, index) => first + index)
  : [106, 193, 1, 2, 3, 4];

test.each(seeds)('every letter is whole and in one place after storm %i', async (seed) => {
  for (const level of ['warn', 'error', 'debug'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  const desk = await openDesk(service);
  const dice = createDice(seed);
  const network = createStandingNetwork(dice);
  onTestFinished(network.remove);
  const storm: Storm = { ...dice, desk, network, written: new Map() };
  // One pace holds for the whole storm. At 1.5 the network advances at most once after a step, at
  // 4 up to three times, so slow storms pile up more open requests.
  const pace = dice.pick([1.5, 2, 4]);
  for (let step = 0; step < 90; step += 1) {
    await dice.pick(STEPS)(storm);
    await network.settle();
    for (let goes = Math.floor(dice.roll() * pace); goes > 0; goes -= 1) await network.advance();
  }

  network.calm();
  desk.appState.set('active');
  const finish = async () => {
    // Time passes only when the network has nothing to advance. The loop ends when neither has
    // anything left.
    while ((await network.advance()) || desk.pass(10_000)) await network.settle();
  };
  await finish();
  // Closing a letter that is still on screen can start new work, which needs the second `finish`.
  desk.screen?.close();
  await finish();
  network.remove();
  const written = [...storm.written]
    .map(([subject, { text, files }]) => ({ subject, text, files: [...files].sort() }))
    .sort((a, b) => a.subject.localeCompare(b.subject));
  const found = await readLetters(await service.signedIn('alice'));
  // Exact equality catches missing, doubled and altered letters alike. The network's log is shown
  // on failure, to retrace the storm.
  expect(found, network.log.join('\n')).toEqual(written);
  expect(openKeyValueStore('unsaved-letters').getAllKeys(), 'left on the device').toEqual([]);
});
