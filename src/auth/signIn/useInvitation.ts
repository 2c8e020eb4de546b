import type { Dispatch } from 'react';
import { useStore } from 'react-redux';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast } from '@/ui/toasts';
import { type ActivationContext, checkInvitation } from '../invitations/checkInvitation';
import { ESCROW_KEY_MISSING_MESSAGE } from '../invitations/escrow';
import { isInvitationExpired } from '../invitations/invitationLink';
import type { ActivationEnd } from '../invitations/MemberActivation';
import { useAccountsLimit } from '../newSession/useAccountsLimit';
import type { InvitationLink } from '../types';
import type { SignInAction, SignInPage } from './signInState';
import type { useAttempt } from './useAttempt';

interface InvitationOptions {
  page: SignInPage;
  send: Dispatch<SignInAction>;
  hasAccounts: boolean;
  attempt: ReturnType<typeof useAttempt>;
  /** Opens the invitation in a second sign-in screen above this one. */
  openAbove: (invitation: InvitationLink) => void;
}

/** Opens invitations, and chooses the wizard's next step after a member's activation. */
export function useInvitation({ page, send, hasAccounts, attempt, openAbove }: InvitationOptions) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const guardAccountsLimit = useAccountsLimit();
  const showEmailStep = (address: string) =>
    send({ type: 'reset', hasAccounts: false, username: normalizeLoginInput(address) });
  const showInviteExpired = (address: string) => {
    const login = normalizeLoginInput(address);
    const isOnDevice = getState().user.accounts.some(
      ({ mainAddress }) => login !== '' && normalizeLoginInput(mainAddress) === login,
    );
    // A member who taps the link again after the activation needs no new invitation.
    if (isOnDevice) {
      showInfoToast('This account is already activated.');
      send({ type: 'reset', hasAccounts: true });
    } else send({ type: 'invitationExpired', address });
  };

  const openInvitation = async (invitation: InvitationLink) => {
    const { token, address, expiredAt } = invitation;
    if (page.step === 'activation') {
      // An activation is under way and keeps its password and phrase. Another invitation opens above it.
      if (page.context.inviteToken !== token) openAbove(invitation);
      return;
    }
    if (token === '' || isInvitationExpired(expiredAt)) return showInviteExpired(address);
    if (!guardAccountsLimit()) return;
    send({ type: 'invited' });
    const outcome = await dispatch(checkInvitation(invitation, attempt.begin()));
    if (outcome.kind === 'valid') send({ type: 'activationStarted', context: outcome.context });
    if (outcome.kind === 'expired') showInviteExpired(address);
    if (outcome.kind === 'key-missing') {
      showErrorToast(ESCROW_KEY_MISSING_MESSAGE);
      showEmailStep(address);
    }
  };

  const endActivation = useStableCallback((context: ActivationContext, end: ActivationEnd) => {
    // The wizard may show a newer invitation by now.
    if (page.step !== 'activation' || page.context !== context) return;
    if (end === 'expired') showInviteExpired(context.email);
    if (end === 'already-activated') {
      showErrorToast('This account is already activated. Sign in with your password.');
      showEmailStep(context.email);
    }
    if (end === 'cancelled' && context.inviteToken) showEmailStep(context.email);
    else if (end === 'cancelled' || end === 'session-expired') send({ type: 'wentBack', hasAccounts });
    if (end === 'session-expired') {
      const text = 'The session has expired. Sign in with your temporary password again.';
      send({ type: 'refused', field: 'password', text });
    }
  });

  return { openInvitation, endActivation, showEmailStep };
}
