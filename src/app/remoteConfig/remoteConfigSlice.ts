/*
 * Holds the remote configuration as a map of unchecked values, with a flag that tells whether
 * loading has succeeded. The map begins with the built-in update rules, so their key has a value
 * before any load.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { RemoteConfigState } from '@/store/state';
import { APP_UPDATE_CONFIG_KEY, initialAppUpdateConfig } from './updateRules';

export const initialConfigState: RemoteConfigState = {
  config: { [APP_UPDATE_CONFIG_KEY]: initialAppUpdateConfig },
  isLoaded: false,
};

const remoteConfigSlice = createSlice({
  name: 'firebaseRemoteConfig',
  initialState: initialConfigState,
  reducers: {
    /** Keys that are absent keep their values. */
    setConfig(state, { payload }: PayloadAction<Record<string, unknown>>) {
      // The merge is shallow: a new value under a key replaces the whole former value, including
      // nested fields that it lacks.
      Object.assign(state.config, payload);
    },
    setIsLoadedConfig(state, { payload }: PayloadAction<boolean>) {
      state.isLoaded = payload;
    },
  },
});

export const { setConfig, setIsLoadedConfig } = remoteConfigSlice.actions;
export const firebaseRemoteConfigReducer = remoteConfigSlice.reducer;
