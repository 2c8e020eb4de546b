/*
 * Holds the state of the update prompt, the haptics switch and the number of open bottom sheets.
 * The same reset runs for the slice's own clean action and when accountLeft is dispatched.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { accountLeft } from '@/store/accountLeft';
import type { UiState, UpdatePrompt } from './types';

const initialState: UiState = {
  modals: { update: { isOpen: false, type: null, latestVersion: null } },
  hapticsEnabled: true,
  openBottomSheets: 0,
};

/** Keeps the haptics setting, which belongs to the user of the phone and not to the account. */
const clean = (state: UiState): UiState => ({ ...initialState, hapticsEnabled: state.hapticsEnabled });

const uiSlice = createSlice({
  name: 'ui',
  initialState,
  reducers: {
    // Merges just the keys of the payload: { isOpen: false } closes the prompt and leaves its type
    // and version as they were.
    updateModal(state, { payload }: PayloadAction<Partial<UpdatePrompt>>) {
      Object.assign(state.modals.update, payload);
    },
    setHapticsEnabled(state, { payload }: PayloadAction<boolean>) {
      state.hapticsEnabled = payload;
    },
    bottomSheetPresented(state) {
      state.openBottomSheets += 1;
    },
    bottomSheetDismissed(state) {
      // A dismissal at 0 stays at 0. At -1, the next sheet to open would be counted as none.
      state.openBottomSheets = Math.max(0, state.openBottomSheets - 1);
    },
    clean,
  },
  extraReducers: (builder) => {
    builder.addCase(accountLeft, clean);
  },
});

export const uiActions = uiSlice.actions;
export const uiReducer = uiSlice.reducer;
