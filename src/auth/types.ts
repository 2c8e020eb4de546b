import type { RecoveryEmailStatus } from '@/accounts/types';

export type BiometryType = 'FaceID' | 'TouchID' | 'Biometrics';

export type LockTime = 'never' | 'immediate' | '5min' | '15min' | '30min' | '1hour';

/** The device-wide app lock: one PIN for every account on the device. */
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

/** The part of the app lock that survives a restart, under "security_data". */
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

/** What a sign-in answers. Every field may be missing: it depends on the kind of account. */
export interface SignInResult {
  id?: string;
  user?: { id?: string; name?: string; address?: string };
  accessToken?: string;
  encryptedSeedPhrase?: string;
  xpub?: string;
  /** The account still has its one-time password. */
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

/** What the device stores with the service for an organisation that can open its members' seeds. */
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

/** A new password, proved with the account's seed. */
export type RecoveryRequest = {
  newPassword: string;
  encryptedSeedPhrase: string;
  signature: string;
} & ({ username: string } | { address: string });

/** New keys for an account, on the strength of a mailed code. */
export interface RecoveryEmailResetRequest {
  username: string;
  resetToken: string;
  newPassword: string;
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

/** An account that speaks for itself while another one may be active. */
export interface NewAccount {
  userId: string;
  accessToken?: string;
}

/** How far the account is with its recovery address. */
export interface RecoveryEmailRecord {
  status: RecoveryEmailStatus;
  /** The verified address, else the one that waits for its code. */
  email?: string;
}
