/*
 * Shows a password form and passes the password on only after it has opened an encrypted seed
 * phrase. For the account on screen it first tries `openOwnPhrase`, then the phrases in the store;
 * for another account it uses the phrase kept with that account. Errors thrown from `submit` carry
 * the text meant for the form.
 */
import { useStore } from 'react-redux';
import type { DeviceAccount } from '@/accounts/types';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { PasswordForm } from '@/ui/inputs';
import { openOwnPhrase } from '../../credentials/openOwnPhrase';
import { isAccountPassword } from './accountPassword';

interface VerifyPasswordBottomSheetProps {
  title: string;
  description: string;
  /** The account whose password is asked for. Absent: the account on screen. */
  account?: DeviceAccount;
  onSubmit: (password: string) => void | Promise<void>;
  onClose: () => void;
  onForgotPassword?: () => void;
}

/** The content of a sheet that asks for the account password and checks it on this device. */
export function VerifyPasswordBottomSheet({
  description,
  account,
  onSubmit,
  ...form
}: VerifyPasswordBottomSheetProps) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const ownAddress = useAppSelector(userSelectors.getMainAddress);
  const submit = async (typed: string) => {
    // Signing in trims the password too.
    const password = typed.trim();
    // Skipped when an account is given, since the own phrase says nothing about another account's
    // password.
    const opensOwn = !account && (await dispatch(openOwnPhrase(password))) !== null;
    // Read after the await, so the phrases are those in the store at that moment.
    const phrases = account ? (account.encryptedSeedPhrase ?? null) : getState().user.phrases;
    if (!opensOwn && !isAccountPassword(phrases, password)) {
      throw new Error('The password is incorrect. Please try again.');
    }
    try {
      // A password that passed the check can still be refused by the caller. The cause goes to the
      // console, and the form gets a short message instead.
      await onSubmit(password);
    } catch (failure) {
      console.warn('[Verification] The password was not taken:', failure);
      throw new Error('Invalid password');
    }
  };
  return (
    <PasswordForm
      {...form}
      text={description}
      username={(account ? account.mainAddress : ownAddress) ?? ''}
      label="Account password"
      placeholder="Type your password..."
      emptyMessage="The field can not be empty"
      submitTitle="Submit"
      onSubmit={submit}
    />
  );
}
