import { getAuthEpoch } from '@/accounts/accountGuard';
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import type { ApiError, IdentityHeaders } from '@/api/types';
import type { MessageUpdateRef } from '@/mail/lists/types';
import type { SavedDraftRef } from '@/mail/records';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoreAccess } from '@/store/state';
import { composerApi } from './composerApi';
import type { DraftPayload, PasswordSendPayload, StandardSendPayload, V2VSendPayload } from './wireTypes';

/** Nobody watches these requests, so the store keeps neither what they sent nor what came back. */
const UNWATCHED = { track: false } as const;

/** The messages that the service has named in its answers to letters, so that none is taken for another's. */
const namedByStore = new WeakMap<StoreAccess['getState'], Set<string>>();

function getNamed({ getState }: StoreAccess): Set<string> {
  const named = namedByStore.get(getState) ?? new Set();
  namedByStore.set(getState, named);
  return named;
}

/**
 * What a letter asks of the service, in the name of the account that was on screen when this was called, whichever is
 * there later. Failures reject with an `ApiError`.
 */
export function createLetterRequests(store: StoreAccess) {
  const { dispatch, getState } = store;
  const owner = getAuthEpoch(getState) ?? undefined;
  const speaker = { [AUTH_HEADER_ACTIVE_USER_ID]: owner };
  const requests = composerApi.endpoints;
  return {
    named: getNamed(store),
    send: (body: StandardSendPayload | V2VSendPayload, identityHeaders: IdentityHeaders) =>
      dispatch(
        requests.sendMessage.initiate(
          { ...body, identityHeaders: { ...identityHeaders, ...speaker } },
          UNWATCHED,
        ),
      ),
    sendWithPassword: (body: PasswordSendPayload, identityHeaders: IdentityHeaders) =>
      dispatch(
        requests.sendPasswordMessage.initiate(
          { ...body, identityHeaders: { ...identityHeaders, ...speaker } },
          UNWATCHED,
        ),
      ),
    cancel: (submissionId: string) =>
      dispatch(requests.cancelMessage.initiate({ owner, submissionId }, UNWATCHED)).unwrap(),
    saveDraft: (body: DraftPayload) =>
      dispatch(requests.saveDraft.initiate({ ...body, identityHeaders: speaker }, UNWATCHED)).unwrap(),
    deleteDraft: (draft: SavedDraftRef) =>
      dispatch(requests.deleteDraft.initiate({ owner, ...draft }, UNWATCHED)).unwrap(),
    detachDrafts: (answered: MessageUpdateRef) =>
      dispatch(requests.detachDrafts.initiate({ owner, answered }, UNWATCHED)).unwrap(),
    readNewest: (mailbox: string) =>
      dispatch(requests.readNewest.initiate({ owner, mailbox }, UNWATCHED)).unwrap(),
    /** Whether the message is still there. */
    isStored: async (message: SavedDraftRef): Promise<boolean> => {
      const { error } = await dispatch(requests.checkMessage.initiate({ owner, ...message }, UNWATCHED));
      if (error && (error as ApiError).status !== 404) throw error;
      return !error;
    },
    readAttachment: (source: AttachmentSource, attachmentId: string) =>
      dispatch(requests.readAttachment.initiate({ owner, ...source, attachmentId }, UNWATCHED)).unwrap(),
  };
}

export type LetterRequests = ReturnType<typeof createLetterRequests>;
