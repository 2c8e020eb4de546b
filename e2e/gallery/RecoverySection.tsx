/*
 * Opens the recovery sheet for one account and shows the password held in the store, so a change
 * made through the sheet becomes visible. It uses a store of its own, filled while the module
 * loads, and a provider that puts this store in front of any outer one.
 */
import { useRef } from 'react';
import { Provider } from 'react-redux';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { createStore } from '@/app/store';
import { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from '@/auth';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { Typography } from '@/ui/typography';
import { GalleryButton } from './GalleryButton';

/**
 * The cast hides that only two fields are set; all others of the profile are undefined at run
 * time.
 */
const PROFILE = { id: 'u_alice', address: 'alice@vorlix.example' } as UserProfile;
const note = (what: string) => () => console.info(what);

/**
 * The second button sends the whole profile again with the status added, so the result does not
 * depend on whether setData merges or replaces.
 */
function Recovery() {
  const dispatch = useAppDispatch();
  const password = useAppSelector((state) => state.user.password);
  const sheet = useRef<RecoveryBottomSheetHandle>(null);
  return (
    <>
      <Typography>{`Password: ${password}`}</Typography>
      <GalleryButton name="Forgot password" onPress={() => sheet.current?.open()} />
      <GalleryButton
        name="Have a recovery email"
        onPress={() => dispatch(userActions.setData({ ...PROFILE, recoveryEmailStatus: 'verified' }))}
      />
      <RecoveryBottomSheet
        ref={sheet}
        username="alice"
        onClose={note('closed')}
        onBeforeEmailRecovery={note('by email')}
      />
    </>
  );
}

/**
 * Created once for the module and not per mount, so a changed password or status stays when the
 * section is left and mounted again.
 */
const { store } = createStore();
store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', password: 'Forgotten' }));
store.dispatch(userActions.setData(PROFILE));

export function RecoverySection() {
  return (
    <Provider store={store}>
      <Recovery />
    </Provider>
  );
}
