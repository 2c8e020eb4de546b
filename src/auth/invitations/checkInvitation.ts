import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import type { InvitationLink } from '../types';
import { ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE, isEscrowConflict } from './escrow';

/** A member's account that waits for its first keys. */
export interface ActivationContext {
  /** The member's address with the organisation. */
  email: string;
  /** Of a sign-in with a one-time password or with a phrase. */
  accessToken?: string;
  inviteToken?: string;
  /** The key that the organisation opens its members' phrases with; it may not be known yet. */
  workspacePublicKey?: string;
  oneTimePasswordHash?: string;
}

type InvitationOutcome =
  { kind: 'valid'; context: ActivationContext } | { kind: 'expired' | 'key-missing' | 'given-up' };

/** Asks the service about an invitation whose link has not expired. */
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
    // After any other failure the member may begin: the invitation is checked again at the end.
    const context = {
      email: data?.domainEmail?.trim() || address,
      inviteToken: token,
      workspacePublicKey: data?.workspacePublicKey?.trim(),
    };
    return { kind: 'valid', context };
  };
