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
  token: string;
  address: string;
  /** Milliseconds since the epoch. */
  expiredAt: number | null;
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
