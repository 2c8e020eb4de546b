import { userSelectors } from '@/accounts/userSelectors';
import type { StoreAccess } from '@/store/state';
import { remember } from './accountMemory';
import { getKnownSetting } from './known';

/** Keeps the settings that a letter asks for. */
export function rememberSettings({ getState }: Pick<StoreAccess, 'getState'>): void {
  const state = getState();
  remember(userSelectors.getMailOwnerId(state), {
    settings: {
      signaturesEnabled: getKnownSetting(state, 'signaturesEnabled') === true,
      securityHelperEnabled: getKnownSetting(state, 'securityHelperEnabled') === true,
    },
  });
}
