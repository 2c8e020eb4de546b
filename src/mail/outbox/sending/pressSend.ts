import { waitAtMost } from '@/platform/clock';
import type { LetterRunner } from '../runner/letterRunner';
import { checkDraft, findLostSave } from '../runner/ownDrafts';
import { saysTheSame } from '../saving/draftContent';
import type { ComposerForm } from '../types';
import type { LetterScreen } from '../writing/letterScreen';
import { hasDouble } from './doubles';
import { traceLetter } from './letterTrace';
import { type LetterRequest, type LetterWriter, prepareLetter, type SendObstacle } from './prepareLetter';
import { DOUBLE_MESSAGE, NO_CONNECTION_MESSAGE } from './sendFailure';
import { findSendObstacle } from './sendForm';

export const SEND_FAILURE = 'Failed to send message';
/** For the question whether the draft is still the letter's own. */
const CLAIM_PATIENCE_MS = 3000;

interface SendPress {
  runner: LetterRunner;
  screen: LetterScreen;
  /** The letter with every word that was typed until now, and with the account's password. */
  capture: () => Promise<ComposerForm>;
  getWriter: () => LetterWriter;
  /** Until Close is pressed, or something else has taken the letter from its screen. */
  isOpen: () => boolean;
  /** Its writer knows what it gives away, and wants it to go out open. */
  isApproved: boolean;
  /** The newest date that the service had given when the letter was opened. */
  openedAt: number;
}

/** What a press on Send leads to: the letter leaves as it stands then, or its writer hears why it can't. */
export async function pressSend(press: SendPress): Promise<void> {
  const { runner, screen, isOpen } = press;
  let judged: ComposerForm | null = null;
  let isReady = press.isApproved;
  let isFelt = false;
  let letter = await press.capture();
  // What is changed meanwhile goes out as well: the letter is taken anew until it stands still.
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
    const draft = await claimDraft(runner);
    const isDouble = draft.isGone && (await isSentAlready(press, letter));
    const now = await press.capture();
    if (!isOpen()) return;
    if (isDouble) return refuse(runner, DOUBLE_MESSAGE);
    // Nothing comes between this look and the sending.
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

export function refuse({ app }: Pick<LetterRunner, 'app'>, text: string): void {
  app.feel('error');
  app.showError(text);
}

/** Only what anybody could read on its way is judged; again, when its words have changed since. */
const isToBeJudged = ({ encryption, html, subject }: ComposerForm, judged: ComposerForm | null) =>
  encryption.encryptionType === 'Standard encryption' &&
  (judged?.html !== html || judged.subject !== subject);

const prepare = ({ runner, screen, getWriter }: SendPress, form: ComposerForm) =>
  prepareLetter({
    form,
    reference: runner.get().reference,
    requests: runner.requests,
    contents: runner.contents,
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
  /** Goes with the letter; none when it can't be told whose words it holds. */
  id?: string;
  html: string;
  /** There was one until now. */
  isGone: boolean;
}

const UNCLAIMED: ClaimedDraft = { html: '', isGone: false };

/** Whatever isn't claimed in time is looked after once the letter has been sent. */
async function claimDraft(runner: LetterRunner): Promise<ClaimedDraft> {
  const claim = async (): Promise<ClaimedDraft> => {
    // The draft of a save that is under way may come only after the look.
    if (!runner.get().saving.isUnderWay) await findLostSave(runner);
    const known = await checkDraft(runner);
    return { ...known, id: runner.get().draft?.id };
  };
  const claimed = claim().catch(() => UNCLAIMED);
  return waitAtMost(runner.app.clock, CLAIM_PATIENCE_MS, claimed, UNCLAIMED);
}

/** Its draft went with it when another device sent it. Whoever wants it to go out twice says so once more. */
async function isSentAlready({ runner, openedAt }: SendPress, letter: ComposerForm): Promise<boolean> {
  const { sent } = runner.get().folders;
  return !!sent && hasDouble(runner, sent, letter, openedAt).catch(() => false);
}

/** How its encryption is set up counts as well; who was found to have a key doesn't. */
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
    form,
    contents: runner.contents,
    cipherText: request.cipherText,
    draftHtml: draft.html,
    since: runner.named.getNewestDate(),
  });
  // First: a screen that has closed has no letter any more that could be sent.
  runner.send(request, { type: 'handedOver', form, trace, ...(draft.id && { draftId: draft.id }) });
  screen.leave();
  runner.app.feel('success');
}

/** That stays with the screen that asked for it. */
export const withoutAccountPassword = (letter: ComposerForm): ComposerForm =>
  letter.encryption.v2vPassword === null
    ? letter
    : { ...letter, encryption: { ...letter.encryption, v2vPassword: null } };
