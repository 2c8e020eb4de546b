/*
 * Turns the state of the recovery address into the short value and the caption of its settings
 * row; a status other than the two named ones reads as "Off".
 */
import type { RecoveryEmailStatus } from '@/accounts/types';

/** The texts of the row for the recovery address. */
export function describeRecoveryEmail(status: RecoveryEmailStatus): { value: string; caption: string } {
  switch (status) {
    case 'verified':
      return { value: 'On', caption: 'You can use it to reset your password without a seed phrase' };
    case 'not_verified':
      return { value: 'Pending', caption: 'Enter the code we sent to finish adding your recovery email' };
    default:
      return { value: 'Off', caption: 'Add it to reset your password without a seed phrase' };
  }
}
