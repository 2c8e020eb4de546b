/*
 * Collects the profile switches as far as they are known and remembers them together for the
 * account.
 */
import { PROFILE_SWITCHES, type ProfileSwitch } from '@/accounts/profileSwitches';
import { userSelectors } from '@/accounts/userSelectors';
import type { StoreAccess } from '@/store/state';
import { remember } from './accountMemory';
import { getKnownSetting } from './known';

/** Keeps the settings that a letter asks for. */
export function rememberSettings({ getState }: Pick<StoreAccess, 'getState'>): void {
  const state = getState();
  // A copy, because the loop would otherwise change the shared constant.
  const settings = { ...PROFILE_SWITCHES };
  for (const name of Object.keys(settings) as ProfileSwitch[]) {
    // A setting that isn't known (null) is kept as false.
    settings[name] = getKnownSetting(state, name) === true;
  }
  remember(userSelectors.getMailOwnerId(state), { settings });
}
