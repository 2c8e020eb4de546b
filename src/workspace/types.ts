import type { SeedSignedBody } from '@/accounts/keys';
import type { DomainRole } from '@/accounts/types';
import type {
  ENTERPRISE_DOMAIN_ACQUISITION_TYPE,
  ENTERPRISE_DOMAIN_STATUS,
  MEMBER_ACTIVITY_STATUS_FILTER,
  WORKSPACE_NOTIFICATION_LEVEL,
  WORKSPACE_SCHEDULED_DOWNGRADE_EXCEEDED_LIMIT,
} from './organization/values';

type ValueOf<Table> = Table[keyof Table];

/** One organisation; the first of the list is the one that the application manages. */
export interface WorkspaceRecord {
  id: string;
  deletionScheduledAt?: string | null;
  /** Set once the removal of its data has begun: from then on nothing brings it back. */
  destroyingAt?: string | null;
}

export interface WorkspaceDomainRecord {
  id: string;
  title: string;
  status: ValueOf<typeof ENTERPRISE_DOMAIN_STATUS>;
  validUntil?: string | null;
  acquisitionType?: ValueOf<typeof ENTERPRISE_DOMAIN_ACQUISITION_TYPE>;
  /** In the overview only. */
  addressCount?: number;
}

export interface WorkspaceSeats {
  used: number;
  paid?: number;
  /** Of the plan. */
  limit?: number;
}

export type ExceededPlanLimit = ValueOf<typeof WORKSPACE_SCHEDULED_DOWNGRADE_EXCEEDED_LIMIT>;

/** The dashboard's summary; anything may be missing. */
export interface WorkspaceOverview {
  /** Without their ids. */
  domains?: Omit<WorkspaceDomainRecord, 'id'>[];
  users?: {
    active?: number;
    closeToStorageLimit?: number;
    outOfStorageLimit?: number;
    /** People who have not been seen for a long time. */
    ghostSeats?: number;
  };
  seats?: WorkspaceSeats;
  subscription?: {
    status?: string;
    message?: string;
    tariffTitle?: string;
    nextPaymentDate?: string | null;
    scheduledDowngrade?: { tariffTitle: string; exceededLimits: ExceededPlanLimit[] } | null;
  };
  notifications?: { type: string; level?: ValueOf<typeof WORKSPACE_NOTIFICATION_LEVEL> }[];
}

export interface WorkspaceSubscriptionOverview {
  currentTariffTitle?: string;
  scheduledForNextPeriodTariffTitle?: string;
  finishedAt?: string | null;
  /** Storage in bytes. */
  tariffLimits?: { storagePerUser?: number };
}

export interface WorkspaceSecurityKey {
  id: string;
  name: string;
  transports: string[];
  createdAt: string;
  lastUsedAt?: string | null;
}

/** A user of the organisation. Lists carry the fields up to `deleted`, a single record carries all. */
export interface WorkspaceMemberRecord {
  /** Also the id of the member's account. */
  id: string;
  fullName: string | null;
  domainAddress: string;
  domainRole: DomainRole;
  /** Bytes. */
  usedStorage?: number;
  /** Deleted, but its data is still kept. */
  deleted?: boolean;
  purgeAt?: string | null;
  contactAddress?: string | null;
  aliases?: { id: string; name?: string; address: string; active: boolean }[];
  signInLocked?: boolean;
  /** The member still has the one-time password. */
  needChangePassword?: boolean;
  configuredSecondFactorType?: 'totp' | 'webauthn' | 'both' | null;
  webauthnKeys?: WorkspaceSecurityKey[];
}

export interface MemberForwardAddress {
  addressId: string;
  address: string;
  memberFullName: string;
}

export type MemberActivityFilter = ValueOf<typeof MEMBER_ACTIVITY_STATUS_FILTER>;

export interface MemberCreateBody {
  fullName: string;
  domainId: string;
  username: string;
  role: Exclude<DomainRole, 'owner'>;
  /** SHA-256 of the one-time password, in hex. */
  password: string;
}

/** One of three kinds, never mixed: an edit, a new one-time password, the end of a sign-in lock. */
export type MemberUpdateBody =
  | { fullName?: string; username?: string; contactEmail?: string; role?: Exclude<DomainRole, 'owner'> }
  | { password: string }
  | { unlockSignIn: true };

export interface MemberDeleteBody {
  forwardToAddressId?: string;
  /** False: the member can be restored for a while. */
  immediate: boolean;
}

/** The organisation's escrow key, with the owner's own phrase sealed to it. */
export interface WorkspaceEscrowUpload extends SeedSignedBody {
  workspacePublicKey: string;
  workspaceDerivePath: number;
  encryptedByWorkspaceKeySeedPhrase: string;
}
