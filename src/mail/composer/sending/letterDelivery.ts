import { guardAccount } from '@/accounts/accountGuard';
import { rememberLetter } from '@/mail/drafts/lettersWithoutScreen';
import type { LetterRequests } from '@/mail/outbox/requests/letterRequests';
import {
  findStoredCopy,
  noteStored,
  saysTheSame,
  type UnansweredLetter,
} from '@/mail/outbox/requests/storedCopies';
import { describeSendFailure, UNCLEAR_MESSAGE } from '@/mail/outbox/sending/sendFailure';
import type { SubmissionHandle } from '@/mail/outbox/sending/submission';
import type { ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import type { DraftKeeper } from '../drafts/draftKeeper';
import { followLetter } from '../requests/lettersUnderWay';
import { readSent, refreshMail, reportSent, showEffects } from './letterEffects';
import { cancelSubmission, judgeOutcome, wasHeldBack } from './letterFate';
import { offerSecondThoughts } from './secondThoughts';
import type { Folders, LetterSurroundings } from './surroundings';

const SENT_TOAST_DELAY_MS = 500;

/** A letter that has left the composer, as it was at that moment. */
export interface SentLetter {
  form: ComposerForm;
  reference?: DraftReference;
  /** The stored draft that the request named: the service takes it with the letter. */
  draftId?: string;
  /** How the letter is found again when its answer is lost. */
  submitted: UnansweredLetter;
  handle: SubmissionHandle;
  requests: LetterRequests;
  keeper: DraftKeeper;
  folders: Folders;
}

/** Nobody who writes a letter ever loses it: in the end it is sent, on screen again or in Drafts. */
export function deliverLetter(letter: SentLetter, app: LetterSurroundings): void {
  const { form, reference, handle, submitted, keeper, requests, folders } = letter;
  const { encryptionType, passwordSettings } = form.encryption;
  const { clock } = app;
  const search = { requests, contents: keeper.contents };
  const guard = guardAccount(app.getState);
  let isTakenBack = false;
  let isWriterLeaving = false;
  let stopWaiting = () => {};
  const fate = handle
    .outcome()
    .then((outcome) => judgeOutcome(outcome, { search, sentFolder: folders.sent, letter: submitted, clock }));

  // From then on the device has nothing that the service lacks.
  void fate.then(({ status }) => {
    if ((status === 'queued' || status === 'sent') && !isTakenBack) keeper.removeCopy();
  });

  async function complete({ notify }: { notify: boolean }): Promise<void> {
    const result = await fate;
    if (result.status === 'refused' || result.status === 'unclear') return fail(result);
    const { id, mailbox } = result.status === 'queued' ? result.reply : result.copy;
    keeper.removeCopy();
    reportSent(form, app);
    if (guard.isCurrent()) showEffects(letter, app);
    if (notify) clock.after(SENT_TOAST_DELAY_MS, () => announceSent({ id: String(id), mailbox }));
    await discardStrayDraft();
    refreshMail(app, guard, 'sent');
    const isOpen = encryptionType === 'Standard encryption';
    if (isOpen && guard.isCurrent()) readSent({ id: String(id), mailbox }, app);
  }

  function announceSent({ id, mailbox }: SavedDraftRef): void {
    // Any toast ends the time of one that offers an undo.
    if (!guard.isCurrent() || app.isUndoOpen()) return;
    const password = encryptionType === 'Encrypt by password' ? passwordSettings?.password : undefined;
    app.showSent('Message sent', () => {
      if (!guard.isCurrent()) return;
      const proof = password && { passwordEncryption: { password } };
      app.openReader({ emailId: id, mailboxId: mailbox, ...proof });
    });
  }

  /** Until it is over, a draft of a letter that has been sent may still lie there. */
  let clearing = Promise.resolve();

  /** A save that was under way when the letter left may have stored a draft that the service doesn't connect with it. */
  async function discardStrayDraft(): Promise<void> {
    const stray = await keeper.resolveSavedDraft();
    if (stray && stray.id !== letter.draftId && reference) {
      const { mailbox, id: uid, thread = '' } = reference;
      await requests.detachDrafts({ mailbox, uid, thread }).catch(() => {});
    }
    keeper.forget(letter.draftId);
    clearing = keeper.leaveOnly(null);
    followLetter(clearing);
  }

  const untilSeen = () =>
    new Promise<void>((resolve) => {
      if (app.appState.get() !== 'background') return resolve();
      const stop = app.appState.listen((state) => {
        if (state === 'background') return;
        stop();
        resolve();
      });
      stopWaiting = () => {
        stop();
        resolve();
      };
    });

  async function fail({ status, error }: { status: string; error: unknown }): Promise<void> {
    // Told to nobody, it would be forgotten if the application is killed now: until then the device remembers the letter.
    if (!isWriterLeaving) await untilSeen();
    if (encryptionType !== 'Standard encryption') app.feel('error');
    app.showError(status === 'unclear' ? UNCLEAR_MESSAGE : describeFailure(form, error));
    await bringBack(await keeper.resolveSavedDraft());
  }

  /** A connection that breaks may be opened anew with the same request: then the letter was taken back once of twice. */
  async function hasTwin(): Promise<boolean> {
    if (!folders.sent) return false;
    return (await findStoredCopy(search, folders.sent, submitted).catch(() => null)) !== null;
  }

  async function takeBack(): Promise<void> {
    isTakenBack = true;
    // Taken back, encrypted mail loses its text at the service.
    keeper.keepCopy();
    const endProgress = app.showProgress('Canceling…');
    const result = await cancelSubmission({ handle, fate, requests, clock });
    const isOnItsWay = result.status === 'canceled' && (await hasTwin());
    endProgress();
    if (isOnItsWay && result.draft) await requests.deleteDraft(result.draft).catch(() => {});
    if (result.status === 'sent' || isOnItsWay) {
      app.showError('Message already sent');
      return complete({ notify: false });
    }
    if (result.status === 'unclear') return fail(result);
    app.showSuccess('Sending canceled');
    if (result.status !== 'canceled') return bringBack(await keeper.resolveSavedDraft());
    keeper.forget(letter.draftId);
    refreshMail(app, guard, 'sent');
    const draft = result.draft ?? (await findCanceledDraft());
    if (result.draft) noteStored(requests, result.draft, submitted.marks);
    // What is known of other drafts after this is cleared away.
    await keeper.resolveSavedDraft();
    await bringBack(draft);
  }

  /** The service made a draft of the letter and could not tell which. */
  async function findCanceledDraft(): Promise<SavedDraftRef | null> {
    if (!folders.drafts) return null;
    return findStoredCopy(search, folders.drafts, submitted).catch(() => null);
  }

  /** To the screen, or to Drafts while the user writes something else or another account is there. */
  async function bringBack(draft: SavedDraftRef | null): Promise<void> {
    const data = keeper.reopen(form, draft);
    if (!isWriterLeaving && guard.isCurrent() && app.openComposer({ mode: 'draft', data })) return;
    keeper.store(form, draft);
    await keeper.settle();
  }

  const secondThoughts = offerSecondThoughts(app, { complete: () => complete({ notify: true }), takeBack });
  // Nothing is on its way that could be taken back: whoever has no network, or has closed the captcha, is told at once.
  void handle
    .outcome()
    .then((outcome) =>
      !outcome.ok && wasHeldBack(outcome.error) ? secondThoughts.commit() : secondThoughts.startCountdown(),
    );
  followLetter(secondThoughts.ending, () => {
    isWriterLeaving = true;
    stopWaiting();
    secondThoughts.commit();
  });

  const forget = rememberLetter({
    // Nobody may have been told yet which draft the service has made of it.
    isStoredIn: (draft, message) =>
      keeper.isStoredIn(draft, message) || (isTakenBack && !!message && saysTheSame(message, submitted)),
    takeBack: secondThoughts.takeBack,
  });
  void secondThoughts.ending.finally(() => clearing).finally(forget);
}

function describeFailure({ encryption }: ComposerForm, error: unknown): string {
  const isPassword = encryption.encryptionType === 'Encrypt by password';
  const fallback = isPassword ? 'Failed to send encrypted message' : 'Failed to send message';
  return describeSendFailure(error, fallback, { isV2v: encryption.encryptionType === 'Vorlix encryption' });
}
