import { useEffect, useRef, useState } from 'react';
import { beforeAccountChange } from '@/accounts/accountChange';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { tellEnd } from '@/api/changes';
import { changeProfile } from '@/auth/changeProfile';
import { readProfile } from '@/auth/readProfile';
import { settingsActions } from '@/auth/settingsSlice';
import type { ProfileText } from '@/auth/types';
import { onAppStateChange } from '@/platform/appState';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast } from '@/ui/toasts';

interface SavingReports {
  failure: string;
  /** Completes "We can't tell yet whether …". */
  whether: string;
}

/**
 * The field for a text of the profile, which can be edited once the profile has loaded. Until the user types, it shows
 * the profile's text, or one that couldn't be saved when the page was last left. The text is saved once the user leaves
 * the field, the page, the account or the application.
 */
export function useProfileText(what: ProfileText, { failure, whether }: SavingReports) {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const unsaved = useAppSelector(({ settings }) => settings.unsavedTexts[what]);
  const [typed, setTyped] = useState<string>();
  const [owner] = useState(() => guardAccount());
  const underWay = useRef<string>(undefined);
  const wanted = typed ?? unsaved;
  const storedName = useAppSelector(userSelectors.getVisibleName);
  const saved = (what === 'name' ? storedName : profile?.[what]) ?? '';
  const noteUnsaved = (text?: string) => void dispatch(settingsActions.setUnsavedText({ what, text }));

  /** Shows the profile's text again, which another device may change while the page is open. */
  const showProfile = () => {
    if (unsaved !== undefined) noteUnsaved();
    setTyped((now) => (now === wanted ? undefined : now));
  };

  const save = useStableCallback(async () => {
    if (!profile || !owner.isCurrent() || wanted === undefined) return;
    if (wanted === underWay.current) return;
    if (wanted === saved && underWay.current === undefined) return showProfile();
    underWay.current = wanted;
    const settle = (text?: string) => {
      if (underWay.current === wanted) underWay.current = undefined;
      noteUnsaved(text);
    };
    tellEnd(await dispatch(changeProfile({ [what]: wanted })), {
      done: () => {
        settle();
        showProfile();
      },
      failed: () => {
        settle(wanted);
        showErrorToast(failure);
        void dispatch(readProfile());
      },
      unknown: (say) => {
        noteUnsaved(wanted);
        showInfoToast(say(whether));
      },
    });
  });
  useEffect(() => {
    const endings = [
      beforeAccountChange(() => void save()),
      // The phone may end the application in the background without a word.
      onAppStateChange((state) => void (state !== 'active' && save())),
      // The phone's back button closes the page without a blur event.
      () => void save(),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [save]);

  const type = (text: string) => {
    setTyped(text);
    if (unsaved !== undefined) noteUnsaved();
  };
  return {
    value: wanted ?? saved,
    onChangeText: type,
    onBlur: () => void save(),
    editable: profile !== null,
  };
}
