import { MIN_EXPIRY_MS } from '@/mail/outbox/sending/sendForm';
import type { EncryptionState, PasswordEncryptionSettings } from '@/mail/outbox/types';

export const STANDARD_ENCRYPTION: EncryptionState = {
  encryptionType: 'Standard encryption',
  v2vPassword: null,
  isSecureModeEnabled: false,
  passwordSettings: null,
  isLocked: false,
};

/** Removes the account password and the settings of password mail from the letter. */
export const chooseStandard = ({ isLocked }: EncryptionState): EncryptionState => ({
  ...STANDARD_ENCRYPTION,
  isLocked,
});

/** Makes the letter user-to-user mail, after the account password was found correct. */
export const enableSecureMode = (state: EncryptionState, v2vPassword: string): EncryptionState => ({
  ...chooseStandard(state),
  encryptionType: 'Vorlix encryption',
  v2vPassword,
  isSecureModeEnabled: true,
});

/** Encrypts the letter by a password. White space around the password is taken for a typing mistake and removed. */
export const applyPasswordSettings = (
  state: EncryptionState,
  passwordSettings: PasswordEncryptionSettings,
): EncryptionState => ({
  ...chooseStandard(state),
  encryptionType: 'Encrypt by password',
  passwordSettings: { ...passwordSettings, password: passwordSettings.password.trim() },
});

/** Moves the date later if it would leave the recipient too little time to open the letter. */
export function raiseExpiration(iso: string, now: number): string {
  const earliest = now + MIN_EXPIRY_MS;
  return Date.parse(iso) >= earliest ? iso : new Date(earliest).toISOString();
}
