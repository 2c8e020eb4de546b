import { AUTOREPLIES_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { settingApi } from '@/auth/sessions/settingApi';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import type { AutoreplySetting } from '../types';

/** The service may send the text in several parts. */
type AutoreplyAnswer = Omit<AutoreplySetting, 'html'> & { html: string | string[] };

/** Screens edit `message`; a reply written elsewhere may have its text in `html` only. */
function withMessage(answer: AutoreplyAnswer): AutoreplySetting {
  const html = Array.isArray(answer.html) ? answer.html.join('') : answer.html;
  return { ...answer, html, message: answer.message || html || '' };
}

export const autoreplyApi = settingApi.injectEndpoints({
  endpoints: (build) => ({
    getAutoreply: build.query<AutoreplyAnswer, void>({
      query: () => AUTOREPLIES_URL.GET_AUTOREPLY,
      onQueryStarted: receiveAnswer((answer, { dispatch }) => {
        dispatch(settingsActions.setAutoreply(withMessage(answer)));
      }, 'Failed to fetch the auto-reply: '),
    }),
    updateAutoreply: build.mutation<unknown, AutoreplySetting>({
      query: ({ success, user, message, startDate, endDate, ...body }) => ({
        url: AUTOREPLIES_URL.POST_AUTOREPLY,
        method: 'PUT',
        body,
      }),
    }),
  }),
});

export const { useGetAutoreplyQuery, useLazyGetAutoreplyQuery, useUpdateAutoreplyMutation } = autoreplyApi;
