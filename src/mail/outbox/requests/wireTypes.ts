import type { EncodedText } from '@/api/pipeline/jsonPieces';
import type { DraftReference, Person, WireEncryptionType } from '@/mail/records';

/** The message's key travels with each name, sealed for that person alone. */
export interface SealedRecipient extends Person {
  secret: string;
}

/** One attachment on the wire. */
export interface AttachmentPayload {
  filename: string;
  contentType: string;
  /** Base64 without a data-URL head. */
  content: EncodedText;
  contentDisposition: string;
  size: number;
  cid?: string;
}

/** Drafts are stored unencrypted, with the mode that was chosen for them. */
export interface DraftPayload {
  from: Person;
  /** Absent when there is none. */
  to?: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  html: string;
  attachments: AttachmentPayload[];
  encryptionType: WireEncryptionType | null;
  expiredAt?: string;
  hint?: string;
  reference?: DraftReference;
  /** The stored draft that this one replaces. */
  replaceDraftId?: number;
}

export interface DraftSaveReply {
  success: boolean;
  id: number;
  mailbox: string;
}

interface SentMessage {
  reference?: DraftReference;
  /** The stored draft that the message was written in; the service takes it with the message. */
  draftId?: number;
}

export interface StandardSendPayload extends SentMessage {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  html: string;
  attachments: AttachmentPayload[];
}

/** Subject and attachments travel as in standard mail. */
export interface V2VSendPayload extends SentMessage {
  from: SealedRecipient;
  /** Absent when there is none. */
  to?: SealedRecipient[];
  cc: SealedRecipient[];
  bcc: SealedRecipient[];
  subject: string;
  /** The encrypted body. */
  text: string;
  html: '';
  attachments: AttachmentPayload[];
  encrypted: true;
  encryptionType: 'v2v';
}

/** What the recipients of password mail open. Blind copies are not named in it. */
export interface PasswordMessageContent {
  from: Person;
  to: Person[];
  cc: Person[];
  expiredAt: string;
  hint: string;
  html: [string];
  date: string;
  subject: string;
  attachments: [];
  reference?: DraftReference;
}

export interface PasswordSendPayload extends Omit<PasswordMessageContent, 'html'>, SentMessage {
  bcc: Person[];
  html: [''];
  /** The encrypted `PasswordMessageContent`. */
  text: string;
}

export interface SendReply {
  success: boolean;
  /** The copy in Sent Mail. */
  id: number;
  mailbox: string;
  /** Names the message while it can still be taken back. */
  submissionId?: string;
}

export interface CancelReply {
  success: boolean;
  /** The draft that the message became. */
  uid?: number;
  mailbox?: string;
}
