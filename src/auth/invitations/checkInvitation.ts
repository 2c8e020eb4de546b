import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import type { InvitationLink } from '../types';
import { ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE, isEscrowConflict } from './escrow';

/** A member's account that has no keys yet. */
export interface ActivationContext {
  /** The member's address in the organisation. */
  email: string;
  /** The token of a sign-in with a one-time password or a phrase. */
  accessToken?: string;
  inviteToken?: string;
  /** The organisation's public key, which encrypts its copy of the phrase. It may not be known yet. */
  workspacePublicKey?: string;
  oneTimePasswordHash?: string;
}

type InvitationOutcome =
  { kind: 'valid'; context: ActivationContext } | { kind: 'expired' | 'key-missing' | 'given-up' };

/** Asks the service whether an invitation is valid. The caller has checked the date in its link. */
export const checkInvitation =
  ({ token, address }: InvitationLink, signal: AbortSignal): AppThunk<Promise<InvitationOutcome>> =>
  async (dispatch) => {
    const { data, error } = await dispatch(
      authApi.endpoints.checkInvite.initiate({ token }, { track: false }),
    );
    if (signal.aborted) return { kind: 'given-up' };
    const failure = error as Partial<ApiError> | undefined;
    if (failure?.status === 410 || failure?.status === 404) return { kind: 'expired' };
    if (isEscrowConflict(failure, ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE)) return { kind: 'key-missing' };
    // After any other failure the member can continue: the activation checks the invitation again.
    const context = {
      email: data?.domainEmail?.trim() || address,
      inviteToken: token,
      workspacePublicKey: data?.workspacePublicKey?.trim(),
    };
    return { kind: 'valid', context };
  };
