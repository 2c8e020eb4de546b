import type { Folder, Message } from '../mail/types';

export type AddressType = 'regular-alias' | 'short-alias' | 'hidden-alias';

export interface Address {
  id: string;
  address: string;
  name: string;
  note: string | null;
  main: boolean;
  active: boolean;
  addressType: AddressType;
  derivePath: number;
  publicKey: string;
}

export interface Signature {
  id: string;
  name: string;
  content: string;
  aliases: string[];
  isDefault: boolean;
  appendVorlixSignature: boolean;
  created: string;
  updated: string;
}

export interface AutoReply {
  enabled: boolean;
  subject: string;
  text: string;
  html: string;
  start: string | null;
  end: string | null;
  addresses: string[];
}

export interface BlockedSender {
  id: string;
  address: string;
  name: string | null;
  created: string;
}

export interface Device {
  deviceId: string;
  token: string;
  platform: string;
  enabled: boolean;
}

export interface SecurityKey {
  id: string;
  name: string;
  transports: string[];
  createdAt: string;
  lastUsedAt?: string;
}

export interface SecondFactor {
  required: boolean;
  /** Confirmed authenticator secret. */
  totp: string | null;
  /** Shown to the user, not yet confirmed by a code. */
  unconfirmedTotp: string | null;
  backupCodes: string[];
  securityKeys: SecurityKey[];
}

export type Role = 'owner' | 'admin' | 'member';

export interface Membership {
  workspaceId: string;
  domainId: string;
  role: Role;
  contactAddress: string | null;
  needChangePassword: boolean;
  signInLocked: boolean;
  deleted: boolean;
  /** On the service's clock. */
  purgeAt: number | null;
  forwardToAddressId: string | null;
  /** The seed phrase sealed to the workspace's escrow key. */
  escrowCopy: { publicKey: string; sealed: string } | null;
}

export interface Preferences {
  timezone: string;
  timezoneAuto: boolean;
  timeFormat: '12h' | '24h';
  mailboxPositions: { id: string; index: number }[];
  authenticatorApp: string;
  securityHelperEnabled: boolean;
  signaturesEnabled: boolean;
}

export interface User {
  id: string;
  name: string;
  /** What the user signs in with: the local part, for members the whole address. */
  username: string;
  passwordHash: string;
  /** Empty until a member is activated. */
  encryptedSeedPhrase: string;
  xpub: string;
  plus: boolean;
  preferences: Preferences;
  membership: Membership | null;
  folders: Folder[];
  /** By folder and id, see `messageKey`. */
  messages: Map<string, Message>;
  nextMessageId: number;
  addresses: Address[];
  /** Deleted aliases keep the slot that they took. */
  lostAliasSlots: number;
  signatures: Signature[];
  autoReply: AutoReply | null;
  /** Sender and day of each automatic answer. */
  autoReplied: Set<string>;
  blockedSenders: BlockedSender[];
  secondFactor: SecondFactor;
  recoveryEmail: { address: string | null; pending: string | null };
  devices: Map<string, Device>;
  signInTrouble: { wrongPasswords: number; wrongFactors: number; blockedUntil: number };
  /** Null where the plan decides. */
  hiddenAddressLimit: number | null;
  /** Storage that the seed says is used beside the messages themselves. */
  otherStorage: number;
}

export interface Session {
  id: string;
  userId: string;
  deviceId: string;
  cookie: string;
  /** Still good after a renewal: requests that were under way carry it. */
  formerCookie?: string;
  state: 'valid' | 'expired' | 'ended';
  /** The order in which cookies were set; without a header the latest speaks. */
  cookieOrder: number;
  lastActivity: string;
  location: { city: string; capital: string; country: string };
  userAgent: string;
  parsedDevice: string;
  mobileInfo: {
    app: string;
    appVersion: string;
    device: string;
    platform: string;
    osVersion: string;
  } | null;
}

export interface Workspace {
  id: string;
  ownerId: string;
  /** On the service's clock. */
  deletionScheduledAt: number | null;
  destroyingAt: number | null;
  escrow: { publicKey: string; derivePath: number } | null;
  domains: Domain[];
  plan: Plan;
}

export interface Domain {
  id: string;
  title: string;
  status: 'pending' | 'ownership_verified' | 'active' | 'suspended' | 'expired';
  validUntil?: string;
  acquisitionType: 'purchased' | 'connected';
}

export interface Plan {
  title: string;
  status: 'paid' | 'no_payment_required' | 'unpaid' | 'canceled' | 'refunded';
  message?: 'payment_declined' | 'card_expired' | 'card_expires_soon';
  nextPaymentAt: string;
  scheduledDowngrade?: { tariffTitle: string; exceededLimits: string[] };
  storagePerUser: number;
  seatsPaid: number;
  seatsLimit: number;
}
