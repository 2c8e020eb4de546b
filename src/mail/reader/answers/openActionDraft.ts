import { ANEW } from '@/api/anew';
import { readStoredDraft } from '@/mail/drafts/storedDraft';
import type { DraftReferenceAction, MessageRow } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { messageApi } from '../../lists/messageApi';
import { isDraftGone, pickDraftReference } from './draftLinks';

/** Somebody who wants to answer does not wait longer to hear of an answer that was begun before. */
const PATIENCE_MS = 2500;

type BegunAnswer =
  | { draft: ComposerRouteParams }
  /** There is one, but it can't be had now: a new one beside it would look as if the first were lost. */
  | 'unreadable'
  | null;

const waitInVain = () => new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE_MS));

/** The unsent answer that the message already has. */
export const findBegunAnswer =
  ({ mailbox, id }: MessageRow, action: DraftReferenceAction): AppThunk<Promise<BegunAnswer>> =>
  async (dispatch) => {
    const { getMessage } = messageApi.endpoints;
    const message = await Promise.race([dispatch(getMessage.initiate({ mailbox, id }, ANEW)), waitInVain()]);
    const link = pickDraftReference(message?.data, action);
    if (!link) return null;
    const draft = { mailbox: link.mailbox, id: String(link.id) };
    const stored = await dispatch(readStoredDraft(draft, { takesBack: false }));
    // What is being sent is no longer begun.
    if (stored === 'sending') return null;
    if ('data' in stored) return { draft: { mode: 'draft', data: stored.data } };
    return isDraftGone(stored.error) ? null : 'unreadable';
  };
