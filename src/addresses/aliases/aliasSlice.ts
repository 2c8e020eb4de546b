/*
 * Holds the account's addresses, the chosen one, the loading flags and the counters for slots and
 * hidden addresses. Most reducers just store what they are given; `setData` also renews the
 * selection, and the arrival of account data sets the alias limit.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { userActions } from '@/accounts/authSlice';
import type { AliasRecord, AliasState } from '../types';

/** The limit of every account. */
const MAX_ALIASES = 15;

/**
 * The limit of 10 holds only until the account's data arrive, which makes it 15.
 */
const initialState: AliasState = {
  data: [],
  hideMyMail: [],
  isLoading: false,
  selected: null,
  isValidating: false,
  defaultAliasesCount: 0,
  maxAliasesCount: 10,
  currentHmmCount: 0,
  maxHmmCount: 0,
};

const aliasSlice = createSlice({
  name: 'alias',
  initialState,
  reducers: {
    setIsLoading(state, { payload }: PayloadAction<boolean>) {
      state.isLoading = payload;
    },
    setIsValidating(state, { payload }: PayloadAction<boolean>) {
      state.isValidating = payload;
    },
    // The selection is looked up again by id, so it points to the fresh record. If that id is
    // gone, or nothing was selected, it becomes `null`.
    setData(state, { payload }: PayloadAction<AliasRecord[]>) {
      state.data = payload;
      // Lists are filtered by this address: another device may have renamed or deleted it.
      state.selected = payload.find(({ id }) => id === state.selected?.id) ?? null;
    },
    setHideMyMail(state, { payload }: PayloadAction<AliasRecord[]>) {
      state.hideMyMail = payload;
    },
    setSelected(state, { payload }: PayloadAction<AliasRecord | null>) {
      state.selected = payload;
    },
    setDefaultAliasesCount(state, { payload }: PayloadAction<number>) {
      state.defaultAliasesCount = payload;
    },
    setMaxAliasesCount(state, { payload }: PayloadAction<number>) {
      state.maxAliasesCount = payload;
    },
    setCurrentHmmCount(state, { payload }: PayloadAction<number>) {
      state.currentHmmCount = payload;
    },
    setMaxHmmCount(state, { payload }: PayloadAction<number | null>) {
      state.maxHmmCount = payload;
    },
    // Takes the alias limit back to 10 as well, until account data are set again.
    clean: () => initialState,
  },
  extraReducers: (builder) => {
    // This is the account slice's `setData`, not the reducer of that name above. It overwrites a
    // limit set earlier through `setMaxAliasesCount`.
    builder.addCase(userActions.setData, (state) => {
      state.maxAliasesCount = MAX_ALIASES;
    });
  },
});

export const aliasActions = aliasSlice.actions;
export const aliasReducer = aliasSlice.reducer;

export const selectMaxAliasesCount = ({ alias }: { alias: AliasState }): number => alias.maxAliasesCount;
