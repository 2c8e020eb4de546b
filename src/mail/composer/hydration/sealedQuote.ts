import { guardAccount } from '@/accounts/accountGuard';
import { OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { MessageRequest } from '@/mail/lists/messageQueries';
import type { ComposerForm } from '@/mail/outbox/types';
import { toPerson } from '@/mail/people/people';
import { mobileGenerateBlockquote } from '@/mail/quotes/quotedMessage';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { openWithOwnKeys } from '@/mail/sealed/ownKeys';
import type { AppThunk } from '@/store/state';

/**
 * The user-to-user message that a stored draft answers. Drafts don't contain its text, so the quote has to be built
 * again.
 */
export function findSealedOriginal({ mode, data }: ComposerRouteParams): MessageRequest | null {
  const { originalEncryptionType, blockquoteHtml, replyToId, referenceMailboxId, referenceAction } =
    data ?? {};
  const isAnswer = referenceAction === 'reply' || referenceAction === 'replyAll';
  const isSealed = mode === 'draft' && originalEncryptionType === 'v2v' && blockquoteHtml === undefined;
  return isSealed && isAnswer && replyToId && referenceMailboxId
    ? { mailbox: referenceMailboxId, id: Number(replyToId) }
    : null;
}

type OpenedQuote = Pick<ComposerForm, 'blockquoteHtml' | 'isQuoteSealed'>;

/**
 * Reads and decrypts the message, and builds its quote. Returns null if there is nothing to quote. Throws if the
 * message could not be read.
 */
export const openSealedQuote =
  (original: MessageRequest, password: string): AppThunk<Promise<OpenedQuote | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { getMessage } = messageApi.endpoints;
    const { data: message, error } = await dispatch(getMessage.initiate(original, { subscribe: false }));
    if (error && (error as ApiError).status !== 404) throw error;
    if (message?.encryptionType !== 'v2v' || !message.text || !getState().user.phrases || !guard.isCurrent())
      return null;
    const { text: content, secret } = message;
    const html = await dispatch(openWithOwnKeys({ content, message, secret }, password));
    if (html === null && guard.isCurrent()) throw new Error(OUTAGE_TEXT);
    if (!html) return null;
    const quoted = { from: toPerson(message.from), date: message.date || message.idate, html };
    return { blockquoteHtml: mobileGenerateBlockquote(quoted), isQuoteSealed: true };
  };
