import { useEffect, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { tellEnd } from '@/api/changes';
import { changeProfile } from '@/auth/changeProfile';
import { readProfile } from '@/auth/readProfile';
import { settingsActions } from '@/auth/settingsSlice';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast } from '@/ui/toasts';

/**
 * The field for the account's name. Until the user types, it shows the profile's name, or one that couldn't be saved
 * when the page was last left.
 */
export function useVisibleName() {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const unsaved = useAppSelector(({ settings }) => settings.unsavedName);
  const [typed, setTyped] = useState<string | null>(null);
  const [owner] = useState(() => guardAccount());
  const underWay = useRef<string>(undefined);
  const wanted = typed ?? unsaved;

  const save = useStableCallback(async () => {
    if (!profile || !owner.isCurrent() || wanted === null) return;
    if (wanted === profile.name || wanted === underWay.current) return;
    underWay.current = wanted;
    const settle = (unsavedName: string | null) => {
      if (underWay.current === wanted) underWay.current = undefined;
      dispatch(settingsActions.setUnsavedName(unsavedName));
    };
    tellEnd(await dispatch(changeProfile({ name: wanted })), {
      done: () => {
        settle(null);
        // Show the profile's name again, which another device may change while the page is open.
        setTyped((now) => (now === wanted ? null : now));
      },
      failed: () => {
        settle(wanted);
        showErrorToast('Failed to update visible name. Please try again.');
        void dispatch(readProfile());
      },
      unknown: (say) => {
        dispatch(settingsActions.setUnsavedName(wanted));
        showInfoToast(say('your visible name was saved'));
      },
    });
  });
  // The phone's back button closes the page without a blur event: save here too.
  useEffect(() => () => void save(), [save]);

  const type = (name: string) => {
    setTyped(name);
    if (unsaved !== null) dispatch(settingsActions.setUnsavedName(null));
  };
  return { value: wanted ?? profile?.name ?? '', onChangeText: type, onBlur: () => void save() };
}
