/*
 * Runs the changes a member's page can make and tells the user how they ended. Saving, unlocking
 * and resetting go through `run`, which lets one begin, waits for its end and hands that end back
 * to the caller, who chooses the toast, alert or password display. The ref `claim` decides whether
 * an action may begin, while the state `running` lets the page show which one is under way.
 */
import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { waitForEnd } from '@/api/changes';
import { VorlixAlert } from '@/ui/alerts';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { WorkspaceMemberRecord } from '../../types';
import { type MemberFlowResult, resetMemberPassword, unlockMemberSignIn } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { MEMBER_CARD_COPY, RESET_PASSWORD_CONFIRM } from '../form/formTexts';
import { useShownPassword } from '../password/useShownPassword';

/** Complete "We can't tell yet whether …". */
const ACTIONS = {
  save: 'the changes were saved',
  unlock: 'sign-in was unlocked',
  reset: 'the password was reset',
};

type MemberAction = keyof typeof ACTIONS;

/**
 * A flow is given the account check made when its action began, so it can tell whether that
 * account is still the current one.
 */
type Flow<Answer> = (isCurrent: () => boolean) => Promise<MemberFlowResult<Answer>>;

/**
 * Saves, resets and unlocks from the member's page, one action at a time. `canAct` is checked when an action begins.
 */
export function useMemberActions(member: WorkspaceMemberRecord, canAct: () => boolean) {
  const { triggerError, triggerSuccess } = useHaptics();
  const { updateMember } = useMemberRequests();
  const [running, setRunning] = useState<MemberAction>();
  const newPassword = useShownPassword();
  /** A ref, since a second tap may come before the next render. */
  const claim = useRef<MemberAction>(undefined);

  /** Undefined if the action may not begin. */
  const run = useStableCallback(async <Answer>(action: MemberAction, flow: Flow<Answer>) => {
    // Both checks and the claim below happen before the first `await`. Two quick taps therefore
    // can't both pass: the second finds the claim already set and gets undefined.
    if (claim.current || !canAct()) return undefined;
    const { isCurrent } = guardAccount();
    claim.current = action;
    setRunning(action);
    const end = await waitForEnd(flow(isCurrent), (say) => showInfoToast(say(ACTIONS[action])));
    // The claim is given back before the caller handles the end, so a new action may begin while a
    // result is still being shown.
    claim.current = undefined;
    setRunning(undefined);
    return end;
  });

  const unlock = async () => {
    const end = await run('unlock', (isCurrent) => unlockMemberSignIn({ member, isCurrent, updateMember }));
    // An action that wasn't allowed to begin gives undefined, which matches neither branch, so the
    // user sees no message.
    if (end?.kind === 'done') showSuccessToast(MEMBER_CARD_COPY.signInUnlocked);
    if (end?.kind === 'failed') showMemberFlowError(end.error);
  };

  const reset = async () => {
    // A guard of its own, because the one inside `run` isn't handed out and the password is shown
    // after `run` has ended. It is taken before the request, so it stands for the account that
    // asked for the reset.
    const { isCurrent: isAccountCurrent } = guardAccount();
    const end = await run('reset', (isCurrent) => resetMemberPassword({ member, isCurrent, updateMember }));
    // The answer is the new password. Without one there is nothing to show, and the success haptic
    // is left out too.
    if (end?.kind === 'done' && end.answer) {
      triggerSuccess();
      newPassword.show({ memberId: member.id, password: end.answer, isAccountCurrent }, member.domainAddress);
    }
    if (end?.kind === 'failed') {
      triggerError();
      showMemberFlowError(end.error);
    }
  };

  const requestReset = () => {
    // Spares the user a question that couldn't be acted on. `run` checks again after the
    // confirmation, since another action may have begun while the alert was open.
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
    // Drops the promise, so that the function can serve directly as a press handler.
    unlock: () => void unlock(),
    requestReset,
    newPassword,
  };
}

export type MemberActions = ReturnType<typeof useMemberActions>;
