import { ASK_SERVICE } from '@/api/freshAnswers';
import { OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { DraftReferenceAction, FullMessage, SavedDraftRef } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { NamedCopies } from '../copies/namedCopies';
import type { Letter } from '../letter';
import type { LetterWindows } from '../letterWindows';
import type { createUnstoredRows } from '../rows/unstoredRows';
import { buildLetterRoute } from '../runner/letterRoute';
import type { LetterRunner } from '../runner/letterRunner';
import type { OutboxSurroundings } from '../surroundings';
import type { BegunAnswers } from './begunAnswers';
import { buildDraftComposerData } from './draftComposerData';
import { isAnswerTo, isDraftOf } from './letterMatch';

export type OpenedDraft =
  | { params: ComposerRouteParams }
  | { error: ApiError }
  /**
   * The draft belongs to a letter that is being sent or was sent. If the letter is taken back, it opens the composer
   * itself.
   */
  | 'sending';

interface OpeningOptions {
  app: OutboxSurroundings;
  answers: BegunAnswers;
  named: NamedCopies;
  rows: ReturnType<typeof createUnstoredRows>;
  windows: LetterWindows;
  until: (isTrue: () => boolean) => Promise<void>;
  list: () => LetterRunner[];
  getAccount: () => string;
  countEnded: () => number;
}

/** Opens letters to go on with them: from a row in Drafts, from the message that they answer, or from a toast. */
export function createLetterOpening(options: OpeningOptions) {
  const { app, answers, named, rows, windows, until, list, getAccount, countEnded } = options;

  /** Looks in this window, then in the others. A letter of another window moves here. */
  const find = async (isWanted: (letter: Letter) => boolean): Promise<LetterRunner | null> =>
    list().find((runner) => runner.get().account === getAccount() && isWanted(runner.get())) ??
    windows.fetch(isWanted);

  const findByDraft = (draft: SavedDraftRef, message?: FullMessage) =>
    find((letter) => rows.isAt(letter, draft) || isDraftOf(letter, draft, message));

  /**
   * With `takesBack`, a letter that is being sent is taken back if that is still possible, because a user who opens its
   * draft wants to change it.
   */
  async function open(runner: LetterRunner, takesBack: boolean): Promise<OpenedDraft> {
    const { at } = runner.get().place;
    if (at === 'closed' || at === 'returning') {
      runner.hear({ type: 'awaited' });
      return { params: buildLetterRoute(runner.get(), runner.contents) };
    }
    if (takesBack && at === 'sending') {
      runner.hear({ type: 'undoPressed' });
      await until(() => !list().includes(runner) || runner.get().place.at !== 'sending');
    }
    return 'sending';
  }

  async function openDraft(draft: SavedDraftRef, { takesBack = true } = {}): Promise<OpenedDraft> {
    const account = getAccount();
    const endedBefore = countEnded();
    try {
      let runner = await findByDraft(draft);
      while (!runner) {
        const ended = countEnded();
        const request = { mailbox: draft.mailbox, id: Number(draft.id) };
        const { data, error } = await app.dispatch(
          messageApi.endpoints.createDraft.initiate(request, ASK_SERVICE),
        );
        // After a failure, `data` may be what was read before. The next save would replace newer changes with it.
        if (error || !data) {
          const failure = error as ApiError;
          const isSent = failure.status === 404 && countEnded() > endedBefore;
          return isSent ? 'sending' : { error: failure };
        }
        named.noteDate(data.idate);
        runner = await findByDraft(draft, data);
        // A letter that has ended meanwhile may have sent or changed the draft. Then it is read again.
        if (!runner && ended === countEnded()) {
          const params = {
            mode: 'draft',
            data: answers.complete(account, draft, buildDraftComposerData(data, draft.mailbox, draft.id)),
          } as const;
          return { params };
        }
      }
      return await open(runner, takesBack);
    } catch (error) {
      console.warn('[Outbox] A letter can’t be opened:', error);
      return { error: { status: 'CUSTOM_ERROR' } };
    }
  }

  return {
    /** What the composer needs to go on with a draft. If this device is writing the letter, its version is opened. */
    openDraft,

    /** Opens the answer to a message that was begun on this device. The service may not have it yet. */
    async openAnswer(
      message: { mailbox: string; id: number },
      action: DraftReferenceAction,
    ): Promise<OpenedDraft | null> {
      const runner = await find(
        (letter) =>
          isAnswerTo(letter, message, action) && ['closed', 'returning', 'screen'].includes(letter.place.at),
      ).catch(() => null);
      if (runner) return open(runner, false);
      const draft = answers.find(message, action);
      const opened = draft ? await openDraft(draft, { takesBack: false }) : null;
      if (opened === 'sending' || !opened || !('error' in opened) || opened.error.status !== 404)
        return opened;
      answers.forget(message, action);
      return null;
    },

    async openFromNotice({ id, draft }: Letter): Promise<void> {
      const runner = list().find((known) => known.get().id === id);
      const opened = runner ? await open(runner, true) : draft && (await openDraft(draft));
      if (!opened || opened === 'sending') return;
      if ('params' in opened) app.openComposer(opened.params);
      else app.showError(OUTAGE_TEXT);
    },

    /**
     * The user deletes these drafts. Their letters end too, so that no save creates them again. The caller deletes the
     * drafts themselves.
     */
    async discard(drafts: readonly SavedDraftRef[]): Promise<void> {
      for (const draft of drafts) {
        const runner = await findByDraft(draft).catch(() => null);
        runner?.hear({ type: 'discarded', draftId: draft.id });
      }
    },
  };
}
