import { userSelectors } from '@/accounts/userSelectors';
import type { StoreState } from '@/store/state';
import type { ComposerForm, FromOption } from '../types';

/** The account's main address. */
export function getDefaultSender(state: Pick<StoreState, 'user'>): FromOption {
  const address = userSelectors.getMainAddress(state) ?? '';
  return {
    id: userSelectors.getMailOwnerId(state) || address,
    name: userSelectors.getVisibleName(state) || address,
    address,
  };
}

/** Adds the sender to a letter that was begun before the account's data had loaded. */
export const withSender = (form: ComposerForm, state: Pick<StoreState, 'user'>): ComposerForm =>
  form.selectedFrom.address ? form : { ...form, selectedFrom: getDefaultSender(state) };

/** Whether it isn't decided yet which address the letter leaves from. */
export const isSenderOpen = ({ undecided }: Pick<ComposerForm, 'undecided'>): boolean =>
  !!undecided?.from || !!undecided?.answered;
