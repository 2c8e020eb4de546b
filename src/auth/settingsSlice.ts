import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { SettingsState } from '@/store/state';
import type { SessionRecord } from './activeSessions/types';

const initialState: SettingsState = { sessions: [], autoreply: null, unsavedName: null };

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
    setUnsavedName(state, { payload }: PayloadAction<string | null>) {
      state.unsavedName = payload;
    },
    clean: () => initialState,
  },
});

export const settingsActions = settingsSlice.actions;
export const settingsReducer = settingsSlice.reducer;
