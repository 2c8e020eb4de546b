import { ANEW } from '@/api/anew';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { OpenedDraft } from '@/mail/outbox/opening/openLetter';
import type { DraftReferenceAction, MessageRow } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreAccess } from '@/store/state';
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

const toBegun = (opened: OpenedDraft): BegunAnswer => {
  // What is being sent is no longer begun.
  if (opened === 'sending') return null;
  if ('params' in opened) return { draft: opened.params };
  return isDraftGone(opened.error) ? null : 'unreadable';
};

/** The unsent answer that the message already has: begun on this device, or else on another one. */
export async function findBegunAnswer(
  store: StoreAccess,
  { mailbox, id }: MessageRow,
  action: DraftReferenceAction,
): Promise<BegunAnswer> {
  const outbox = getOutbox(store);
  const own = await outbox.openAnswer({ mailbox, id }, action);
  if (own) return toBegun(own);
  const { getMessage } = messageApi.endpoints;
  const asking = store.dispatch(getMessage.initiate({ mailbox, id }, ANEW));
  const message = await Promise.race([asking, waitInVain()]);
  const link = pickDraftReference(message?.data, action);
  if (!link) return null;
  return toBegun(
    await outbox.openDraft({ mailbox: link.mailbox, id: String(link.id) }, { takesBack: false }),
  );
}
