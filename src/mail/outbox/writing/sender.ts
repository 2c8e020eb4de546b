import { findAccount } from '@/accounts/accountList';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import type { StoreState } from '@/store/state';

/** The main address: of the profile, or of the device's own list while that hasn't arrived. */
export function getDefaultSender({ user }: Pick<StoreState, 'user'>): FromOption {
  const { data } = user;
  if (data) return { id: data.id || data.address, name: data.name || data.address, address: data.address };
  const { userId = '', fullName, mainAddress = '' } = findAccount(user.accounts, user.activeUserId) ?? {};
  return { id: userId || mainAddress, name: fullName || mainAddress, address: mainAddress };
}

/** A letter that was begun before anything was known of its writer. */
export const withSender = (form: ComposerForm, state: Pick<StoreState, 'user'>): ComposerForm =>
  form.selectedFrom.address ? form : { ...form, selectedFrom: getDefaultSender(state) };

/** Who writes, for the events of the analytics service, which drops it again. */
export const getWriterId = ({ user }: Pick<StoreState, 'user'>): string =>
  user.data?.id || user.data?.address || 'anonymous';
