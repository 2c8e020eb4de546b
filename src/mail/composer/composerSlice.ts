/*
 * Keeps the composer's contact suggestions in the Redux store: each new list replaces the previous
 * one whole, and cleaning empties it.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { ComposerState, ContactSuggestion } from './types';

const initialState: ComposerState = { suggestions: [] };

const composerSlice = createSlice({
  name: 'composer',
  initialState,
  reducers: {
    setSuggestions(state, { payload }: PayloadAction<ContactSuggestion[]>) {
      state.suggestions = payload;
    },
    // Returns the initial object itself, so cleaning twice in a row keeps the same state
    // reference.
    clean: () => initialState,
  },
});

export const composerActions = composerSlice.actions;
export const composerReducer = composerSlice.reducer;
