import { useEffect } from 'react';
import { userActions } from '@/accounts/authSlice';
import { userSelectors } from '@/accounts/userSelectors';
import { onAppStateChange } from '@/platform/appState';
import { runWhenIdle } from '@/platform/idle';
import { getDeviceTimeZone } from '@/platform/locale';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';

const followDevice = (): AppThunk<void> => (dispatch, getState) => {
  const { data: profile } = getState().user;
  if (!profile?.timezoneAuto) return;
  const timezone = getDeviceTimeZone();
  if (profile.timezone !== timezone) dispatch(userActions.setData({ ...profile, timezone }));
};

/** A profile that follows the device has the device's time zone, also after the phone has travelled. */
export function useDeviceTimeZone(): void {
  const dispatch = useAppDispatch();
  const timezone = useAppSelector((state) => userSelectors.getUserData(state)?.timezone);
  const isFollowing = useAppSelector((state) => userSelectors.getUserData(state)?.timezoneAuto === true);
  useEffect(() => {
    // Asked for the first time, the browser takes longer for it than for drawing a row.
    if (isFollowing && timezone !== undefined) return runWhenIdle(() => dispatch(followDevice()));
  }, [isFollowing, timezone, dispatch]);
  useEffect(
    () =>
      onAppStateChange((state) => {
        if (state === 'active') dispatch(followDevice());
      }),
    [dispatch],
  );
}
