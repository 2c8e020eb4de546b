import { ASK_SERVICE } from '@/api/freshAnswers';
import { messageApi } from '@/mail/lists/messageApi';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { OpenedDraft } from '@/mail/outbox/opening/openLetter';
import type { DraftReferenceAction, MessageRow } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreAccess } from '@/store/state';
import { isDraftGone, pickDraftReference } from './draftLinks';

/** If the service takes longer to say whether a draft exists, the composer opens with a new answer. */
const PATIENCE_MS = 2500;

type BegunAnswer =
  | { draft: ComposerRouteParams }
  /** A draft exists but can't be loaded. A new answer beside it would look as if the draft were lost. */
  | 'unreadable'
  | null;

const waitInVain = () => new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE_MS));

const toBegun = (opened: OpenedDraft): BegunAnswer => {
  // The answer is already being sent, so the user begins a new one.
  if (opened === 'sending') return null;
  if ('params' in opened) return { draft: opened.params };
  return isDraftGone(opened.error) ? null : 'unreadable';
};

/** Finds an answer to the message that was begun before, on this device or on another one. */
export async function findBegunAnswer(
  store: StoreAccess,
  { mailbox, id }: MessageRow,
  action: DraftReferenceAction,
): Promise<BegunAnswer> {
  const outbox = getOutbox(store);
  const own = await outbox.openAnswer({ mailbox, id }, action);
  if (own) return toBegun(own);
  const { getMessage } = messageApi.endpoints;
  const asking = store.dispatch(getMessage.initiate({ mailbox, id }, ASK_SERVICE));
  const message = await Promise.race([asking, waitInVain()]);
  const link = pickDraftReference(message?.data, action);
  if (!link) return null;
  return toBegun(
    await outbox.openDraft({ mailbox: link.mailbox, id: String(link.id) }, { takesBack: false }),
  );
}
