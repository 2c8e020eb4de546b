/*
 * Reads sessions and the auto-reply from the service and saves the auto-reply. Both queries also
 * copy their answers to the settings slice, where the auto-reply gets the form that screens edit.
 * The mutation itself doesn't touch the slice.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { AUTH_URL, AUTOREPLIES_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import { settingsActions } from './settingsSlice';
import type { AutoreplySetting, SessionRecord } from './types';

/** The service may send the text in several parts. */
type AutoreplyAnswer = Omit<AutoreplySetting, 'html'> & { html: string | string[] };

/** Screens edit `message`; a reply written elsewhere may have its text in `html` only. */
function withMessage(answer: AutoreplyAnswer): AutoreplySetting {
  // The parts are joined without a separator: ['<p>Hi', '</p>'] gives '<p>Hi</p>'.
  const html = Array.isArray(answer.html) ? answer.html.join('') : answer.html;
  // `||` also passes over an empty `message`, so `html` is used then.
  return { ...answer, html, message: answer.message || html || '' };
}

export const settingApi = createApi({
  reducerPath: 'settingApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getSessions: build.query<{ sessions: SessionRecord[] }, void>({
      query: () => AUTH_URL.GET_SESSIONS,
      onQueryStarted: receiveAnswer(({ sessions }, { dispatch, getState }) => {
        // Sessions that haven't changed keep their old objects, so selectors that compare by
        // reference don't see a change.
        dispatch(
          settingsActions.setSessions(copyWithStructuralSharing(getState().settings.sessions, sessions)),
        );
      }, 'Failed to fetch sessions: '),
    }),
    getAutoreply: build.query<AutoreplyAnswer, void>({
      query: () => AUTOREPLIES_URL.GET_AUTOREPLY,
      onQueryStarted: receiveAnswer((answer, { dispatch }) => {
        dispatch(settingsActions.setAutoreply(withMessage(answer)));
      }, 'Failed to fetch the auto-reply: '),
    }),
    updateAutoreply: build.mutation<unknown, AutoreplySetting>({
      // Takes out the fields that aren't to be sent. `message` is one of them, so an edited text
      // must be in the other fields by now.
      query: ({ success, user, message, startDate, endDate, ...body }) => ({
        url: AUTOREPLIES_URL.POST_AUTOREPLY,
        method: 'PUT',
        body,
      }),
    }),
  }),
});

export const {
  useLazyGetSessionsQuery,
  useGetAutoreplyQuery,
  useLazyGetAutoreplyQuery,
  useUpdateAutoreplyMutation,
} = settingApi;
