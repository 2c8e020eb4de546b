/*
 * Keeps the account's signatures in the store, replaced as a whole by each new list.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { SignatureRecord, SignatureState } from '../types';

const initialState: SignatureState = { data: [], isRead: false };

const signatureSlice = createSlice({
  name: 'signature',
  initialState,
  reducers: {
    setData(state, { payload }: PayloadAction<SignatureRecord[]>) {
      state.data = payload;
      // Tells an account that has no signatures from one whose list has not been read.
      state.isRead = true;
    },
    clean: () => initialState,
  },
});

export const signatureActions = signatureSlice.actions;
export const signatureReducer = signatureSlice.reducer;
