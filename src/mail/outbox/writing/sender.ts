import { findAccount } from '@/accounts/accountList';
import type { StoreState } from '@/store/state';
import type { ComposerForm, FromOption } from '../types';

/**
 * The main address of the account, from its profile or, before that has loaded, from the device's list of accounts.
 */
export function getDefaultSender({ user }: Pick<StoreState, 'user'>): FromOption {
  const { data } = user;
  if (data) return { id: data.id || data.address, name: data.name || data.address, address: data.address };
  const { userId = '', fullName, mainAddress = '' } = findAccount(user.accounts, user.activeUserId) ?? {};
  return { id: userId || mainAddress, name: fullName || mainAddress, address: mainAddress };
}

/** Adds the sender to a letter that was begun before the account's data had loaded. */
export const withSender = (form: ComposerForm, state: Pick<StoreState, 'user'>): ComposerForm =>
  form.selectedFrom.address ? form : { ...form, selectedFrom: getDefaultSender(state) };
