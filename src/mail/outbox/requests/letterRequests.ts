import { getAuthEpoch } from '@/accounts/accountGuard';
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import type { ApiError, IdentityHeaders } from '@/api/types';
import type { MessageUpdateRef } from '@/mail/lists/types';
import type { FullMessage, SavedDraftRef } from '@/mail/records';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoreAccess } from '@/store/state';
import { composerApi, type FolderQuery, type StoredFile } from './composerApi';
import type { DraftPayload, PasswordSendPayload, StandardSendPayload, V2VSendPayload } from './wireTypes';

/** The store keeps neither the contents nor the answers of these requests. */
const UNWATCHED = { track: false } as const;

/**
 * The requests for a letter. They are made as `account`, or as the account that is on screen at this call, even if
 * another one is there later. Failures reject with an `ApiError`.
 */
export function createLetterRequests(store: StoreAccess, account?: string) {
  const { dispatch, getState } = store;
  const owner = account ?? getAuthEpoch(getState) ?? undefined;
  const speaker = { [AUTH_HEADER_ACTIVE_USER_ID]: owner };
  const requests = composerApi.endpoints;
  let stopSaving = () => {};
  return {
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
    saveDraft: (body: DraftPayload) => {
      const save = dispatch(requests.saveDraft.initiate({ ...body, identityHeaders: speaker }, UNWATCHED));
      stopSaving = () => save.abort();
      return save.unwrap();
    },
    /** Breaks off the running upload of a draft. It may have arrived all the same. */
    stopSaving: () => stopSaving(),
    deleteDraft: (draft: SavedDraftRef) =>
      dispatch(requests.deleteDraft.initiate({ owner, ...draft }, UNWATCHED)).unwrap(),
    detachDrafts: (answered: MessageUpdateRef) =>
      dispatch(requests.detachDrafts.initiate({ owner, answered }, UNWATCHED)).unwrap(),
    readFolder: (query: FolderQuery) =>
      dispatch(requests.readFolder.initiate({ owner, ...query }, UNWATCHED)).unwrap(),
    /** Null if the message is gone. */
    readMessage: async (message: SavedDraftRef): Promise<FullMessage | null> => {
      const answer = await dispatch(requests.readMessage.initiate({ owner, ...message }, UNWATCHED));
      if (answer.data) return answer.data;
      if ((answer.error as ApiError).status === 404) return null;
      throw answer.error;
    },
    readThread: (thread: string) =>
      dispatch(requests.readThread.initiate({ owner, thread }, UNWATCHED)).unwrap(),
    readSealedContent: async (key: string): Promise<string> => {
      const request = requests.readSealedContent.initiate({ owner, key }, UNWATCHED);
      return (await dispatch(request).unwrap()).content;
    },
    readAttachment: (source: AttachmentSource, { id, size }: StoredFile) =>
      dispatch(requests.readAttachment.initiate({ owner, ...source, id, size }, UNWATCHED)).unwrap(),
  };
}

export type LetterRequests = ReturnType<typeof createLetterRequests>;
