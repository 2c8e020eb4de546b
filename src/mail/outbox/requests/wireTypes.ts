import type { EncodedText } from '@/api/pipeline/jsonPieces';
import type { DraftReference, Person, WireEncryptionType } from '@/mail/records';

/** A recipient with the message's key, encrypted for this person alone. */
export interface SealedRecipient extends Person {
  secret: string;
}

/** An attachment in a request. */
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
  /** The message's stored draft. The service deletes it when it accepts the message. */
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

/** What the recipients see once they have entered the password. It doesn't name the recipients of blind copies. */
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
  /** Identifies the message as long as it can be cancelled. */
  submissionId?: string;
}

export interface CancelReply {
  success: boolean;
  /** The draft that the message became. */
  uid?: number;
  mailbox?: string;
}
