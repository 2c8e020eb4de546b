import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { MESSAGE_URL, SUGGESTION_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import type { IdentityHeaders } from '@/api/types';
import type { DraftPayload, PasswordSendPayload, SendPayload } from '@/mail/composer/types';
import { composerActions } from './composerSlice';
import type { ContactSuggestion } from './types';

/** What the sending flow got from the identity gate travels in the headers, never in the body. */
type WithIdentity<Payload> = Payload & { identityHeaders?: IdentityHeaders };

export interface SendAnswer {
  success: boolean;
  id: number;
  mailbox: string;
  /** Names the message while it can still be taken back. */
  submissionId?: string;
}

const upload =
  (url: string) =>
  <Payload extends object>({ identityHeaders, ...body }: WithIdentity<Payload>) => ({
    url,
    method: 'POST',
    headers: identityHeaders,
    body,
  });

export const composerApi = createApi({
  reducerPath: 'composerApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getSuggestions: build.query<{ results: ContactSuggestion[] }, void>({
      query: () => SUGGESTION_URL.GET_SUGGESTIONS,
      onQueryStarted: receiveAnswer(({ results }, { dispatch, getState }) => {
        const suggestions = copyWithStructuralSharing(getState().composer.suggestions, results);
        dispatch(composerActions.setSuggestions(suggestions));
      }),
    }),
    sendMessage: build.mutation<SendAnswer, WithIdentity<SendPayload>>({
      query: upload(MESSAGE_URL.SEND_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    sendPasswordMessage: build.mutation<SendAnswer, WithIdentity<PasswordSendPayload>>({
      query: upload(MESSAGE_URL.SEND_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    replyPasswordMessage: build.mutation<SendAnswer, WithIdentity<PasswordSendPayload & { key: string }>>({
      query: upload(MESSAGE_URL.REPLY_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    /** The answer names the draft that the message became; success false says that it was too late. */
    cancelMessage: build.mutation<
      { success: boolean; uid?: number; mailbox?: string },
      { submissionId: string }
    >({
      query: (body) => ({ url: MESSAGE_URL.CANCEL_MESSAGE, method: 'POST', body }),
    }),
    saveDraft: build.mutation<{ success: boolean; id: number; mailbox: string }, WithIdentity<DraftPayload>>({
      query: ({ identityHeaders, ...body }) => ({ url: MESSAGE_URL.SAVE_DRAFT, method: 'POST', body }),
      extraOptions: { isUpload: true },
    }),
  }),
});

export const {
  useGetSuggestionsQuery,
  useSendMessageMutation,
  useSendPasswordMessageMutation,
  useCancelMessageMutation,
  useSaveDraftMutation,
} = composerApi;
