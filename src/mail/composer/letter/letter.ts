import { guardAccount } from '@/accounts/accountGuard';
import { sendCaptchaGateRef } from '@/api/captcha/captchaGates';
import { createSensitiveAction } from '@/api/captcha/sensitiveAction';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { getMarkOfDraft } from '@/mail/outbox/requests/letterMark';
import { createLetterRequests } from '@/mail/outbox/requests/letterRequests';
import { hasDouble, noteMark } from '@/mail/outbox/requests/storedCopies';
import { getRouteReference } from '@/mail/outbox/saving/draftPayload';
import { getDraftSnapshot } from '@/mail/outbox/saving/draftSnapshot';
import { type LetterRequest, prepareLetter, type SendObstacle } from '@/mail/outbox/sending/prepareLetter';
import { DOUBLE_MESSAGE, NO_CONNECTION_MESSAGE } from '@/mail/outbox/sending/sendFailure';
import { findSendObstacle } from '@/mail/outbox/sending/sendForm';
import { startSend } from '@/mail/outbox/sending/submission';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { waitAtMost } from '@/platform/clock';
import type { StoreState } from '@/store/state';
import { createDraftKeeper, FILE_LOST_MESSAGE } from '../drafts/draftKeeper';
import { createLetterCopy } from '../drafts/letterCopy';
import { PARTED_MESSAGE, UNCLAIMED } from '../drafts/letterDrafts';
import { takeOverLetter } from '../drafts/returnedLetter';
import { followLetter, followWriting } from '../requests/lettersUnderWay';
import { deliverLetter } from '../sending/letterDelivery';
import { refreshMail } from '../sending/letterEffects';
import { describeSubmission } from '../sending/submittedLetter';
import type { LetterSurroundings } from '../sending/surroundings';
import { withSender } from './sender';

const SEND_FAILURE = 'Failed to send message';
/** For the question whether the draft is still the letter's own. */
const CLAIM_PATIENCE_MS = 3000;
/** For the letter's text, which comes after its screen. */
const OPENING_PATIENCE_MS = 3000;

/** What a letter asks of the screen on which it is written, as long as that is there. */
export interface LetterScreen {
  /** Gives what was typed and has not reached the form yet; nothing of it may be missing in what is sent. */
  finishTyping: () => Promise<Partial<ComposerForm>>;
  /** Marks who can't get user-to-user mail, in the lists as they are now, and nobody else. */
  markKeyless: (addresses: readonly string[]) => void;
  /** User-to-user mail needs the account password, and nobody has given it yet. */
  askAccountPassword: () => void;
  onSendingChange: (isSending: boolean) => void;
  /** Whether a letter that anybody could read has to wait for what its writer says to that. */
  askAboutSensitiveContent: (letter: ComposerForm) => Promise<boolean>;
  /** The letter is on its way: the screen forgets it and closes. */
  leave: () => void;
}

/**
 * One letter, from the first word to its place in Sent Mail or Drafts. It outlives its screen, and works on the form
 * that it was told last, never on what a screen holds.
 */
export function createLetter(
  { mode, data = {} }: ComposerRouteParams,
  app: LetterSurroundings,
  screen: LetterScreen,
) {
  const guard = guardAccount(app.getState);
  const openedAt = Date.now();
  let writer = app.getState();
  const requests = createLetterRequests(app);
  const reference = getRouteReference(mode, data);
  const { mailbox } = writer;
  const folders = {
    sent: findMailboxByType(mailbox.data, 'sent')?.id,
    drafts: findMailboxByType(mailbox.data, 'drafts')?.id,
  };
  const { replaceDraftId, mailboxId } = data;
  const draft = replaceDraftId && mailboxId ? { id: replaceDraftId, mailbox: mailboxId } : undefined;
  const heritage = takeOverLetter(data);
  if (draft && !heritage) noteMark(requests, draft, getMarkOfDraft(data));
  const keeper = createDraftKeeper({
    requests,
    draftsFolder: folders.drafts,
    reference,
    draft,
    copy: createLetterCopy(app.getState),
    ...heritage,
    clock: app.clock,
    appState: app.appState,
    onSaved: () => refreshMail(app, guard, 'drafts'),
    onParted: () => guard.isCurrent() && app.showInfo(PARTED_MESSAGE),
    onFileLost: () => guard.isCurrent() && app.showError(FILE_LOST_MESSAGE),
  });
  const stopFollowing = followWriting(() => {
    keeper.flush();
    return keeper.settle();
  });
  let form: ComposerForm | null = null;
  let tellOpened = () => {};
  const opened = new Promise<void>((resolve) => {
    tellOpened = resolve;
  });
  let isSending = false;
  /** "leaving": the user is on the way out, and what is typed until the end is still taken in. */
  let stage: 'open' | 'leaving' | 'closed' = 'open';
  const isOpen = () => stage === 'open';

  /** Who writes stays the same when another account comes on screen. */
  function getWriter(): StoreState {
    if (guard.isCurrent()) writer = app.getState();
    return writer;
  }

  /** As it is now, with a sender in any case. */
  const capture = (): ComposerForm | null => form && withSender(form, getWriter());

  function refuse(text: string): void {
    app.feel('error');
    app.showError(text);
  }

  function explain(obstacle: SendObstacle): void {
    if ('needsPassword' in obstacle) {
      screen.askAccountPassword();
      return;
    }
    const { withoutKey } = obstacle;
    if (withoutKey) screen.markKeyless(withoutKey);
    refuse(obstacle.text);
  }

  /** Only a letter that could go out is worth the question. */
  async function hasToWait(): Promise<boolean> {
    const letter = capture();
    if (letter?.encryption.encryptionType !== 'Standard encryption') return false;
    if (findSendObstacle(letter, Date.now()) || !app.isOnline()) return false;
    return (await screen.askAboutSensitiveContent(letter)) || !isOpen();
  }

  /** The letter as it can go out now; null when its writer was told why it can't. */
  function takeSendable(): ComposerForm | null {
    const letter = capture();
    const obstacle = letter && findSendObstacle(letter, Date.now());
    if (!letter?.selectedFrom.address || obstacle) {
      refuse(obstacle ?? SEND_FAILURE);
      return null;
    }
    if (app.isOnline()) return letter;
    keeper.flush();
    refuse(NO_CONNECTION_MESSAGE);
    return null;
  }

  const prepare = (letter: ComposerForm) =>
    prepareLetter({
      form: letter,
      reference,
      requests,
      contents: keeper.contents,
      writer: { phrases: getWriter().user.phrases, aliases: getWriter().alias.data },
      dispatch: app.dispatch,
      onRecipientsFound: () => screen.markKeyless([]),
    });

  /** What the user changes meanwhile goes out as well: the letter is taken anew until it stands still. */
  async function sendAsWritten(): Promise<void> {
    let isFelt = false;
    while (isOpen()) {
      const letter = takeSendable();
      if (!letter) return;
      if (!isFelt) app.feel('light');
      isFelt = true;
      const request = await prepare(letter);
      if (!isOpen()) return;
      if (typeof request !== 'function') return explain(request);
      // Whatever isn't claimed in time is looked after once the letter has been sent.
      const claim = keeper.claimDraft();
      const { draftId, isGone } = await waitAtMost(app.clock, CLAIM_PATIENCE_MS, claim, UNCLAIMED);
      const isDouble = isGone && (await isSentAlready(letter));
      if (!isOpen()) return;
      if (isDouble) return refuse(DOUBLE_MESSAGE);
      const now = capture();
      if (now && isSameLetter(now, letter)) return handOver(letter, request(draftId), draftId);
    }
  }

  /** Its draft went with it when another device sent it. Whoever wants it to go out twice says so once more. */
  const isSentAlready = async (letter: ComposerForm): Promise<boolean> =>
    !!folders.sent && hasDouble(requests, folders.sent, letter, openedAt).catch(() => false);

  function handOver(letter: ComposerForm, request: LetterRequest, draftId: string | undefined): void {
    const submitted = describeSubmission(letter, request.cipherText, keeper);
    keeper.send(letter, submitted);
    stage = 'closed';
    stopFollowing();
    screen.leave();
    app.feel('success');
    const run = createSensitiveAction(HCAPTCHA_SITE_KEY.sendSubmit, sendCaptchaGateRef);
    const handle = startSend(run, request.send);
    deliverLetter(
      { form: withoutSecret(letter), reference, draftId, submitted, handle, requests, keeper, folders },
      app,
    );
  }

  return {
    /** Tells how the letter is now; the first time, how it was opened. */
    update(next: ComposerForm): void {
      if (stage === 'closed') return;
      form = next;
      tellOpened();
      keeper.keep(withSender(next, getWriter()));
    },

    /**
     * One tap, one letter: until this has ended, another tap does nothing. `isApproved`: the writer wants it to go out open.
     */
    async handleSend(isApproved = false): Promise<void> {
      if (isSending || !isOpen()) return;
      isSending = true;
      screen.onSendingChange(true);
      try {
        // A stored letter reaches the form only after its screen has come in.
        await waitAtMost(app.clock, OPENING_PATIENCE_MS, opened, undefined);
        const typed = await screen.finishTyping();
        if (form) form = { ...form, ...typed };
        if (isApproved || !(await hasToWait())) await sendAsWritten();
      } catch (error) {
        console.warn('[Composer] A letter could not be sent:', error);
        refuse(SEND_FAILURE);
      } finally {
        isSending = false;
        screen.onSendingChange(false);
      }
    },

    /** The user is leaving. Until `close` is called the letter is still kept, but nothing of it is sent any more. */
    stopSending(): void {
      if (isOpen()) stage = 'leaving';
    },

    /**
     * The user leaves: what isn't stored yet is saved as it is now, with what was typed and hasn't reached the form. Call
     * it before the form is cleared.
     */
    close(typed: Partial<ComposerForm> = {}): void {
      if (stage === 'closed') return;
      if (form) keeper.keep(withSender({ ...form, ...typed }, getWriter()));
      stage = 'closed';
      stopFollowing();
      keeper.end();
      followLetter(keeper.settle());
    },
  };
}

export type Letter = ReturnType<typeof createLetter>;

/** How its encryption is set up counts as well; who was found to have a key doesn't. */
const isSameLetter = (one: ComposerForm, other: ComposerForm) =>
  one.encryption.encryptionType === other.encryption.encryptionType &&
  one.encryption.passwordSettings === other.encryption.passwordSettings &&
  one.encryption.v2vPassword === other.encryption.v2vPassword &&
  getDraftSnapshot(one) === getDraftSnapshot(other);

/** The account password stays with the screen that asked for it. */
const withoutSecret = (letter: ComposerForm): ComposerForm => ({
  ...letter,
  encryption: { ...letter.encryption, v2vPassword: null },
});
