/*
 * Holds the folder list, the selected folder and two progress flags in one slice. The setters
 * replace a whole value and don't touch the others, so `setData` leaves the selected copy as it
 * was. The counter actions find their targets through `copiesOf` and change them in place, which
 * Immer turns into a new state.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { MailboxRecord, MailboxState } from './types';

const initialState: MailboxState = { data: [], isLoading: false, selected: null, isValidating: false };

interface UnseenChange {
  mailboxId: string;
  /** 1 when absent. */
  count?: number;
}

/** The selected folder is a copy of its record in the list, so a counter changes in both. */
function copiesOf(state: MailboxState, mailboxId: string): MailboxRecord[] {
  const listed = state.data.find(({ id }) => id === mailboxId);
  const selected = state.selected?.id === mailboxId ? state.selected : undefined;
  // Either copy may be missing. With neither, the loops below do nothing and the reducer returns
  // the same state object.
  return [listed, selected].filter((mailbox) => mailbox !== undefined);
}

const mailboxSlice = createSlice({
  name: 'mailbox',
  initialState,
  reducers: {
    setIsLoading(state, { payload }: PayloadAction<boolean>) {
      state.isLoading = payload;
    },
    setIsValidating(state, { payload }: PayloadAction<boolean>) {
      state.isValidating = payload;
    },
    setData(state, { payload }: PayloadAction<MailboxRecord[]>) {
      state.data = payload;
    },
    setSelected(state, { payload }: PayloadAction<MailboxRecord | null>) {
      state.selected = payload;
    },
    decrementUnseenCount(state, { payload }: PayloadAction<UnseenChange>) {
      for (const mailbox of copiesOf(state, payload.mailboxId)) {
        // Going from 3 down by 5 ends at 0. A missing counter stays missing, since comparing it
        // with 0 is false.
        if (mailbox.unseen > 0) mailbox.unseen = Math.max(0, mailbox.unseen - (payload.count || 1));
      }
    },
    incrementUnseenCount(state, { payload }: PayloadAction<UnseenChange>) {
      for (const mailbox of copiesOf(state, payload.mailboxId)) {
        mailbox.unseen = (mailbox.unseen || 0) + (payload.count || 1);
      }
    },
    /** The flags stay: a request may still be under way. */
    clean(state) {
      state.data = [];
      state.selected = null;
    },
  },
});

export const mailboxActions = mailboxSlice.actions;
export const mailboxReducer = mailboxSlice.reducer;
