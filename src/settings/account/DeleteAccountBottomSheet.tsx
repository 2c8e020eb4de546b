/*
 * Leads the user through deleting the account in two steps: a question, then an identity check.
 * The parent opens and closes both through one handle. Confirming only sets a flag and dismisses
 * the question; the check is presented from the question's dismissal handler, so the two sheets
 * follow one another. A passed check starts the deletion for the account guarded when the question
 * was opened, and cancelling the check leads back to the question.
 */
import { useNavigation } from '@react-navigation/native';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { tellEnd } from '@/api/changes';
import { SecurePasswordVerification, type SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Button } from '@/ui/controls';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showInfoToast } from '@/ui/toasts';
import { deleteAccount } from './deleteAccount';

const CHECK_TITLE = 'Verify your identity';
const CHECK_TEXT = 'To complete deleting, you need to verify your access to the account.';

export interface DeleteAccountBottomSheetHandle {
  open: () => void;
  close: () => void;
}

interface DeleteAccountBottomSheetProps {
  ref: Ref<DeleteAccountBottomSheetHandle>;
  /** Called as the deletion begins and ends; no sheet is open meanwhile. */
  onDeletingChange: (isDeleting: boolean) => void;
}

/** Asks whether to delete the active account for good, then for its password. */
export function DeleteAccountBottomSheet({ ref, onDeletingChange }: DeleteAccountBottomSheetProps) {
  const dispatch = useAppDispatch();
  const navigation = useNavigation();
  const confirmation = useRef<BottomSheetHandle>(null);
  const check = useRef<SecurePasswordVerificationHandle>(null);
  // A ref rather than state, because the dismissal handler must read the value at once, without
  // waiting for a render.
  const isConfirmed = useRef(false);
  /** The account that was active when the user asked to delete it. */
  const account = useRef<AccountGuard>(undefined);

  const open = () => {
    // Taken anew at each opening, including the return from a cancelled check, so the guard
    // belongs to the account active when the question is shown.
    account.current = guardAccount();
    void confirmation.current?.present();
  };
  useImperativeHandle(ref, () => ({
    open,
    close: () => {
      void confirmation.current?.dismiss();
      void check.current?.dismiss();
    },
  }));

  const confirm = () => {
    // Must be set before the dismissal, since goOn reads it to tell "Delete" from every other way
    // of closing the question.
    isConfirmed.current = true;
    void confirmation.current?.dismiss();
  };
  const goOn = () => {
    if (isConfirmed.current) check.current?.present();
    else void check.current?.dismiss();
    // Reset after each dismissal. Otherwise, keeping the account the next time would still bring
    // up the identity check.
    isConfirmed.current = false;
  };
  const goBack = () => {
    void check.current?.dismiss();
    // If another screen has opened, don't return to the question.
    requestAnimationFrame(() => navigation.isFocused() && open());
  };
  const remove = async () => {
    void check.current?.dismiss();
    if (!account.current) return;
    onDeletingChange(true);
    // Success has no message of its own here. The end "left", which deleteAccount returns when
    // another account has become active, shows none from here either.
    await tellEnd(await dispatch(deleteAccount(account.current)), {
      failed: () => VorlixAlert.alert('Error', 'Failed to delete account. Please try again.'),
      unknown: (say) => showInfoToast(say('your account was deleted')),
    });
    onDeletingChange(false);
  };

  return (
    <>
      <MessageSheet
        ref={confirmation}
        title="Account deleting"
        texts={[
          'Are you sure you want to delete your account with all the messages forever? You will not be able to recover it.',
        ]}
        onDismiss={goOn}
      >
        <Button
          title="Let’s keep my account"
          fullWidth
          onPress={() => void confirmation.current?.dismiss()}
        />
        <Button title="Delete" variant="text" fullWidth onPress={confirm} />
      </MessageSheet>
      <SecurePasswordVerification
        ref={check}
        title={CHECK_TITLE}
        description={CHECK_TEXT}
        securityTitle={CHECK_TITLE}
        securityMessage={CHECK_TEXT}
        requirePassword={false}
        onPasswordVerified={remove}
        onCancel={goBack}
      />
    </>
  );
}
