import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { ATTACHMENT_URL, MESSAGE_URL, THREADS_URL } from '@/api/endpoints';
import type { IdentityHeaders } from '@/api/types';
import type { MessageUpdateRef } from '@/mail/lists/types';
import { suggestionQueries } from '@/mail/people/suggestionsApi';
import type { FullMessage, MailboxMessagesPage, MessageRow, SavedDraftRef } from '@/mail/records';
import { mustRead } from '@/mail/records/readers';
import { readMessage, readPage, readThread } from '@/mail/records/readMail';
import type { AttachmentSource } from '@/mail/routeParams';
import { encodeFile } from '@/platform/base64';
import type {
  CancelReply,
  DraftPayload,
  DraftSaveReply,
  PasswordSendPayload,
  SendReply,
  StandardSendPayload,
  V2VSendPayload,
} from './wireTypes';

/** What the identity gate returns is sent in the headers, never in the body. */
type WithIdentity<Payload> = Payload & { identityHeaders?: IdentityHeaders };

/** Requests for a letter are made as the account that wrote it, even if another one is on screen by now. */
type Owned<Request> = Request & { owner?: string };

const speakFor = (owner: string | undefined) => ({ [AUTH_HEADER_ACTIVE_USER_ID]: owner });

/** A file of a message. The service has told its size. */
export interface StoredFile {
  id: string;
  size: number;
}

export interface FolderQuery {
  mailbox: string;
  /** Only messages with this text in their subject, or anywhere else. */
  search?: string;
  /** Where the page before has ended. */
  cursor?: string;
}

function writeQuery(query: Omit<FolderQuery, 'mailbox'>): string {
  const parts = Object.entries(query).filter(([, value]) => value);
  return parts
    .map(([name, value], place) => `${place ? '&' : '?'}${name}=${encodeURIComponent(value)}`)
    .join('');
}

const upload =
  (url: string) =>
  <Payload extends object>({ identityHeaders, ...body }: WithIdentity<Payload>) => ({
    url,
    method: 'POST',
    headers: identityHeaders,
    body,
  });

export const composerApi = suggestionQueries.injectEndpoints({
  endpoints: (build) => ({
    sendMessage: build.mutation<SendReply, WithIdentity<StandardSendPayload | V2VSendPayload>>({
      query: upload(MESSAGE_URL.SEND_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    sendPasswordMessage: build.mutation<SendReply, WithIdentity<PasswordSendPayload>>({
      query: upload(MESSAGE_URL.SEND_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    replyPasswordMessage: build.mutation<SendReply, WithIdentity<PasswordSendPayload & { key: string }>>({
      query: upload(MESSAGE_URL.REPLY_PASSWORD_MESSAGE),
      extraOptions: { isUpload: true },
    }),
    /** `success` is false if it was too late. */
    cancelMessage: build.mutation<CancelReply, Owned<{ submissionId: string }>>({
      query: ({ owner, ...body }) => ({
        url: MESSAGE_URL.CANCEL_MESSAGE,
        method: 'POST',
        headers: speakFor(owner),
        body,
      }),
    }),
    /** Of the identity headers, only the account's id is sent. */
    saveDraft: build.mutation<DraftSaveReply, WithIdentity<DraftPayload>>({
      query: ({ identityHeaders, ...body }) => ({
        url: MESSAGE_URL.SAVE_DRAFT,
        method: 'POST',
        headers: speakFor(identityHeaders?.[AUTH_HEADER_ACTIVE_USER_ID]),
        body,
      }),
      extraOptions: { isUpload: true },
    }),
    deleteDraft: build.mutation<unknown, Owned<SavedDraftRef>>({
      query: ({ owner, mailbox, id }) => ({
        url: MESSAGE_URL.DELETE_MESSAGE(mailbox, Number.parseInt(id, 10)),
        method: 'DELETE',
        answer: 'status',
        headers: speakFor(owner),
      }),
    }),
    /** Removes the links from a message to the drafts that answer it. */
    detachDrafts: build.mutation<unknown, Owned<{ answered: MessageUpdateRef }>>({
      query: ({ owner, answered }) => ({
        url: MESSAGE_URL.UPDATE_MESSAGES,
        method: 'PATCH',
        answer: 'status',
        headers: speakFor(owner),
        body: { messages: [answered], detachDraftReference: true },
      }),
    }),
    /** A page of a folder's messages, for the search for a letter. The lists in the cache don't change. */
    readFolder: build.mutation<MailboxMessagesPage, Owned<FolderQuery>>({
      query: ({ owner, mailbox, ...query }) => ({
        url: MESSAGE_URL.GET_MESSAGES(mailbox) + writeQuery(query),
        headers: speakFor(owner),
      }),
      transformResponse: mustRead(readPage),
    }),
    /** One message, read again from the service. */
    readMessage: build.mutation<FullMessage, Owned<SavedDraftRef>>({
      query: ({ owner, mailbox, id }) => ({
        url: MESSAGE_URL.GET_MESSAGE(mailbox, id),
        headers: speakFor(owner),
      }),
      transformResponse: mustRead(readMessage),
    }),
    readThread: build.mutation<{ results: MessageRow[] }, Owned<{ thread: string }>>({
      query: ({ owner, thread }) => ({ url: THREADS_URL.GET_THREADS(thread), headers: speakFor(owner) }),
      transformResponse: mustRead(readThread),
    }),
    /** The cipher text of a message with a password. */
    readSealedContent: build.mutation<{ content: string }, Owned<{ key: string }>>({
      query: ({ owner, key }) => ({
        url: MESSAGE_URL.GET_ENCRYPTED_CONTENT(key),
        headers: speakFor(owner),
      }),
    }),
    /** The file in base64. */
    readAttachment: build.mutation<string, Owned<AttachmentSource & StoredFile>>({
      query: ({ owner, mailboxId, messageId, id, size }) => ({
        url: ATTACHMENT_URL.GET_ATTACHMENT(mailboxId, messageId, id),
        headers: speakFor(owner),
        answer: 'bytes',
        size,
      }),
      transformResponse: (bytes: Uint8Array<ArrayBuffer>) => encodeFile(bytes),
    }),
  }),
});

export const {
  useSendMessageMutation,
  useSendPasswordMessageMutation,
  useCancelMessageMutation,
  useSaveDraftMutation,
} = composerApi;
