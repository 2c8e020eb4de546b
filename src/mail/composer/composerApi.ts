/*
 * Defines the composer's requests for RTK Query: contact suggestions, sending, cancelling and
 * saving a draft. The sending endpoints build their requests with `upload`, which parts the
 * identity headers from the payload. The suggestions go one step further than the query's cache:
 * they are also written to the `composer` slice.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { MESSAGE_URL, SUGGESTION_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import type { IdentityHeaders } from '@/api/types';
import { composerActions } from './composerSlice';
import type { ContactSuggestion } from './types';
import type {
  CancelReply,
  DraftPayload,
  DraftSaveReply,
  PasswordSendPayload,
  SendReply,
  StandardSendPayload,
  V2VSendPayload,
} from './wireTypes';

/** What the sending flow got from the identity gate travels in the headers, never in the body. */
type WithIdentity<Payload> = Payload & { identityHeaders?: IdentityHeaders };

/**
 * The URL is fixed when an endpoint is defined; RTK Query calls the inner function with the
 * argument of each request. An argument `{ subject, identityHeaders }` gives the body `{ subject
 * }`, and without identity headers `headers` is undefined.
 */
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
        // Parts that equal the old ones keep their reference. An answer without changes therefore
        // hands the slice the array it already has, and components that select it needn't render
        // again.
        const suggestions = copyWithStructuralSharing(getState().composer.suggestions, results);
        dispatch(composerActions.setSuggestions(suggestions));
      }),
    }),
    sendMessage: build.mutation<SendReply, WithIdentity<StandardSendPayload | V2VSendPayload>>({
      query: upload(MESSAGE_URL.SEND_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    sendPasswordMessage: build.mutation<SendReply, WithIdentity<PasswordSendPayload>>({
      query: upload(MESSAGE_URL.SEND_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    replyPasswordMessage: build.mutation<SendReply, WithIdentity<PasswordSendPayload & { key: string }>>({
      query: upload(MESSAGE_URL.REPLY_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    /** The answer names the draft that the message became; success false says that it was too late. */
    cancelMessage: build.mutation<CancelReply, { submissionId: string }>({
      query: (body) => ({ url: MESSAGE_URL.CANCEL_MESSAGE, method: 'POST', body }),
    }),
    saveDraft: build.mutation<DraftSaveReply, WithIdentity<DraftPayload>>({
      query: ({ identityHeaders, ...body }) => ({ url: MESSAGE_URL.SAVE_DRAFT, method: 'POST', body }),
      extraOptions: { isUpload: true },
    }),
  }),
});

/**
 * RTK Query makes these hooks from the endpoint names, so renaming `saveDraft` also renames
 * `useSaveDraftMutation`.
 */
export const {
  useGetSuggestionsQuery,
  useSendMessageMutation,
  useSendPasswordMessageMutation,
  useCancelMessageMutation,
  useSaveDraftMutation,
} = composerApi;
