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

/** Sets the device's time zone in a profile that follows it, also after the user has travelled. */
export function useDeviceTimeZone(): void {
  const dispatch = useAppDispatch();
  const timezone = useAppSelector((state) => userSelectors.getUserData(state)?.timezone);
  const isFollowing = useAppSelector((state) => userSelectors.getUserData(state)?.timezoneAuto === true);
  useEffect(() => {
    // The first request for the time zone takes the browser longer than drawing a row, so it waits until the
    // application is idle.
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
