import { useRef, useState } from 'react';
import { PROFILE_SWITCHES, type ProfileSwitch } from '@/accounts/profileSwitches';
import { userSelectors } from '@/accounts/userSelectors';
import { type EndTellers, tellEnd } from '@/api/changes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { changeProfile } from './changeProfile';

/**
 * A switch stored in the profile. It shows the user's last choice until the service has answered. Until the profile has
 * loaded, it is undefined.
 */
export function useProfileSwitch(
  name: ProfileSwitch,
  tell: EndTellers = {},
): [isOn: boolean | undefined, flip: (isOn: boolean) => Promise<void>] {
  const dispatch = useAppDispatch();
  const stored = useAppSelector((state) => {
    const profile = userSelectors.getUserData(state);
    return profile ? (profile[name] ?? PROFILE_SWITCHES[name]) : undefined;
  });
  const [wish, setWish] = useState<boolean>();
  const wishes = useRef(0);

  const flip = useStableCallback(async (isOn: boolean) => {
    wishes.current += 1;
    const number = wishes.current;
    setWish(isOn);
    await tellEnd(await dispatch(changeProfile({ [name]: isOn })), tell);
    if (number === wishes.current) setWish(undefined);
  });
  return [wish ?? stored, flip];
}
