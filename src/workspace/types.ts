import type { SeedSignedBody } from '@/accounts/keys';
import type { DomainRole } from '@/accounts/types';
import type {
  ENTERPRISE_DOMAIN_ACQUISITION_TYPE,
  ENTERPRISE_DOMAIN_STATUS,
  MEMBER_ACTIVITY_STATUS_FILTER,
  WORKSPACE_NOTIFICATION_LEVEL,
  WORKSPACE_SCHEDULED_DOWNGRADE_EXCEEDED_LIMIT,
} from './organization/serviceValues';

type ValueOf<Table> = Table[keyof Table];

/** One organisation; the first of the list is the one that the application manages. */
export interface WorkspaceRecord {
  id: string;
  deletionScheduledAt?: string | null;
  /** Set once its data is being removed: it can't be restored any more. */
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
  /** The plan's limit. */
  limit?: number;
}

export type ExceededPlanLimit = ValueOf<typeof WORKSPACE_SCHEDULED_DOWNGRADE_EXCEEDED_LIMIT>;

/** The dashboard's summary; anything may be missing. */
export interface WorkspaceOverview {
  /** Sent without ids. */
  domains?: Omit<WorkspaceDomainRecord, 'id'>[];
  users?: {
    active?: number;
    closeToStorageLimit?: number;
    outOfStorageLimit?: number;
    /** Members who haven't signed in for a long time. */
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

/** A member of the organisation. Lists carry the fields up to `deleted`, a single record has all. */
export interface WorkspaceMemberRecord {
  /** Also the id of the member's account. */
  id: string;
  fullName: string | null;
  domainAddress: string;
  domainRole: DomainRole;
  /** Bytes. */
  usedStorage?: number;
  /** Deleted, but can still be restored. */
  deleted?: boolean;
  purgeAt?: string | null;
  contactAddress?: string | null;
  aliases?: { id: string; name?: string; address: string; active: boolean }[];
  signInLocked?: boolean;
  /** The member hasn't replaced the one-time password yet. */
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

/** One of three: changed fields, a new one-time password, or an unlocked sign-in. */
export type MemberUpdateBody =
  | { fullName?: string; username?: string; contactEmail?: string; role?: Exclude<DomainRole, 'owner'> }
  | { password: string }
  | { unlockSignIn: true };

export interface MemberDeleteBody {
  forwardToAddressId?: string;
  /** False: the member can be restored later. */
  immediate: boolean;
}

/** The organisation's escrow key, and the owner's seed phrase encrypted to it. */
export interface WorkspaceEscrowUpload extends SeedSignedBody {
  workspacePublicKey: string;
  workspaceDerivePath: number;
  encryptedByWorkspaceKeySeedPhrase: string;
}
