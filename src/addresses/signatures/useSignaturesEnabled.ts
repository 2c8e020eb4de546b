import { useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { inTurn } from '@/accounts/inTurn';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { readProfile } from '@/auth/readProfile';
import { userApi } from '@/auth/userApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { resolveSignaturesEnabled } from './signatures';

/** The account's switch for signatures. It shows the user's wish until the profile says the same or the service refuses. */
export function useSignaturesEnabled(): [boolean, (value: boolean) => Promise<void>] {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const stored = useAppSelector(({ user }) => resolveSignaturesEnabled(user.data?.signaturesEnabled));
  const [wish, setWish] = useState<boolean>();
  const wishes = useRef(0);

  const setEnabled = useStableCallback(async (signaturesEnabled: boolean) => {
    const guard = guardAccount();
    const number = ++wishes.current;
    setWish(signaturesEnabled);
    const change = userApi.endpoints.updateProfile.initiate({ signaturesEnabled }, { track: false });
    const answer = await inTurn('profile signaturesEnabled', guard, () => dispatch(change));
    const error = answer?.error as Partial<ApiError> | undefined;
    let isTold = true;
    if (guard.isCurrent()) {
      // Only the profile can tell what became of a change whose answer was lost.
      const isRead = (!error || isOutage(error)) && (await dispatch(readProfile()));
      const { data: profile } = getState().user;
      const isHeld = isRead && resolveSignaturesEnabled(profile?.signaturesEnabled) === signaturesEnabled;
      if (error && !isHeld && guard.isCurrent()) showErrorToast('Failed to update signature settings');
      isTold = isRead || error !== undefined;
    }
    if (isTold && number === wishes.current) setWish(undefined);
  });
  return [wish ?? stored, setEnabled];
}
