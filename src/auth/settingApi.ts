import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { AUTH_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import type { SessionRecord } from './activeSessions/types';
import { settingsActions } from './settingsSlice';

/** The automatic reply adds its requests to this API in its own folder. */
export const settingApi = createApi({
  reducerPath: 'settingApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getSessions: build.query<{ sessions?: SessionRecord[] }, void>({
      query: () => AUTH_URL.GET_SESSIONS,
      onQueryStarted: receiveAnswer(({ sessions = [] }, { dispatch, getState }) => {
        dispatch(
          settingsActions.setSessions(copyWithStructuralSharing(getState().settings.sessions, sessions)),
        );
      }, 'Failed to fetch sessions: '),
    }),
  }),
});

export const { useLazyGetSessionsQuery } = settingApi;
