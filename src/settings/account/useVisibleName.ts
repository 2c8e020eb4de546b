import { useEffect, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { readProfile } from '@/auth/readProfile';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { changeProfile } from '../profileChanges';

/** The field for the account's name. Until somebody types, it shows the profile's, which may arrive late. */
export function useVisibleName() {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const [typed, setTyped] = useState<string | null>(null);
  const [owner] = useState(() => guardAccount());
  const underWay = useRef<string>(undefined);

  const save = useStableCallback(async () => {
    if (!profile || !owner.isCurrent() || typed === null) return;
    if (typed === profile.name || typed === underWay.current) return;
    underWay.current = typed;
    const outcome = await dispatch(changeProfile({ name: typed }));
    if (underWay.current === typed) underWay.current = undefined;
    // What is saved is the profile's to show: another device may change it while the page is open.
    if (outcome === 'saved') setTyped((now) => (now === typed ? null : now));
    if (outcome === 'failed') await dispatch(readProfile());
  });
  // The phone's back button takes the page away without taking the focus from the field first.
  useEffect(() => () => void save(), [save]);

  return { value: typed ?? profile?.name ?? '', onChangeText: setTyped, onBlur: () => void save() };
}
