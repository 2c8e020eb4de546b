/*
 * Keeps the suggested recipients that the query in `suggestionsApi` delivers; a new list replaces
 * the old one whole.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { Person } from '@/mail/records';

/** Suggestions for recipients. */
export interface ComposerState {
  suggestions: Person[];
}

const initialState: ComposerState = { suggestions: [] };

const composerSlice = createSlice({
  name: 'composer',
  initialState,
  reducers: {
    setSuggestions(state, { payload }: PayloadAction<Person[]>) {
      state.suggestions = payload;
    },
    // Returns the initial state instead of editing the draft, so fields added later are reset too.
    clean: () => initialState,
  },
});

export const composerActions = composerSlice.actions;
export const composerReducer = composerSlice.reducer;
