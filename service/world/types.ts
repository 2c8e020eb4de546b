import type { Folder, Message } from '../mail/types';
import type { Preferences } from './preferences';

type AddressType = 'regular-alias' | 'short-alias' | 'hidden-alias';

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

interface BlockedSender {
  id: string;
  address: string;
  name: string | null;
  created: string;
}

interface Device {
  deviceId: string;
  token: string;
  platform: string;
  enabled: boolean;
}

interface SecurityKey {
  id: string;
  name: string;
  transports: string[];
  createdAt: string;
  lastUsedAt?: string;
}

interface SecondFactor {
  required: boolean;
  /** The secret of the authenticator that the user has confirmed. */
  totp: string | null;
  /** A new secret that the user hasn't confirmed with a code yet. */
  unconfirmedTotp: string | null;
  backupCodes: string[];
  securityKeys: SecurityKey[];
}

type Role = 'owner' | 'admin' | 'member';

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
  /** The seed phrase, encrypted with the workspace's escrow key. */
  escrowCopy: { publicKey: string; sealed: string } | null;
}

export interface User {
  id: string;
  name: string;
  /** The name for signing in: the local part, for members the whole address. */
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
  /** The number of deleted aliases. They still count for the limit. */
  lostAliasSlots: number;
  signatures: Signature[];
  autoReply: AutoReply | null;
  /** Sender and day of each automatic answer sent. */
  autoReplied: Set<string>;
  blockedSenders: BlockedSender[];
  secondFactor: SecondFactor;
  recoveryEmail: { address: string | null; pending: string | null };
  devices: Map<string, Device>;
  signInTrouble: { wrongPasswords: number; wrongFactors: number; blockedUntil: number };
  /** Null: the plan's limit applies. */
  hiddenAddressLimit: number | null;
  /** Used storage beside the messages, as set by the seed. */
  otherStorage: number;
}

export interface Session {
  id: string;
  userId: string;
  deviceId: string;
  cookie: string;
  /** The cookie before the last renewal. It stays valid for requests that were already on their way. */
  formerCookie?: string;
  state: 'valid' | 'expired' | 'ended';
  /** A later cookie has a higher number. Without a header, the session with the latest cookie counts. */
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

interface Plan {
  title: string;
  status: 'paid' | 'no_payment_required' | 'unpaid' | 'canceled' | 'refunded';
  message?: 'payment_declined' | 'card_expired' | 'card_expires_soon';
  nextPaymentAt: string;
  scheduledDowngrade?: { tariffTitle: string; exceededLimits: string[] };
  storagePerUser: number;
  seatsPaid: number;
  seatsLimit: number;
}
