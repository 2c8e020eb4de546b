/*
 * Leads the owner through deleting a factor: ask shows an alert, its confirmation opens the
 * password sheet, and the verified password starts the request in remove. Between confirmation and
 * password, the target and its account guard wait in the pending ref. Whoever consumes or cancels
 * the deletion empties that ref, so a password without a confirmed deletion does nothing. An
 * outdated password puts the deletion back and asks again.
 */
import { useRef, useState } from 'react';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { waitForEnd } from '@/api/changes';
import type { SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { WorkspaceMemberRecord } from '../../types';
import { deleteSecondFactor } from './deleteSecondFactor';
import {
  MEMBER_SECOND_FACTOR_COPY as COPY,
  describeSecondFactorDeletion,
  hasMemberTotp,
  type SecondFactorTarget,
} from './secondFactors';

/** Deletes a member's second factor: asks the owner, then for the password, then sends the request. */
export function useSecondFactorDeletion(member: WorkspaceMemberRecord) {
  const dispatch = useAppDispatch();
  const proof = useRef<SecurePasswordVerificationHandle>(null);
  /** The confirmed deletion and the account it belongs to, while the password is asked for. */
  const pending = useRef<{ target: SecondFactorTarget; guard: AccountGuard }>(undefined);
  const [askedKind, setAskedKind] = useState<SecondFactorTarget['kind']>('key');
  const [isDeleting, setDeleting] = useState(false);

  const ask = (target: SecondFactorTarget) => {
    // Sets the texts of the password sheet before it opens.
    setAskedKind(target.kind);
    const prove = () => {
      // The guard is made at the confirmation, so it covers the time spent in the password sheet.
      // If the account changes there, deleteSecondFactor ends with 'left'.
      pending.current = { target, guard: guardAccount() };
      proof.current?.present();
    };
    // The question counts the factors as the member record lists them now, including the one to be
    // deleted.
    VorlixAlert.alert(
      target.kind === 'key' ? COPY.deleteKeyTitle : COPY.deleteTotpTitle,
      describeSecondFactorDeletion({
        target,
        keyCount: member.webauthnKeys?.length ?? 0,
        hasTotp: hasMemberTotp(member.configuredSecondFactorType),
      }),
      [
        { text: COPY.cancel, style: 'cancel' },
        { text: COPY.delete, style: 'destructive', onPress: prove },
      ],
    );
  };

  const remove = async (password: string) => {
    const confirmed = pending.current;
    // Emptied before the first await, so that a second call with a password finds nothing and
    // can't send the deletion twice.
    pending.current = undefined;
    if (!confirmed) return;
    setDeleting(true);
    // The sheet is closed before the work starts, because decrypting and signing block the thread.
    await proof.current?.dismiss();
    const deletion = dispatch(deleteSecondFactor({ ...confirmed, memberId: member.id, password }));
    // If the outcome is unknown at first, this waits until it is known, and the buttons stay
    // blocked until then.
    const end = await waitForEnd(deletion, (say) => showInfoToast(say(COPY.whetherDeleted)));
    setDeleting(false);
    if (end.kind === 'done' && end.answer) showSuccessToast(end.answer);
    if (end.kind !== 'failed') return;
    showErrorToast(end.error.message);
    if (!end.error.isPasswordStale) return;
    // Restores the same target and guard, so the owner only has to enter the password again,
    // without a second question.
    pending.current = confirmed;
    proof.current?.requestPassword();
  };

  const text = askedKind === 'key' ? COPY.verifyKey : COPY.verifyTotp;
  return {
    isDeleting,
    ask,
    verification: {
      ref: proof,
      title: COPY.verifyTitle,
      description: text,
      securityTitle: COPY.verifyTitle,
      securityMessage: text,
      onPasswordVerified: remove,
      // Without this, a password verified later could start a deletion that was cancelled.
      onCancel: () => {
        pending.current = undefined;
      },
    },
  };
}
