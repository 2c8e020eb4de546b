import { ANEW } from '@/api/anew';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { AppThunk } from '@/store/state';
import { buildDraftComposerData } from './draftComposerData';
import { findLetterOf } from './drafts/lettersWithoutScreen';
import type { ComposerData, SavedDraftRef } from './types';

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
    let letter = findLetterOf(draft);
    if (!letter) {
      const request = { mailbox: draft.mailbox, id: Number(draft.id) };
      const { data, error } = await dispatch(messageApi.endpoints.createDraft.initiate(request, ANEW));
      if (!data) return { error: error as ApiError };
      letter = findLetterOf(draft, data);
      if (!letter) return { data: buildDraftComposerData(data, draft.mailbox, draft.id) };
    }
    if (letter.reopen) return { data: letter.reopen(draft) };
    if (takesBack) await letter.takeBack();
    return 'sending';
  };
}
