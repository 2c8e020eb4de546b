import { MIN_EXPIRY_MS } from '@/mail/outbox/sending/sendForm';
import type { EncryptionState, PasswordEncryptionSettings } from '@/mail/outbox/types';

export const STANDARD_ENCRYPTION: EncryptionState = {
  encryptionType: 'Standard encryption',
  v2vPassword: null,
  isSecureModeEnabled: false,
  passwordSettings: null,
  isLocked: false,
};

/** Takes the account password and whatever was set for password mail out of the letter. */
export const chooseStandard = ({ isLocked }: EncryptionState): EncryptionState => ({
  ...STANDARD_ENCRYPTION,
  isLocked,
});

/** The account password was proven: the letter becomes user-to-user mail. */
export const enableSecureMode = (state: EncryptionState, v2vPassword: string): EncryptionState => ({
  ...chooseStandard(state),
  encryptionType: 'Vorlix encryption',
  v2vPassword,
  isSecureModeEnabled: true,
});

/** For a letter that its recipient opens with a password. Blanks around it were typed by accident, here and there. */
export const applyPasswordSettings = (
  state: EncryptionState,
  passwordSettings: PasswordEncryptionSettings,
): EncryptionState => ({
  ...chooseStandard(state),
  encryptionType: 'Encrypt by password',
  passwordSettings: { ...passwordSettings, password: passwordSettings.password.trim() },
});

/** Never earlier than the recipient needs to open the letter. */
export function raiseExpiration(iso: string, now: number): string {
  const earliest = now + MIN_EXPIRY_MS;
  return Date.parse(iso) >= earliest ? iso : new Date(earliest).toISOString();
}
