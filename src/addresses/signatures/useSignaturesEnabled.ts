import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import { userApi } from '@/auth/userApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { resolveSignaturesEnabled } from './signatures';

/** The account's switch for signatures. It shows the user's wish until the profile says the same or the service refuses. */
export function useSignaturesEnabled(): [boolean, (value: boolean) => Promise<void>] {
  const dispatch = useAppDispatch();
  const stored = useAppSelector(({ user }) => resolveSignaturesEnabled(user.data?.signaturesEnabled));
  const [wish, setWish] = useState<boolean>();
  const wishes = useRef(0);

  const setEnabled = useStableCallback(async (signaturesEnabled: boolean) => {
    const guard = guardAccount();
    const number = ++wishes.current;
    setWish(signaturesEnabled);
    const change = userApi.endpoints.updateProfile.initiate({ signaturesEnabled }, { track: false });
    const { error } = await dispatch(change);
    let isTold = true;
    if (guard.isCurrent()) {
      if (error) showErrorToast('Failed to update signature settings');
      else isTold = (await dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW))).isSuccess;
    }
    if (isTold && number === wishes.current) setWish(undefined);
  });
  return [wish ?? stored, setEnabled];
}
