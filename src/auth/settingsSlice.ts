/*
 * Keeps a session list, an autoreply value and unsaved profile texts in one slice of the Redux
 * store. Setters replace a value without merging, and the actions and the reducer are exported
 * apart.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { SettingsState } from '@/store/state';
import type { SessionRecord } from './activeSessions/types';
import type { ProfileText } from './types';

const initialState: SettingsState = { sessions: [], autoreply: null, unsavedTexts: {} };

const settingsSlice = createSlice({
  name: 'settings',
  initialState,
  reducers: {
    setSessions(state, { payload }: PayloadAction<SessionRecord[]>) {
      state.sessions = payload;
    },
    setAutoreply(state, { payload }: PayloadAction<SettingsState['autoreply']>) {
      state.autoreply = payload;
    },
    // Without text the key stays, holding undefined, so readers must test the value.
    setUnsavedText(state, { payload }: PayloadAction<{ what: ProfileText; text?: string }>) {
      state.unsavedTexts[payload.what] = payload.text;
    },
    clean: () => initialState,
  },
});

export const settingsActions = settingsSlice.actions;
export const settingsReducer = settingsSlice.reducer;
