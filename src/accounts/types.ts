import type { ProfileSwitch } from './profileSwitches';

/** One account that is signed in on the device. Password and token are kept in the secure store only. */
export interface DeviceAccount {
  /** '' for the session of an older version that has no id yet. */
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
  /** When the account was first added to this device, in milliseconds since the epoch. */
  addedAt: number;
  /** When the present session began. A logout that finishes late sees by it that the user has signed in again. */
  signedInAt?: number;
  /**
   * When the session began in which this window opened the account, if another window has signed in to it again since.
   * Never stored.
   */
  openedWith?: number;
}

export interface RegistrySnapshot {
  accounts: DeviceAccount[];
  activeUserId: string | null;
}

/** One session of this device, as the service lists it. */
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

/** One entry of the user's saved order of folders. */
export interface MailboxPosition {
  id: string;
  index: number;
}

export interface UserProfile extends Record<ProfileSwitch, boolean> {
  id: string;
  name: string;
  /** For a member of an organisation, the whole address. */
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
  escrowSeeds: { publicKey: string | null; status: 'current' | 'missing' } | null;
}

/** The state of the "auth" slice, which the store mounts as `user`. */
export interface AuthState {
  data: UserProfile | null;
  accounts: DeviceAccount[];
  activeUserId: string | null;
  token: string | null;
  phrases: string | null;
  xpub: string | null;
  /**
   * The password that the user last typed and the service accepted. It is kept only in memory and in the secure store.
   */
  password: string | null;
  isValidating: boolean;
  isLoading: boolean;
}
