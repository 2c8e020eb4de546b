import { guardAccount } from '@/accounts/accountGuard';
import { waitAtMost } from '@/platform/clock';
import type { StoreState } from '@/store/state';
import type { LetterRunner } from '../runner/letterRunner';
import { isSignedIn } from '../runner/work';
import { pressSend, refuse, SEND_FAILURE, withoutAccountPassword } from '../sending/pressSend';
import type { OutboxSurroundings } from '../surroundings';
import type { ComposerForm } from '../types';
import type { LetterScreen } from './letterScreen';
import { withSender } from './sender';

/** For the letter's text, which comes after its screen. */
const OPENING_PATIENCE_MS = 3000;

interface Desk {
  app: OutboxSurroundings;
  screen: LetterScreen;
  /** The newest date that the service had given when the letter was opened. */
  openedAt: number;
  /** One that the outbox knew before; else it begins when its screen shows it first. */
  known?: LetterRunner;
  begin: (form: ComposerForm) => LetterRunner;
}

/** A letter on its screen. It works on the form that it was told last, never on what a screen holds. */
export function writeLetter({ app, screen, openedAt, known, begin }: Desk) {
  const guard = guardAccount(app.getState);
  let writer = app.getState();
  let runner = known;
  /** As the screen told it last, with the account's password. */
  let form: ComposerForm | null = null;
  let tellOpened = () => {};
  const opened = new Promise<void>((resolve) => {
    tellOpened = resolve;
  });
  let isPressed = false;
  let isLeaving = false;
  let isClosed = false;

  /** Who writes stays the same when another account comes on screen. */
  function getWriter(): StoreState {
    if (guard.isCurrent()) writer = app.getState();
    return writer;
  }

  const isOpen = () => !isLeaving && !!runner && runner.get().place.at === 'screen' && isSignedIn(runner);

  async function send(isApproved: boolean): Promise<void> {
    // A stored letter reaches the form only after its screen has come in.
    await waitAtMost(app.clock, OPENING_PATIENCE_MS, opened, undefined);
    if (!runner || !form) {
      refuse({ app }, SEND_FAILURE);
      return;
    }
    runner.hear({ type: 'sendPressed' });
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
      getWriter: () => ({ phrases: getWriter().user.phrases, aliases: getWriter().alias.data }),
    });
  }

  return {
    /** Tells how the letter is now; the first time, how it was opened. */
    update(next: ComposerForm): void {
      // A screen that was left before it had shown the letter begins none as it empties itself.
      if (isClosed) return;
      form = next;
      const shown = withoutAccountPassword(withSender(next, getWriter()));
      runner ??= begin(shown);
      runner.hear({ type: 'written', form: shown });
      tellOpened();
    },

    /**
     * One tap, one letter: until this has ended, another tap does nothing. `isApproved`: the writer wants it to go out open.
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
        // Whoever met the end of the session believes that the letter has left.
        if (runner && isSignedIn(runner)) runner.hear({ type: 'sendStopped' });
        screen.onSendingChange(false);
      }
    },

    /** Another window goes on with it, with the last words. */
    async moveAway(): Promise<void> {
      isLeaving = true;
      const typed = await screen.finishTyping();
      isClosed = true;
      const last = form && withoutAccountPassword(withSender({ ...form, ...typed }, getWriter()));
      runner?.hear({ type: 'awaited', ...(last && { form: last }) });
      screen.leave();
    },

    /** The user is leaving. Until `close` is called the letter is still kept, but nothing of it is sent any more. */
    stopSending(): void {
      isLeaving = true;
      runner?.hear({ type: 'leaving' });
    },

    /**
     * The user leaves: what isn't stored yet is saved as it is now, with what was typed and hasn't reached the form. Call
     * it before the form is cleared.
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
