import { guardAccount } from '@/accounts/accountGuard';
import { getKnownAddresses } from '@/addresses/known/known';
import { waitAtMost } from '@/platform/clock';
import type { StoreState } from '@/store/state';
import { withoutRemovedPictures } from '../files/textPictures';
import { isPressed } from '../letter';
import type { LetterScreen } from '../letterScreen';
import { UNSENT_MESSAGE } from '../messages';
import { isFileLost, readFile } from '../runner/letterFiles';
import type { LetterRunner } from '../runner/letterRunner';
import type { OutboxSurroundings } from '../surroundings';
import type { ComposerAttachment, ComposerForm } from '../types';
import { type Obstacle, pressSend, SEND_FAILURE, withoutAccountPassword } from './pressSend';
import { withSender } from './sender';

/** How long Send waits for the letter's text to load. */
const OPENING_PATIENCE_MS = 3000;

interface Desk {
  app: OutboxSurroundings;
  getScreen: () => LetterScreen;
  /** The newest date that the service had given when the letter was opened. */
  openedAt: number;
  /** The letter's runner, if the outbox has the letter already. Otherwise `begin` starts one with the first form. */
  known?: LetterRunner;
  begin: (form: ComposerForm) => LetterRunner;
  /** False as soon as another composer has the letter. */
  isLast: () => boolean;
}

/** Connects a composer with the outbox. It works with the form that the composer has reported last. */
export function writeLetter({ app, getScreen, openedAt, known, begin, isLast }: Desk) {
  const guard = guardAccount(app.getState);
  let writer = app.getState();
  let runner = known;
  /** The last reported form, with the account's password. */
  let form: ComposerForm | null = null;
  let tellOpened = () => {};
  const opened = new Promise<void>((resolve) => {
    tellOpened = resolve;
  });
  let isSending = false;
  let isClosed = false;

  /** The data of the account that writes, even if another one is on screen by now. */
  function getWriter(): StoreState {
    if (guard.isCurrent()) writer = app.getState();
    return writer;
  }

  const getLetter = () => withoutRemovedPictures(withSender(form as ComposerForm, getWriter()));

  /** The letter as it was last, without the account's password. */
  const getLast = () => (form ? { form: withoutAccountPassword(getLetter()) } : {});

  async function send(isApproved: boolean): Promise<Obstacle | null> {
    // The text of a stored letter loads only after the screen's opening animation.
    await waitAtMost(app.clock, OPENING_PATIENCE_MS, opened, undefined);
    if (isClosed || !runner || !form) {
      tell(isClosed ? UNSENT_MESSAGE : SEND_FAILURE);
      return null;
    }
    const { get, isWriterThere } = runner;
    return pressSend({
      runner,
      getScreen,
      isApproved,
      openedAt,
      isWanted: () => isLast() && isPressed(get()) && isWriterThere(),
      getLetter,
      capture: async () => {
        if (isClosed) return getLetter();
        const { html, ...others } = await getScreen().finishTyping();
        // The editor of a closed composer is empty.
        form = { ...(form as ComposerForm), ...others, ...(!isClosed && html !== undefined && { html }) };
        return getLetter();
      },
      change: async (change) => {
        if (isClosed) form = change(getLetter());
        else await getScreen().change(change);
      },
      getWriter: () => ({ phrases: getWriter().user.phrases, aliases: getKnownAddresses(getWriter()) ?? [] }),
      onLeft: () => {
        if (isClosed) return;
        isClosed = true;
        getScreen().leave();
        app.feel('success');
      },
    });
  }

  function tell(text: string): void {
    app.feel('error');
    app.showError(text);
  }

  /** The letter has left, or can't. If its composer has closed, it first comes back before anything is asked or told. */
  function endPress({ text, ask }: Obstacle): void {
    if (!runner || !isLast()) return;
    if (isClosed) {
      if (isPressed(runner.get())) runner.stopSending(text, ask);
      return;
    }
    // Otherwise the letter keeps the state "sending" until its composer closes. So the user can be told that it wasn't
    // sent.
    if (!runner.isWriterThere()) return;
    runner.hear({ type: 'sendStopped' });
    ask?.(getScreen());
    if (text) tell(text);
  }

  return {
    /** Reports the form after each change. The first call begins a new letter. */
    update(next: ComposerForm): void {
      // A composer clears its form when it closes. That must not begin a new letter.
      if (isClosed) return;
      form = next;
      const shown = withoutAccountPassword(getLetter());
      runner ??= begin(shown);
      runner.hear({ type: 'written', form: shown });
      tellOpened();
      runner.takeQuestion()?.(getScreen());
    },

    /**
     * Sends the letter. Another tap does nothing until this has ended. `isApproved`: the user has been warned of
     * sensitive content and sends it anyway.
     */
    async handleSend(isApproved = false): Promise<void> {
      if (isSending || isClosed) return;
      isSending = true;
      getScreen().onSendingChange(true);
      const obstacle = await send(isApproved).catch((error): Obstacle => {
        console.warn('[Composer] A letter could not be sent:', error);
        return { text: SEND_FAILURE };
      });
      isSending = false;
      getScreen().onSendingChange(false);
      endPress(obstacle ?? {});
    },

    /** Returns a file of the letter in base64, or null if it is lost. Rejects if it may be found later. */
    async readFile(file: ComposerAttachment): Promise<string | null> {
      if (!runner) throw new Error('The letter has not begun');
      return readFile(runner, file).catch((error) => {
        if (isFileLost(error)) return null;
        throw error;
      });
    },

    /** Gives the letter to another window, with what was typed last. */
    async moveAway(): Promise<void> {
      const typed = await getScreen().finishTyping();
      if (isClosed) return;
      isClosed = true;
      if (form) form = { ...form, ...typed };
      runner?.hear({ type: 'awaited', ...getLast() });
      getScreen().leave();
    },

    /**
     * Closes the letter and saves it, or goes on sending it. `typed` is what hasn't reached the form yet. Call this
     * before the form is cleared.
     */
    close(typed: Partial<ComposerForm> = {}): void {
      if (isClosed) return;
      isClosed = true;
      if (form) form = { ...form, ...typed };
      runner?.hear({ type: 'closed', ...getLast(), isWriterGone: !runner.isWriterThere() });
    },
  };
}

export type WrittenLetter = ReturnType<typeof writeLetter>;
