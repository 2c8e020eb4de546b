import { saysTheSame } from '../drafts/draftContent';
import { PARTED_MESSAGE } from '../messages';
import { insist, LONG_PATIENCE_MS } from '../runner/insist';
import { readFile } from '../runner/letterFiles';
import type { LetterRunner } from '../runner/letterRunner';
import { checkDraft, findLostSave } from '../runner/ownDrafts';
import { traceLetter } from '../sending/letterTrace';
import {
  type LetterRequest,
  type LetterWriter,
  prepareLetter,
  type SendObstacle,
} from '../sending/prepareLetter';
import { DOUBLE_MESSAGE, NO_CONNECTION_MESSAGE } from '../sending/sendFailure';
import { findSendObstacle } from '../sending/sendForm';
import type { ComposerForm } from '../types';
import { hasDouble } from './doubles';
import type { LetterScreen } from './letterScreen';

export const SEND_FAILURE = 'Failed to send message';
/** How long Send waits for the check whether the draft still belongs to the letter. */
const PATIENCE_MS = 3000;

interface SendPress {
  runner: LetterRunner;
  screen: LetterScreen;
  /** Returns the letter with everything that was typed until now, and with the account's password. */
  capture: () => Promise<ComposerForm>;
  getWriter: () => LetterWriter;
  /** False as soon as Close was pressed or the letter has left its screen in another way. */
  isOpen: () => boolean;
  /** The user has been warned of sensitive content and sends the letter anyway. */
  isApproved: boolean;
  /** The date of the newest message when the letter was opened. */
  openedAt: number;
}

/** Handles a press on Send: the letter leaves, or the user is told why it can't. */
export async function pressSend(press: SendPress): Promise<void> {
  const { runner, screen, isOpen } = press;
  let judged: ComposerForm | null = null;
  let isReady = press.isApproved;
  let isFelt = false;
  const { saving } = runner.get();
  runner.hear({ type: 'sendPressed' });
  let letter = await press.capture();
  // The user may type while this waits. Then it starts again with the new text, so that all of it is sent.
  while (isOpen()) {
    const obstacle = findObstacle(runner, letter);
    if (obstacle) return refuse(runner, obstacle);
    if (!isReady) {
      if (!(await screen.getReady())) return;
      isReady = true;
      letter = await press.capture();
      continue;
    }
    if (!press.isApproved && isToBeJudged(letter, judged)) {
      if (await screen.askAboutSensitiveContent(letter)) return;
      judged = letter;
      letter = await press.capture();
      continue;
    }
    if (!isFelt) runner.app.feel('light');
    isFelt = true;
    const request = await prepare(press, letter);
    if (!isOpen()) return;
    if (typeof request !== 'function') return explain(press, request);
    const draft = await claimDraft(runner, letter, saving.isUnderWay);
    const isDouble = await isSentAlready(press, letter);
    const now = await press.capture();
    if (!isOpen()) return;
    if (isDouble) return tellDouble(runner);
    if (runner.get().isParted) return tellParted(runner);
    // There is no wait between this comparison and the sending, so no change can be missed.
    if (isSameLetter(now, letter)) return leave(press, letter, request(draft.id), draft);
    letter = now;
  }
}

function findObstacle({ app, hear }: LetterRunner, letter: ComposerForm): string | null {
  const obstacle = findSendObstacle(letter, Date.now());
  if (!letter.selectedFrom.address || obstacle) return obstacle ?? SEND_FAILURE;
  if (app.connectivity.get()) return null;
  hear({ type: 'hurried' });
  return NO_CONNECTION_MESSAGE;
}

/** The next press sends what is on screen. The other device's version stays in Drafts. */
function tellParted({ app, hear }: LetterRunner): void {
  app.showInfo(`${PARTED_MESSAGE} Press Send again to send this one.`);
  hear({ type: 'partingTold' });
}

/** To send it twice, the user has to press Send again. */
function tellDouble(runner: LetterRunner): void {
  refuse(runner, DOUBLE_MESSAGE);
  runner.hear({ type: 'doubleTold' });
}

export function refuse({ app }: Pick<LetterRunner, 'app'>, text: string): void {
  app.feel('error');
  app.showError(text);
}

/**
 * Whether the letter must be checked for sensitive content: only if it isn't encrypted, and again after a change of its
 * text or subject.
 */
const isToBeJudged = ({ encryption, html, subject }: ComposerForm, judged: ComposerForm | null) =>
  encryption.encryptionType === 'Standard encryption' &&
  (judged?.html !== html || judged.subject !== subject);

const prepare = ({ runner, screen, getWriter }: SendPress, form: ComposerForm) =>
  prepareLetter({
    form,
    reference: runner.get().reference,
    requests: runner.requests,
    contents: runner.contents,
    readFile: (file) => readFile(runner, file),
    writer: getWriter(),
    dispatch: runner.app.dispatch,
    onRecipientsFound: () => screen.markKeyless([]),
  });

function explain({ runner, screen }: SendPress, obstacle: SendObstacle): void {
  if ('needsPassword' in obstacle) {
    screen.askAccountPassword();
    return;
  }
  if (obstacle.withoutKey) screen.markKeyless(obstacle.withoutKey);
  refuse(runner, obstacle.text);
}

interface ClaimedDraft {
  /**
   * The draft that the service deletes when it accepts the letter. Missing if it isn't certain that the draft belongs
   * to the letter.
   */
  id?: string;
  html: string;
}

/**
 * Checks whether the draft still belongs to the letter. If that takes too long, the letter is sent without it, and the
 * runner deletes the draft afterwards.
 */
function claimDraft(
  runner: LetterRunner,
  { encryption }: ComposerForm,
  hasStoppedSave: boolean,
): Promise<ClaimedDraft> {
  const claim = async (): Promise<ClaimedDraft> => {
    // The service may still be storing the draft of a save that Send has broken off. The runner finds it afterwards.
    if (!hasStoppedSave) await findLostSave(runner);
    const html = await checkDraft(runner);
    return { html, id: runner.get().draft?.id };
  };
  // Another device may have chosen an encryption for it.
  const isOpen = encryption.encryptionType === 'Standard encryption';
  return insist(runner, isOpen ? LONG_PATIENCE_MS : PATIENCE_MS, claim, { html: '' });
}

/** Whether another device has sent the letter from the same draft. */
async function isSentAlready({ runner, openedAt }: SendPress, letter: ComposerForm): Promise<boolean> {
  const { isPerhapsSent, folders } = runner.get();
  const { sent } = folders;
  if (!isPerhapsSent || !sent) return false;
  return insist(runner, LONG_PATIENCE_MS, () => hasDouble(runner, sent, letter, openedAt), false);
}

/**
 * Whether the same letter would be sent. The settings of the encryption count; marks of recipients without a key don't.
 */
const isSameLetter = (one: ComposerForm, other: ComposerForm) =>
  one.encryption.encryptionType === other.encryption.encryptionType &&
  one.encryption.passwordSettings === other.encryption.passwordSettings &&
  one.encryption.v2vPassword === other.encryption.v2vPassword &&
  saysTheSame(one, other) &&
  one.blockquoteHtml === other.blockquoteHtml;

function leave(
  { runner, screen }: SendPress,
  letter: ComposerForm,
  request: LetterRequest,
  draft: ClaimedDraft,
): void {
  const form = withoutAccountPassword(letter);
  const trace = traceLetter({
    form: { ...form, ...request.body },
    contents: runner.contents,
    cipherText: request.cipherText,
    draftHtml: draft.html,
    since: runner.named.getNewestDate(),
  });
  // This must come before `leave`, which closes the letter: a closed letter isn't sent.
  runner.send(request, { type: 'handedOver', form, trace, ...(draft.id && { draftId: draft.id }) });
  screen.leave();
  runner.app.feel('success');
}

/** Only the composer keeps the account's password. */
export const withoutAccountPassword = (letter: ComposerForm): ComposerForm =>
  letter.encryption.v2vPassword === null
    ? letter
    : { ...letter, encryption: { ...letter.encryption, v2vPassword: null } };
