import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { VorlixAlert } from '@/ui/alerts';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showSuccessToast } from '@/ui/toasts';
import type { WorkspaceMemberRecord } from '../../types';
import { type MemberFlowResult, resetMemberPassword, unlockMemberSignIn } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { waitForEnd } from '../flows/waitForEnd';
import { MEMBER_CARD_COPY, RESET_PASSWORD_CONFIRM } from '../form/formTexts';

/** Each as it is named while nobody knows whether it was done. */
const ACTIONS = {
  save: 'the changes were saved',
  unlock: 'sign-in was unlocked',
  reset: 'the password was reset',
};

export type MemberAction = keyof typeof ACTIONS;

export interface ResetPassword {
  password: string;
  /** Whether the session in which it was made is still the active one. */
  isAccountCurrent: () => boolean;
}

type Flow = (isCurrent: () => boolean) => Promise<MemberFlowResult>;

/** What the member's page itself does, one at a time. `canAct` is asked when an action begins. */
export function useMemberActions(member: WorkspaceMemberRecord, canAct: () => boolean) {
  const { triggerError, triggerSuccess } = useHaptics();
  const { updateMember } = useMemberRequests();
  const [running, setRunning] = useState<MemberAction>();
  const [resetResult, setResetResult] = useState<ResetPassword>();
  /** Ahead of what is drawn: a second tap comes before that. */
  const claim = useRef<MemberAction>(undefined);

  /** Nothing when the action may not begin. */
  const run = useStableCallback(async (action: MemberAction, flow: Flow) => {
    if (claim.current || !canAct()) return undefined;
    const { isCurrent } = guardAccount();
    claim.current = action;
    setRunning(action);
    const result = await waitForEnd(flow(isCurrent), ACTIONS[action]);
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
