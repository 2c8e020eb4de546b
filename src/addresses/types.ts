/**
 * Describes the records and store states for receiving addresses, blocked senders, automatic
 * replies and signatures. A state wraps a list of records together with counts or flags about it.
 * Signatures refer to addresses by id, while the other records stand alone.
 */
export type AddressType = 'regular-alias' | 'short-alias' | 'hidden-alias';

export interface AliasRecord {
  id: string;
  address: string;
  name: string;
  note: string | null;
  main: boolean;
  active: boolean;
  addressType: AddressType;
  derivePath: number;
  subscription: null;
}

export interface AliasState {
  /** All addresses, hide-my-email ones included. */
  data: AliasRecord[];
  hideMyMail: AliasRecord[];
  isLoading: boolean;
  selected: AliasRecord | null;
  isValidating: boolean;
  defaultAliasesCount: number;
  maxAliasesCount: number;
  currentHmmCount: number;
  /** Null: no limit. */
  maxHmmCount: number | null;
}

export interface BlockedSenderRecord {
  id: string;
  address: string;
  name: string | null;
  created: string;
}

export interface BlacklistState {
  data: BlockedSenderRecord[];
  count: number;
}

export interface AutoreplySetting {
  success?: boolean;
  user?: string;
  enabled: boolean;
  subject: string;
  text: string;
  html: string;
  message?: string;
  /**
   * Null leaves this side of the period open, as `end` may do too.
   */
  start: string | null;
  startDate?: string | null;
  end: string | null;
  endDate?: string | null;
  addresses: string[];
}

export interface SignatureRecord {
  id: string;
  name: string;
  content: string;
  /**
   * Ids of the addresses bound to this signature. A bound signature is chosen before any default.
   */
  aliases: string[];
  /**
   * Several records may have this set. The one with the latest `updated` is then used.
   */
  isDefault: boolean;
  /**
   * The footer is added when the content is built and is not part of `content`.
   */
  appendVorlixSignature: boolean;
  created: string;
  /**
   * Compared as text to find the newest default, so the format must sort in order of time.
   */
  updated: string;
}

export interface SignatureState {
  data: SignatureRecord[];
  /** False until the service has listed them: the account may have some. */
  isRead: boolean;
}
