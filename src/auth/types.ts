import type { RecoveryEmailStatus } from '@/accounts/types';

/** The texts of the profile that the user types. */
export type ProfileText = 'name' | 'authenticatorApp';

export type BiometryType = 'FaceID' | 'TouchID' | 'Biometrics';

export type LockTime = 'never' | 'immediate' | '5min' | '15min' | '30min' | '1hour';

/** The app lock, with one PIN for all accounts on the device. */
export interface SecurityState {
  /** A salted verifier, never the PIN. */
  pinCode: string | null;
  isPinChecked: boolean;
  isSecurityOptional: boolean;
  biometryEnabled: boolean;
  biometryType: BiometryType | null;
  biometryAvailable: boolean;
  lockTime: LockTime;
  failedAttempts: number;
  blockUntil?: number;
  isBlocked: boolean;
  isInSetupProcess: boolean;
  isSecuritySetupCompleted: boolean;
  verificationFailedAttempts: number;
}

/** The stored part of the app lock, under "security_data". */
export interface StoredSecurityData {
  pinCode: string | null;
  isSecurityOptional: boolean;
  biometryEnabled: boolean;
  biometryType: BiometryType | null;
  lockTime: LockTime;
  failedAttempts: number;
  blockUntil?: number;
  isSecuritySetupCompleted: boolean;
}

/** An organisation's invitation, read from a link. */
export interface InvitationLink {
  /** Each is empty where the link lacks it. */
  token: string;
  address: string;
  /** Seconds or milliseconds since the epoch, as the link has it. */
  expiredAt: string;
}

export interface SignInRouteParams {
  resetForm?: boolean;
  showUsernameError?: boolean;
  username?: string;
  invitation?: InvitationLink;
}

export interface RecoveryRouteParams {
  username?: string;
  method?: 'email';
  userId?: string;
}

interface DeviceFields {
  deviceId: string;
  platform: 'android';
}

/** The body of a sign-in. Passwords travel as their SHA-256 in lower-case hex. */
export type SignInRequest = DeviceFields & {
  password: string;
  token2fa?: string;
  factor2fa?: 'backup_code';
  backupCode?: string;
} & ({ isEnterprise: false; username: string } | { isEnterprise: true; email: string });

export interface SeedSignInRequest extends DeviceFields {
  mainPublicKey: string;
  signature: string;
}

/** The answer to a sign-in. Every field may be missing, depending on the kind of account. */
export interface SignInResult {
  id?: string;
  user?: { id?: string; name?: string; address?: string };
  accessToken?: string;
  encryptedSeedPhrase?: string;
  xpub?: string;
  /** The member signed in with a one-time password and has to choose a new one. */
  needChangePassword?: boolean;
  workspacePublicKey?: string;
  backupCodeUsed?: boolean;
  backupCodesLeft?: number;
}

export interface SignUpRequest extends DeviceFields {
  name: string;
  username: string;
  password: string;
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

export interface SignUpResult {
  accessToken?: string;
  id?: string;
  user?: { id?: string; address?: string };
  results?: { accessToken?: string; id?: string; address?: string };
}

/** The encrypted copy of a member's phrase that the organisation can open. */
export interface UserEscrowBody {
  workspacePublicKey: string;
  encryptedByWorkspaceKeySeedPhrase: string;
}

export interface MemberActivationRequest extends DeviceFields, UserEscrowBody {
  password: string;
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

export interface ActivationResult {
  userId: string;
  accessToken?: string;
  domainEmail: string;
}

export interface InviteCheckResult {
  domainEmail: string;
  workspacePublicKey: string;
}

/** A new password, signed with the account's phrase. */
export type RecoveryRequest = {
  newPassword: string;
  encryptedSeedPhrase: string;
  signature: string;
} & ({ username: string } | { address: string });

/** New keys for an account. The token was given for a mailed code. */
export interface RecoveryEmailResetRequest {
  username: string;
  resetToken: string;
  newPassword: string;
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

/** An account whose requests carry its own user id and token, because another one may be active. */
export interface NewAccount {
  userId: string;
  accessToken?: string;
}

/** The account's recovery address and its state. */
export interface RecoveryEmailRecord {
  status: RecoveryEmailStatus;
  /** The verified address, or the one that waits for its code. */
  email?: string;
}
