/*
 * Defines the requests for the blocked senders and copies their answers into the blacklist slice.
 * The list and the count are separate queries under one tag. Both mutations invalidate that tag,
 * so queries in use are fetched again after a change, and they also edit the slice themselves.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { BLACKLIST } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import type { BlockedSenderRecord } from '../types';
import { blacklistActions } from './blacklistSlice';

export const blacklistApi = createApi({
  reducerPath: 'blacklistApi',
  baseQuery: createApiBaseQuery,
  tagTypes: ['Blacklist'],
  endpoints: (build) => ({
    getSenders: build.query<{ success: boolean; results?: BlockedSenderRecord[] }, void>({
      query: () => BLACKLIST.GET_ALL_SENDERS,
      providesTags: ['Blacklist'],
      onQueryStarted: receiveAnswer(({ success, results }, { dispatch, getState }) => {
        // An answer without a list leaves the stored senders alone instead of emptying them.
        if (!success || !results) return;
        // Records equal to the stored ones keep their identity, so an unchanged list doesn't make
        // its readers render again.
        dispatch(blacklistActions.setData(copyWithStructuralSharing(getState().blacklist.data, results)));
      }, '❌ [blacklistApi] getSenders - failed:'),
    }),
    getSendersCount: build.query<{ success: boolean; count: number }, void>({
      query: () => BLACKLIST.GET_SENDERS_COUNT,
      providesTags: ['Blacklist'],
      onQueryStarted: receiveAnswer(({ success, count }, { dispatch }) => {
        // Without a number, the count in the store stays as it was.
        if (success && typeof count === 'number') dispatch(blacklistActions.setCount(count));
      }),
    }),
    addSenderToBlacklist: build.mutation<
      { success: boolean; id?: string },
      { address: string; name: string | null }
    >({
      query: (body) => ({ url: BLACKLIST.PUT_SENDERS, method: 'PUT', body }),
      invalidatesTags: ['Blacklist'],
      onQueryStarted: receiveAnswer(({ id }, { dispatch }, { address, name }) => {
        // The answer brings just the id; the rest of the record comes from the request. Without an
        // id the sender couldn't be removed later, so nothing is added.
        if (!id) return;
        // The device's own time, which stands in until the list is read from the service.
        const created = new Date().toISOString();
        dispatch(blacklistActions.addSender({ id, address, name: name || null, created }));
      }, '❌ [blacklistApi] addSenderToBlacklist - failed:'),
    }),
    deleteSenderFromBlacklist: build.mutation<unknown, string>({
      query: (senderId) => ({ url: BLACKLIST.DELETE_SENDER(senderId), method: 'DELETE', answer: 'status' }),
      invalidatesTags: ['Blacklist'],
      onQueryStarted: receiveAnswer((_answer, { dispatch }, senderId) => {
        // The id comes from the request's argument, as the answer isn't used.
        dispatch(blacklistActions.removeSender(senderId));
      }, '❌ [blacklistApi] deleteSenderFromBlacklist - failed:'),
    }),
  }),
});

export const {
  useGetSendersQuery,
  useLazyGetSendersQuery,
  useGetSendersCountQuery,
  useLazyGetSendersCountQuery,
  useAddSenderToBlacklistMutation,
  useDeleteSenderFromBlacklistMutation,
} = blacklistApi;
