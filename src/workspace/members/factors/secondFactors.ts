/*
 * Turns second factor data and refusals into the texts that the user sees. The functions are pure:
 * the card uses them to describe factors, the deletion hook to phrase its question, and
 * deleteSecondFactor to judge a failed request. They share one table of texts, which also serves
 * as the wording for the alert, the password sheet and the toasts.
 */
import { formatWorkspaceDate } from '../../organization/dates';
import {
  getEnterpriseErrorCode,
  getEnterpriseErrorStatus,
  getEnterpriseRawErrorMessage,
} from '../../organization/serviceRefusals';
import type { WorkspaceMemberRecord, WorkspaceSecurityKey } from '../../types';

/**
 * Most entries are complete texts, but whetherDeleted is a lower-case fragment that the deletion
 * hook hands to say, which builds the toast around it.
 */
export const MEMBER_SECOND_FACTOR_COPY = {
  title: 'Two-factor authentication',
  disabled: 'Disabled',
  authenticator: 'Authenticator app',
  added: 'Added',
  lastUsed: 'Last used',
  notUsed: 'Not used yet',
  delete: 'Delete',
  cancel: 'Cancel',
  deleteKeyTitle: 'Delete this security key?',
  deleteKeyDescription:
    'This removes this security key and trusted devices that signed in with it. Current sessions stay signed in.',
  deleteLastKeyDescription:
    'This is the last security key. Backup codes will be deleted. Two-factor authentication stays on because an authenticator app is still set up. Current sessions stay signed in.',
  deleteLastFactorKeyDescription:
    'This is the last security key. Backup codes will be deleted, and the member will sign in with a password only. Current sessions stay signed in.',
  deleteTotpTitle: 'Delete the authenticator app?',
  deleteTotpDescription:
    'This removes the authenticator app. Security keys and backup codes stay. Current sessions stay signed in.',
  deleteLastTotpDescription:
    'This is the last second factor. The member will sign in with a password only. Current sessions stay signed in.',
  keyDeleted: 'Security key was deleted',
  totpDeleted: 'Authenticator app was deleted',
  alreadyRemoved: 'This factor was already removed',
  whetherDeleted: 'it was deleted',
  retryLater: 'Something is changing this right now. Try again in a moment.',
  failed: 'Could not delete. Try again.',
  missingSeed: 'Unlock your seed phrase and try again.',
  verifyTitle: 'Verify your identity',
  verifyKey: 'Confirm your password to delete this security key.',
  verifyTotp: 'Confirm your password to delete the authenticator app.',
} as const;

/**
 * Only a key carries an id. For the authenticator app the member's id is enough to name what is
 * deleted.
 */
export type SecondFactorTarget = { kind: 'totp' } | { kind: 'key'; keyId: string };

/**
 * The value 'both' counts as well, and a record without a type gives false.
 */
export const hasMemberTotp = (type: WorkspaceMemberRecord['configuredSecondFactorType']): boolean =>
  type === 'totp' || type === 'both';

/**
 * Transports that are not listed here are shown under their raw name.
 */
const TRANSPORT_LABELS = new Map([
  ['usb', 'USB'],
  ['nfc', 'NFC'],
  ['ble', 'Bluetooth'],
  ['internal', 'This device'],
  ['hybrid', 'Hybrid'],
]);

/**
 * Accepts a partial key, since each part can be absent. Transports usb and nfc, a creation date
 * and no use give "USB · NFC · Added March 3, 2025 · Not used yet".
 */
export function describeSecurityKey({
  transports,
  createdAt,
  lastUsedAt,
}: Partial<WorkspaceSecurityKey>): string {
  const { added, lastUsed, notUsed } = MEMBER_SECOND_FACTOR_COPY;
  const addedOn = formatWorkspaceDate(createdAt);
  const usedOn = formatWorkspaceDate(lastUsedAt);
  // The last element is added in either case, so the text is never empty.
  return [
    ...(transports ?? []).map((transport) => TRANSPORT_LABELS.get(transport) ?? transport),
    ...(addedOn ? [`${added} ${addedOn}`] : []),
    usedOn ? `${lastUsed} ${usedOn}` : notUsed,
  ].join(' · ');
}

/** The question before deleting a factor: it says how the member can sign in afterwards. */
export function describeSecondFactorDeletion({
  target,
  keyCount,
  hasTotp,
}: {
  target: SecondFactorTarget;
  /**
   * Counted before the deletion, so a key that is about to be deleted is included.
   */
  keyCount: number;
  hasTotp: boolean;
}): string {
  const copy = MEMBER_SECOND_FACTOR_COPY;
  // For the authenticator app, one remaining key is enough to keep a second factor; with 0 keys
  // the member is left with the password only.
  if (target.kind === 'totp')
    return keyCount > 0 ? copy.deleteTotpDescription : copy.deleteLastTotpDescription;
  if (keyCount > 1) return copy.deleteKeyDescription;
  // Reached with the last key, where it matters whether the authenticator app remains: with it
  // two-factor authentication stays on, without it the password alone is left.
  return hasTotp ? copy.deleteLastKeyDescription : copy.deleteLastFactorKeyDescription;
}

/**
 * Compared with the service's message as a whole, including case. If its wording changes, the
 * refusal turns into an ordinary error.
 */
const ALREADY_GONE = ['Security key not found', 'TOTP is not set up'];

/**
 * A factor that is already gone is what the user wanted, so that refusal gets the tone 'success',
 * which deleteSecondFactor turns into the end 'done'. The status alone doesn't suffice: a 404 with
 * "Member not found" remains an error.
 */
export function getSecondFactorDeleteError(failure: unknown): { tone: 'success' | 'error'; message: string } {
  const message = getEnterpriseRawErrorMessage(failure);
  if (getEnterpriseErrorStatus(failure) === 404 && message && ALREADY_GONE.includes(message)) {
    return { tone: 'success', message: MEMBER_SECOND_FACTOR_COPY.alreadyRemoved };
  }
  const isChanging =
    getEnterpriseErrorCode(failure) === 'RetryLater' || message === 'TOTP was changed meanwhile, retry';
  if (isChanging) return { tone: 'error', message: MEMBER_SECOND_FACTOR_COPY.retryLater };
  // The service's own message comes first; the general text is used only if there is none.
  return { tone: 'error', message: message ?? MEMBER_SECOND_FACTOR_COPY.failed };
}
