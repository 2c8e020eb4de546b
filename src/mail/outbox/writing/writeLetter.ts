import { guardAccount } from '@/accounts/accountGuard';
import { getKnownAddresses } from '@/addresses/known/known';
import { waitAtMost } from '@/platform/clock';
import type { StoreState } from '@/store/state';
import type { LetterRunner } from '../runner/letterRunner';
import { isSignedIn } from '../runner/work';
import type { OutboxSurroundings } from '../surroundings';
import type { ComposerForm } from '../types';
import type { LetterScreen } from './letterScreen';
import { pressSend, refuse, SEND_FAILURE, withoutAccountPassword } from './pressSend';
import { withSender } from './sender';

/** How long Send waits for the letter's text to load. */
const OPENING_PATIENCE_MS = 3000;

interface Desk {
  app: OutboxSurroundings;
  screen: LetterScreen;
  /** The newest date that the service had given when the letter was opened. */
  openedAt: number;
  /** The letter's runner, if the outbox has the letter already. Otherwise `begin` starts one with the first form. */
  known?: LetterRunner;
  begin: (form: ComposerForm) => LetterRunner;
}

/** Connects a composer with the outbox. It works with the form that the composer has reported last. */
export function writeLetter({ app, screen, openedAt, known, begin }: Desk) {
  const guard = guardAccount(app.getState);
  let writer = app.getState();
  let runner = known;
  /** The last reported form, with the account's password. */
  let form: ComposerForm | null = null;
  let tellOpened = () => {};
  const opened = new Promise<void>((resolve) => {
    tellOpened = resolve;
  });
  let isPressed = false;
  let isLeaving = false;
  let isClosed = false;

  /** The data of the account that writes, even if another one is on screen by now. */
  function getWriter(): StoreState {
    if (guard.isCurrent()) writer = app.getState();
    return writer;
  }

  const isOpen = () => !isLeaving && !!runner && runner.get().place.at === 'screen' && isSignedIn(runner);

  async function send(isApproved: boolean): Promise<void> {
    // The text of a stored letter loads only after the screen's opening animation.
    await waitAtMost(app.clock, OPENING_PATIENCE_MS, opened, undefined);
    if (isLeaving) return;
    if (!runner || !form) {
      refuse({ app }, SEND_FAILURE);
      return;
    }
    await pressSend({
      runner,
      screen,
      isOpen,
      isApproved,
      openedAt,
      capture: async () => {
        const typed = await screen.finishTyping();
        form = { ...(form as ComposerForm), ...typed };
        return withSender(form, getWriter());
      },
      getWriter: () => ({ phrases: getWriter().user.phrases, aliases: getKnownAddresses(getWriter()) ?? [] }),
    });
  }

  return {
    /** Reports the form after each change. The first call begins a new letter. */
    update(next: ComposerForm): void {
      // A composer clears its form when it closes. That must not begin a new letter.
      if (isClosed) return;
      form = next;
      const shown = withoutAccountPassword(withSender(next, getWriter()));
      runner ??= begin(shown);
      runner.hear({ type: 'written', form: shown });
      tellOpened();
    },

    /**
     * Sends the letter. Another tap does nothing until this has ended. `isApproved`: the user has been warned of
     * sensitive content and sends it anyway.
     */
    async handleSend(isApproved = false): Promise<void> {
      if (isPressed || isLeaving) return;
      isPressed = true;
      screen.onSendingChange(true);
      try {
        await send(isApproved);
      } catch (error) {
        console.warn('[Composer] A letter could not be sent:', error);
        refuse({ app }, SEND_FAILURE);
      } finally {
        isPressed = false;
        // If the session has ended, the letter keeps the state "sending". So the user can be told that it wasn't sent.
        // After Close, another composer may have the letter and be sending it.
        if (runner && isSignedIn(runner) && !isClosed) runner.hear({ type: 'sendStopped' });
        screen.onSendingChange(false);
      }
    },

    /** Gives the letter to another window, with what was typed last. */
    async moveAway(): Promise<void> {
      isLeaving = true;
      const typed = await screen.finishTyping();
      isClosed = true;
      const last = form && withoutAccountPassword(withSender({ ...form, ...typed }, getWriter()));
      runner?.hear({ type: 'awaited', ...(last && { form: last }) });
      screen.leave();
    },

    /** Close was pressed: nothing is sent any more, but changes are still saved until `close` is called. */
    stopSending(): void {
      isLeaving = true;
      runner?.hear({ type: 'leaving' });
    },

    /**
     * Closes the letter and saves it. `typed` is what hasn't reached the form yet. Call this before the form is
     * cleared.
     */
    close(typed: Partial<ComposerForm> = {}): void {
      isLeaving = true;
      isClosed = true;
      if (!runner) return;
      const last = form && withoutAccountPassword(withSender({ ...form, ...typed }, getWriter()));
      runner.hear({ type: 'closed', ...(last && { form: last }), isSignedOut: !isSignedIn(runner) });
    },
  };
}

export type WrittenLetter = ReturnType<typeof writeLetter>;
