import { ANEW } from '@/api/anew';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import { buildDraftComposerData } from '@/mail/outbox/opening/draftComposerData';
import type { SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { countEndedLetters, findLetterOf } from './lettersWithoutScreen';

export type StoredDraft =
  /** For the composer's mode "draft". */
  | { data: ComposerData }
  | { error: ApiError }
  /** It belongs to a letter that is being sent, or was: taken back, that comes to the screen by itself. */
  | 'sending';

interface ReadOptions {
  /** Whoever opens the draft of a letter that is being sent wants to write on: it is taken back, if it still can be. */
  takesBack?: boolean;
}

/** What the composer needs to go on with a stored draft. */
export function readStoredDraft(
  draft: SavedDraftRef,
  { takesBack = true }: ReadOptions = {},
): AppThunk<Promise<StoredDraft>> {
  return async (dispatch) => {
    const endedBefore = countEndedLetters();
    let letter = findLetterOf(draft);
    while (!letter) {
      const ended = countEndedLetters();
      const request = { mailbox: draft.mailbox, id: Number(draft.id) };
      const { data, error } = await dispatch(messageApi.endpoints.createDraft.initiate(request, ANEW));
      // What was read before comes along with a failure: written on, it would replace all that is newer.
      if (error || !data) {
        const failure = error as ApiError;
        const isSent = failure.status === 404 && countEndedLetters() > endedBefore;
        return isSent ? 'sending' : { error: failure };
      }
      letter = findLetterOf(draft, data);
      // A letter that has ended since may have sent the draft, or written it anew.
      if (!letter && ended === countEndedLetters()) {
        return { data: buildDraftComposerData(data, draft.mailbox, draft.id) };
      }
    }
    if (letter.reopen) return { data: letter.reopen(draft) };
    if (takesBack) await letter.takeBack();
    return 'sending';
  };
}
