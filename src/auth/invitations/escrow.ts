/*
 * Tells apart the service's refusals about an organisation's key, which share status 409, by their
 * exact text.
 */
import type { ApiError } from '@/api/types';

export const ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE = 'Incorrect workspace public key';
export const ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE = 'Workspace has no escrow key';
export const ESCROW_ACCOUNT_HAS_NO_KEY_MATERIAL_MESSAGE = 'Account has no key material yet';
/** Shown while the organisation has no key. */
export const ESCROW_KEY_MISSING_MESSAGE = 'Activation is impossible until the owner uploads the escrow key.';

export function isEscrowConflict(error: Partial<ApiError> | undefined, text: string): boolean {
  // message goes before error when both are set, and a missing error object gives false.
  return error?.status === 409 && (error.data?.message ?? error.data?.error) === text;
}
