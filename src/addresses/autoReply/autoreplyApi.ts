import { AUTOREPLIES_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { settingApi } from '@/auth/sessions/settingApi';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import type { AutoreplySetting } from '../types';
import { getEnd, getStart } from './autoReplyPeriod';

/** The service may send the text in several parts. */
type AutoreplyAnswer = Omit<AutoreplySetting, 'html'> & { html: string | string[] };

/** Screens edit `message`; a reply written elsewhere may have its text in `html` only. */
function readReply(answer: AutoreplyAnswer): AutoreplySetting {
  const html = [answer.html ?? ''].flat().join('');
  return { ...answer, html, message: answer.message || html };
}

export const autoreplyApi = settingApi.injectEndpoints({
  endpoints: (build) => ({
    getAutoreply: build.query<AutoreplySetting, void>({
      query: () => AUTOREPLIES_URL.GET_AUTOREPLY,
      transformResponse: readReply,
      onQueryStarted: receiveAnswer((reply, { dispatch }) => {
        dispatch(settingsActions.setAutoreply(reply));
      }, 'Failed to fetch the auto-reply: '),
    }),
    /** Leaves the store alone, which may show a wish that the service doesn't know yet. */
    readHeldAutoreply: build.query<AutoreplySetting, void>({
      query: () => AUTOREPLIES_URL.GET_AUTOREPLY,
      transformResponse: readReply,
    }),
    updateAutoreply: build.mutation<unknown, AutoreplySetting>({
      query: ({ success, user, message, startDate, endDate, ...reply }) => ({
        url: AUTOREPLIES_URL.POST_AUTOREPLY,
        method: 'PUT',
        // A reply that is only switched keeps its period under whichever names it came.
        body: {
          ...reply,
          start: getStart({ ...reply, startDate }),
          end: getEnd({ ...reply, endDate }),
        },
      }),
    }),
  }),
});

export const { useGetAutoreplyQuery, useLazyGetAutoreplyQuery, useUpdateAutoreplyMutation } = autoreplyApi;
