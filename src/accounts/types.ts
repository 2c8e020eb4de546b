/** One account signed in on the device. The password and the token live in the secure store only. */
export interface DeviceAccount {
  /** '' for an account of an older version that has not learned its id yet. */
  userId: string;
  fullName?: string;
  mainAddress?: string;
  isEnterpriseUser: boolean;
  subscription?: 'plus';
  unreadMessagesCount?: number;
  encryptedSeedPhrase?: string;
  xpub?: string;
  password?: string;
  accessToken?: string;
  /** When the account first entered this device, in milliseconds since the epoch. */
  addedAt: number;
  /** When its present session began: tells a late logout that the user has signed in anew meanwhile. */
  signedInAt?: number;
}

export interface RegistrySnapshot {
  accounts: DeviceAccount[];
  activeUserId: string | null;
}

/** One session of this device as the service lists it. */
export interface LocalSessionRecord {
  userId: string;
  fullName: string;
  mainAddress: string;
  isEnterprise: boolean;
  subscription?: 'plus';
  unreadMessagesCount: number;
}

export type RecoveryEmailStatus = 'not_set' | 'not_verified' | 'verified';

export type DomainRole = 'owner' | 'admin' | 'member';

/** One entry of the user's saved folder order. */
export interface MailboxPosition {
  id: string;
  index: number;
}

export interface UserProfile {
  id: string;
  name: string;
  /** Members of an organisation have their whole address here. */
  username: string;
  address: string;
  isEnterprise: boolean;
  domainId: string | null;
  domainRole: DomainRole | null;
  subscriptions: { plus: boolean; enterprise?: string };
  encryptedSeedPhrase: string;
  xpub: string;
  timezone: string;
  timezoneAuto: boolean;
  timeFormat: '12h' | '24h';
  mailboxPositions: MailboxPosition[];
  recoveryEmailStatus: RecoveryEmailStatus;
  required2fa: boolean;
  authenticatorApp: string;
  securityHelperEnabled: boolean;
  signaturesEnabled: boolean;
  escrowSeeds: { publicKey: string | null; status: 'current' | 'missing' } | null;
}

/** The "auth" slice, mounted in the store as `user`. */
export interface AuthState {
  data: UserProfile | null;
  accounts: DeviceAccount[];
  activeUserId: string | null;
  token: string | null;
  phrases: string | null;
  xpub: string | null;
  /** As last typed and proved; in memory and in the secure store, nowhere else. */
  password: string | null;
  isValidating: boolean;
  isLoading: boolean;
}
