import { type Clock, waitAtMost } from '@/platform/clock';
import { listenToLine } from '@/platform/exchange';
import { saysTheSame } from '../drafts/draftContent';
import type { FormChange, LetterScreen, Question } from '../letterScreen';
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
import { isSenderOpen } from './sender';

export const SEND_FAILURE = 'Failed to send message';

/** If the line is silent for so long, there is no connection. */
const SILENCE_MS = 10_000;

interface SendPress {
  runner: LetterRunner;
  getScreen: () => LetterScreen;
  /** The letter as it was reported last. */
  getLetter: () => ComposerForm;
  /** Returns the letter with everything that was typed until now, and with the account's password. */
  capture: () => Promise<ComposerForm>;
  change: (change: FormChange) => Promise<void>;
  getWriter: () => LetterWriter;
  /** False if the letter was taken back, or its account isn't on screen any more. */
  isWanted: () => boolean;
  /** Called when the letter has left. */
  onLeft: () => void;
  /** The user has been warned of sensitive content and sends the letter anyway. */
  isApproved: boolean;
  /** The date of the newest message when the letter was opened. */
  openedAt: number;
}

/** Why the letter can't leave: a text for the user, or a question that its composer has to ask. */
export interface Obstacle {
  text?: string;
  ask?: Question;
}

const NO_CONNECTION: Obstacle = { text: NO_CONNECTION_MESSAGE };

/**
 * Gets the letter ready and sends it, also if its composer closes meanwhile. Returns what stands in the way, or null if
 * the letter has left or isn't wanted any more.
 */
export async function pressSend(press: SendPress): Promise<Obstacle | null> {
  const { runner, getScreen, isWanted } = press;
  const { app, hear } = runner;
  const mistake = findMistake(runner, press.getLetter());
  if (mistake) return mistake;
  const hasStoppedSave = runner.get().saving.isUnderWay;
  hear({ type: 'sendPressed' });
  app.feel('light');
  let judged: ComposerForm | null = null;
  let letter = await press.capture();
  // The user may type while this waits. Then it starts again with the new text, so that all of it is sent.
  while (isWanted()) {
    const obstacle = findMistake(runner, letter);
    if (obstacle) return obstacle;
    if (isSenderOpen(letter)) {
      const settled = await followLine(app.clock, getScreen().settleSender(letter));
      if (!settled) return NO_CONNECTION;
      if ('doubt' in settled) return { ask: (screen) => screen.askAboutSender(settled.doubt) };
      await press.change(settled.change);
      letter = await press.capture();
      continue;
    }
    if (!press.isApproved && isToBeJudged(letter, judged)) {
      const found = await app.findSensitiveContent(letter);
      if (found) return { ask: (screen) => screen.warn(found) };
      judged = letter;
      letter = await press.capture();
      continue;
    }
    const request = await followLine(app.clock, prepare(press, letter));
    if (!isWanted()) return null;
    if (!request) return NO_CONNECTION;
    if (typeof request !== 'function') return explain(request);
    const draft = await followLine(app.clock, claimDraft(runner, hasStoppedSave));
    const isDouble = draft && (await followLine(app.clock, isSentAlready(press, letter)));
    const now = await press.capture();
    if (!isWanted()) return null;
    if (!draft || isDouble === null) return NO_CONNECTION;
    if (isDouble) {
      // To send it twice, the user has to press Send again.
      hear({ type: 'doubleTold' });
      return { text: DOUBLE_MESSAGE };
    }
    if (runner.get().isParted) {
      // The next press sends what is on screen. The other device's version stays in Drafts.
      hear({ type: 'partingTold' });
      return { text: `${PARTED_MESSAGE} Press Send again to send this one.` };
    }
    // There is no wait between this comparison and the sending, so no change can be missed.
    if (isSameLetter(now, letter)) {
      send(runner, letter, request(draft.id), draft);
      press.onLeft();
      return null;
    }
    letter = now;
  }
  return null;
}

function findMistake({ app, hear }: LetterRunner, letter: ComposerForm): Obstacle | null {
  const text = findSendObstacle(letter, Date.now());
  if (!letter.selectedFrom.address || text) return { text: text ?? SEND_FAILURE };
  if (app.connectivity.get()) return null;
  hear({ type: 'hurried' });
  return NO_CONNECTION;
}

/**
 * Whether the letter must be checked for sensitive content: only if it isn't encrypted, and again after a change of its
 * text or subject.
 */
const isToBeJudged = ({ encryption, html, subject }: ComposerForm, judged: ComposerForm | null) =>
  encryption.encryptionType === 'Standard encryption' &&
  (judged?.html !== html || judged.subject !== subject);

const prepare = ({ runner, getScreen, getWriter }: SendPress, form: ComposerForm) =>
  prepareLetter({
    form,
    reference: runner.get().reference,
    requests: runner.requests,
    contents: runner.contents,
    readFile: (file) => readFile(runner, file),
    writer: getWriter(),
    dispatch: runner.app.dispatch,
    onRecipientsFound: () => getScreen().markKeyless([]),
  });

function explain(obstacle: SendObstacle): Obstacle {
  if ('needsPassword' in obstacle) return { ask: (screen) => screen.askAccountPassword() };
  const { text, withoutKey } = obstacle;
  return { text, ...(withoutKey && { ask: (screen) => screen.markKeyless(withoutKey) }) };
}

/** Returns the result of the work, or null if the line falls silent meanwhile. */
async function followLine<Result>(clock: Clock, work: Promise<Result>): Promise<Result | null> {
  const isSilent = listenToLine();
  const result = await waitAtMost<Result | null>(clock, SILENCE_MS, work, null);
  return result === null && isSilent() ? null : work;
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
 * Checks whether the draft still belongs to the letter: another device may even have chosen an encryption for it. If the
 * draft can't be read, the letter is sent without it, and the runner deletes the draft afterwards.
 */
function claimDraft(runner: LetterRunner, hasStoppedSave: boolean): Promise<ClaimedDraft> {
  const claim = async (): Promise<ClaimedDraft> => {
    // The service may still be storing the draft of a save that Send has broken off. The runner finds it afterwards.
    if (!hasStoppedSave) await findLostSave(runner);
    const html = await checkDraft(runner);
    return { html, id: runner.get().draft?.id };
  };
  return insist(runner, LONG_PATIENCE_MS, claim, { html: '' });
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

function send(runner: LetterRunner, letter: ComposerForm, request: LetterRequest, draft: ClaimedDraft): void {
  const form = withoutAccountPassword(letter);
  const trace = traceLetter({
    form: { ...form, ...request.body },
    contents: runner.contents,
    cipherText: request.cipherText,
    draftHtml: draft.html,
    since: runner.named.getNewestDate(),
  });
  runner.send(request, { type: 'handedOver', form, trace, ...(draft.id && { draftId: draft.id }) });
}

/** The account's password is kept only until the letter has left. */
export const withoutAccountPassword = (letter: ComposerForm): ComposerForm =>
  letter.encryption.v2vPassword === null
    ? letter
    : { ...letter, encryption: { ...letter.encryption, v2vPassword: null } };
