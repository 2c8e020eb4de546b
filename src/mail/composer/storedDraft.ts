import { ANEW } from '@/api/anew';
import { messageApi } from '@/mail/lists/messageApi';
import type { AppThunk } from '@/store/state';
import { buildDraftComposerData } from './draftComposerData';
import { findLetterOf } from './drafts/lettersWithoutScreen';
import type { ComposerRouteParams, SavedDraftRef } from './types';

/**
 * Opens a stored draft to be written on. A letter that is being sent is taken back instead. False when the draft can't be
 * read.
 */
export function openStoredDraft(
  draft: SavedDraftRef,
  openComposer: (params: ComposerRouteParams) => void,
): AppThunk<Promise<boolean>> {
  return async (dispatch) => {
    const request = { mailbox: draft.mailbox, id: Number(draft.id) };
    let letter = findLetterOf(draft);
    if (!letter) {
      const { data } = await dispatch(messageApi.endpoints.createDraft.initiate(request, ANEW));
      if (!data) return false;
      letter = findLetterOf(draft, data);
      if (!letter) {
        openComposer({ mode: 'draft', data: buildDraftComposerData(data, draft.mailbox, draft.id) });
        return true;
      }
    }
    const reopened = letter.reopen(draft);
    if (reopened instanceof Promise) await reopened;
    else openComposer({ mode: 'draft', data: reopened });
    return true;
  };
}
