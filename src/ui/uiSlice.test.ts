/*
 * Runs a chain of actions through the UI reducer and compares the whole state, before and after a
 * reset.
 */
import { expect, test } from 'vitest';
import { uiActions, uiReducer } from './uiSlice';

test('the update prompt keeps what it offered, and leaving an account keeps the haptics switch', () => {
  const { updateModal, setHapticsEnabled, bottomSheetPresented, bottomSheetDismissed, clean } = uiActions;
  // Starting from undefined makes the reducer use its initial state. The second dismissal has no
  // sheet to match, so the count must stay at 0.
  const closed = [
    updateModal({ isOpen: true, type: 'recommended', latestVersion: '2.0' }),
    updateModal({ isOpen: false }),
    setHapticsEnabled(false),
    bottomSheetPresented(),
    bottomSheetDismissed(),
    bottomSheetDismissed(),
  ].reduce(uiReducer, undefined);
  expect(closed).toEqual({
    modals: { update: { isOpen: false, type: 'recommended', latestVersion: '2.0' } },
    hapticsEnabled: false,
    openBottomSheets: 0,
  });
  // A sheet is opened first, so that the reset has a count of 1 to bring back to 0.
  expect(uiReducer(uiReducer(closed, bottomSheetPresented()), clean())).toEqual({
    modals: { update: { isOpen: false, type: null, latestVersion: null } },
    hapticsEnabled: false,
    openBottomSheets: 0,
  });
});
