import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { VorlixAlert } from '@/ui/alerts';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showSuccessToast } from '@/ui/toasts';
import type { WorkspaceMemberRecord } from '../../types';
import { type MemberFlowResult, resetMemberPassword, unlockMemberSignIn } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { waitForFlow } from '../flows/waitForFlow';
import { MEMBER_CARD_COPY, RESET_PASSWORD_CONFIRM } from '../form/formTexts';

/** Complete "We can't tell yet whether …". */
const ACTIONS = {
  save: 'the changes were saved',
  unlock: 'sign-in was unlocked',
  reset: 'the password was reset',
};

export type MemberAction = keyof typeof ACTIONS;

interface ResetPassword {
  password: string;
  /** False once another account is active. */
  isAccountCurrent: () => boolean;
}

type Flow = (isCurrent: () => boolean) => Promise<MemberFlowResult>;

/**
 * Saves, resets and unlocks from the member's page, one action at a time. `canAct` is checked when an action begins.
 */
export function useMemberActions(member: WorkspaceMemberRecord, canAct: () => boolean) {
  const { triggerError, triggerSuccess } = useHaptics();
  const { updateMember } = useMemberRequests();
  const [running, setRunning] = useState<MemberAction>();
  const [resetResult, setResetResult] = useState<ResetPassword>();
  /** A ref, since a second tap may come before the next render. */
  const claim = useRef<MemberAction>(undefined);

  /** Undefined if the action may not begin. */
  const run = useStableCallback(async (action: MemberAction, flow: Flow) => {
    if (claim.current || !canAct()) return undefined;
    const { isCurrent } = guardAccount();
    claim.current = action;
    setRunning(action);
    const result = await waitForFlow(flow(isCurrent), ACTIONS[action]);
    claim.current = undefined;
    setRunning(undefined);
    return { ...result, isCurrent };
  });

  const unlock = async () => {
    const result = await run('unlock', (isCurrent) =>
      unlockMemberSignIn({ member, isCurrent, updateMember }),
    );
    if (result?.kind === 'unlocked') showSuccessToast(MEMBER_CARD_COPY.signInUnlocked);
    if (result?.kind === 'error') showMemberFlowError(result.error);
  };

  const reset = async () => {
    const result = await run('reset', (isCurrent) =>
      resetMemberPassword({ member, isCurrent, updateMember }),
    );
    if (result?.kind === 'reset') {
      triggerSuccess();
      setResetResult({ password: result.password, isAccountCurrent: result.isCurrent });
    }
    if (result?.kind === 'error') {
      triggerError();
      showMemberFlowError(result.error);
    }
  };

  const requestReset = () => {
    if (claim.current) return;
    const { title, message, cancel, confirm } = RESET_PASSWORD_CONFIRM;
    VorlixAlert.alert(title, message, [
      { text: cancel, style: 'cancel' },
      { text: confirm, style: 'destructive', onPress: () => void reset() },
    ]);
  };

  return {
    running,
    run,
    unlock: () => void unlock(),
    requestReset,
    resetResult,
    closeResetResult: () => setResetResult(undefined),
  };
}

export type MemberActions = ReturnType<typeof useMemberActions>;
