import { AUTOREPLIES_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { settingApi } from '@/auth/settingApi';
import { settingsActions } from '@/auth/settingsSlice';
import type { AutoreplySetting } from '../types';
import { getEnd, getStart } from './autoReplyPeriod';

/** The service may send `html` as several parts. */
type AutoreplyAnswer = Omit<AutoreplySetting, 'html'> & { html: string | string[] };

/** Screens edit `message`; a reply written in another application may have its text in `html` only. */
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
    /** Reads the reply without writing it to the store, which may show a switch that is still being sent. */
    readHeldAutoreply: build.query<AutoreplySetting, void>({
      query: () => AUTOREPLIES_URL.GET_AUTOREPLY,
      transformResponse: readReply,
    }),
    updateAutoreply: build.mutation<unknown, AutoreplySetting>({
      query: ({ success, user, message, startDate, endDate, ...reply }) => ({
        url: AUTOREPLIES_URL.POST_AUTOREPLY,
        method: 'PUT',
        answer: 'status',
        // The dates come under either of two names, but are sent under one.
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
