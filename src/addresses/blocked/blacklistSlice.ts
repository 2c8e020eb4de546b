/*
 * Keeps the blocked senders and their number. The two are loaded separately and may differ for a
 * while; adding or removing a sender sets the number to the length of the list.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { BlacklistState, BlockedSenderRecord } from '../types';

const initialState: BlacklistState = { data: [], count: 0 };

const blacklistSlice = createSlice({
  name: 'blacklist',
  initialState,
  reducers: {
    /** Doesn't set `count`, which comes from the service in a request of its own. */
    setData(state, { payload }: PayloadAction<BlockedSenderRecord[]>) {
      state.data = payload;
    },
    addSender(state, { payload }: PayloadAction<BlockedSenderRecord>) {
      // A sender may arrive twice, from a change made here and from the list. Returning early also
      // leaves `count` untouched.
      if (state.data.some(({ id }) => id === payload.id)) return;
      state.data.push(payload);
      state.count = state.data.length;
    },
    removeSender(state, { payload }: PayloadAction<string>) {
      // An unknown id removes nothing, but the count is still taken from the list afterwards.
      state.data = state.data.filter(({ id }) => id !== payload);
      state.count = state.data.length;
    },
    setCount(state, { payload }: PayloadAction<number>) {
      state.count = payload;
    },
    reset: () => initialState,
  },
});

export const blacklistActions = blacklistSlice.actions;
export const blacklistReducer = blacklistSlice.reducer;
