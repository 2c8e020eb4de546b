/**
 * Builds the paths of requests, grouped by area, as fixed strings or as functions that write ids
 * into them. Ids pass through `segment`, which encodes them or throws, while values in a query are
 * encoded directly. A path doesn't say which HTTP method belongs to it, and several names share
 * one path, so the caller has to choose the method that fits the name. The paths carry no host:
 * `API_URL` gathers the main groups, and the two objects after it are relative to base URLs of
 * their own.
 */
type PathValue = string | number;

/**
 * Writes an id as one segment of a path. Encoding leaves "." and ".." as they are, and they would lead to another path.
 * So would an empty id.
 */
function segment(value: PathValue): string {
  // Converted before the check, so the number 0 becomes "0" and is accepted as an id.
  const text = String(value);
  // Throws while the path is being built, before there is a request. With "..", the path
  // `/v1/mailboxes/../messages` would be resolved to `/v1/messages`.
  if (text === '' || text === '.' || text === '..') throw new Error(`"${text}" cannot be an id in a path`);
  // A slash can't add a segment: "a/b" becomes "a%2Fb". Pass raw ids, because an encoded one would
  // be encoded again, "%2F" to "%252F". A string with half a surrogate pair makes this throw a
  // `URIError`.
  return encodeURIComponent(text);
}

/**
 * `as const` keeps each path as a literal type and makes the properties read-only for the
 * compiler. It freezes nothing at run time.
 */
export const USER_URL = {
  PUT_ESCROW: '/v1/users/escrow',
  GET_PROFILE: '/v1/users/profile',
  PATCH_PROFILE: '/v1/users/profile',
  DELETE_PROFILE: '/v1/users/profile',
  TRACK_ACTIVITY: '/v1/users/activity',
  PUT_DEVICE: '/v1/users/devices',
} as const;

export const RECOVERY_EMAIL_URL = {
  GET_STATUS: '/v1/recovery-email/status',
  POST_SET: '/v1/recovery-email/set',
  POST_VERIFY: '/v1/recovery-email/verify',
  POST_RESEND: '/v1/recovery-email/resend',
  PUT_CHANGE: '/v1/recovery-email/change',
  POST_REMOVE: '/v1/recovery-email/remove',
} as const;

export const MAILBOX_URL = {
  GET_MAILBOXES: '/v1/mailboxes',
  CREATE_MAILBOX: '/v1/mailboxes',
  UPDATE_MAILBOX: (mailboxId: PathValue) => `/v1/mailboxes/${segment(mailboxId)}`,
  DELETE_MAILBOX: (mailboxId: PathValue) => `/v1/mailboxes/${segment(mailboxId)}`,
} as const;

/**
 * `UPDATE_MESSAGES` and `MOVE_MESSAGES` are the same path and name no mailbox, unlike the paths
 * for reading or deleting a message.
 */
export const MESSAGE_URL = {
  GET_MESSAGES: (mailboxId: PathValue) => `/v1/mailboxes/${segment(mailboxId)}/messages`,
  UPDATE_MESSAGES: '/v1/mailboxes/messages',
  MOVE_MESSAGES: '/v1/mailboxes/messages',
  // Both ids have the same type, so the compiler doesn't notice if they are swapped. The mailbox
  // comes first.
  GET_MESSAGE: (mailboxId: PathValue, messageId: PathValue) =>
    `/v1/mailboxes/${segment(mailboxId)}/messages/${segment(messageId)}`,
  DELETE_MESSAGE: (mailboxId: PathValue, messageId: PathValue) =>
    `/v1/mailboxes/${segment(mailboxId)}/messages/${segment(messageId)}`,
  SEND_MESSAGE: '/v1/messages/submit',
  CANCEL_MESSAGE: '/v1/messages/cancel',
  SEND_PASSWORD_MESSAGE: '/v1/messages/password-encrypted/submit',
  REPLY_PASSWORD_MESSAGE: '/v1/messages/password-encrypted/reply',
  SAVE_DRAFT: '/v1/messages/drafts/submit',
  // Names the mailbox but no draft, whereas `SAVE_DRAFT` names neither.
  DELETE_DRAFTS: (mailboxId: PathValue) => `/v1/mailboxes/${segment(mailboxId)}/drafts`,
  GET_ENCRYPTED_CONTENT: (contentId: PathValue) => `/v1/encrypted-content/${segment(contentId)}`,
} as const;

export const THREADS_URL = {
  GET_THREADS: (threadId: PathValue) => `/v1/threads/${segment(threadId)}`,
  GET_THREAD_META: (threadId: PathValue) => `/v1/threads/${segment(threadId)}/meta`,
  DELETE_THREADS: '/v1/threads',
} as const;

export const SUGGESTION_URL = {
  GET_SUGGESTIONS: '/v1/contacts/suggestions',
} as const;

export const ATTACHMENT_URL = {
  // Takes its three ids from the outside in: mailbox, message, attachment. Swapped arguments would
  // compile and give a well-formed but wrong path.
  GET_ATTACHMENT: (mailboxId: PathValue, messageId: PathValue, attachmentId: PathValue) =>
    `/v1/mailboxes/${segment(mailboxId)}/messages/${segment(messageId)}/attachments/${segment(attachmentId)}`,
} as const;

export const ALIAS_URL = {
  GET_ALIASES: '/v1/addresses',
  CREATE_ALIAS: '/v1/addresses',
  // Can't collide with `GET_HIDDEN_LIMIT`: even the id "hidden/limit" stays one segment,
  // "hidden%2Flimit".
  UPDATE_ALIAS: (aliasId: PathValue) => `/v1/addresses/${segment(aliasId)}`,
  GET_HIDDEN_LIMIT: '/v1/addresses/hidden/limit',
  DELETE_ALIAS: (aliasId: PathValue) => `/v1/addresses/${segment(aliasId)}`,
  // A query value needs no `segment`, since dots don't change the path there. Encoding still
  // matters: "a+b" becomes "a%2Bb", while a bare plus is often read as a space. An empty address
  // doesn't throw and gives `?address=`.
  GET_PUBLIC_KEY: (address: string) => `/v1/addresses/public-key?address=${encodeURIComponent(address)}`,
  // The domain's id is part of the path and is checked by `segment`; the username is a query value
  // and is only encoded. The path before the query is that of
  // `DOMAINS_URL.GET_ADDRESS_AVAILABILITY`.
  CHECK_DOMAIN_ADDRESS: (domainId: PathValue, username: string) =>
    `/v1/domains/${segment(domainId)}/address-availability?username=${encodeURIComponent(username)}`,
} as const;

export const SIGNATURE_URL = {
  GET_SIGNATURES: '/v1/signatures',
  CREATE_SIGNATURE: '/v1/signatures',
  UPDATE_SIGNATURE: (signatureId: PathValue) => `/v1/signatures/${segment(signatureId)}`,
  DELETE_SIGNATURE: (signatureId: PathValue) => `/v1/signatures/${segment(signatureId)}`,
} as const;

export const AUTOREPLIES_URL = {
  GET_AUTOREPLY: '/v1/autoreplies',
  POST_AUTOREPLY: '/v1/autoreplies',
} as const;

/**
 * These paths are all fixed and take no ids. The three names for TOTP share one path and differ
 * only in the method that the caller sends.
 */
export const AUTH_URL = {
  SIGN_IN: '/v1/auth/sign-in',
  SIGN_IN_SEED: '/v1/auth/sign-in-seed',
  SIGN_UP: '/v1/auth/sign-up',
  CHECK_USERNAME: '/v1/auth/sign-up/check',
  POST_RECOVERY: '/v1/auth/recovery',
  RECOVERY_EMAIL_INITIATE: '/v1/auth/recovery-email/initiate',
  RECOVERY_EMAIL_VERIFY_CODE: '/v1/auth/recovery-email/verify-code',
  RECOVERY_EMAIL_RESET_PASSWORD: '/v1/auth/recovery-email/reset-password',
  POST_2FA_TOTP: '/v1/auth/2fa/totp',
  PUT_2FA_TOTP: '/v1/auth/2fa/totp',
  DELETE_2FA_TOTP: '/v1/auth/2fa/totp',
  GET_SESSIONS: '/v1/auth/sessions',
  POST_LOGOUT: '/v1/auth/logout',
  POST_REFRESH: '/v1/auth/refresh',
  GET_WS_TOKEN: '/v1/auth/ws/token',
  GET_LOCAL_SESSIONS: '/v1/auth/local-sessions',
  POST_MEMBER_ACTIVATE: '/v1/auth/member/activate',
  POST_INVITE_ACCEPT: '/v1/auth/invite/accept',
  POST_INVITE_CHECK: '/v1/auth/invite/check',
} as const;

export const BLACKLIST = {
  GET_ALL_SENDERS: '/v1/blacklists/senders',
  PUT_SENDERS: '/v1/blacklists/senders',
  GET_SENDERS_COUNT: '/v1/blacklists/senders/count',
  // The id stands where `GET_SENDERS_COUNT` has "count", so an id of that text would give the same
  // path.
  DELETE_SENDER: (senderId: PathValue) => `/v1/blacklists/senders/${segment(senderId)}`,
} as const;

export const MEMBERS_URL = {
  GET_MEMBERS: '/v1/members',
  CREATE_MEMBER: '/v1/members',
  GET_MEMBER: (memberId: PathValue) => `/v1/members/${segment(memberId)}`,
  UPDATE_MEMBER: (memberId: PathValue) => `/v1/members/${segment(memberId)}`,
  DELETE_MEMBER: (memberId: PathValue) => `/v1/members/${segment(memberId)}`,
  RESTORE_MEMBER: (memberId: PathValue) => `/v1/members/${segment(memberId)}/restore`,
  GET_FORWARD_ADDRESSES: (memberId: PathValue) => `/v1/members/${segment(memberId)}/forward-addresses`,
  SEND_INVITE: (memberId: PathValue) => `/v1/members/${segment(memberId)}/invite/send`,
  GET_MEMBER_ESCROW: (memberId: PathValue) => `/v1/members/${segment(memberId)}/escrow`,
  // The member's id comes first, then the key's. `DELETE_MEMBER_TOTP` needs no second id, because
  // its path ends at the member's TOTP.
  DELETE_MEMBER_SECURITY_KEY: (memberId: PathValue, keyId: PathValue) =>
    `/v1/members/${segment(memberId)}/2fa/webauthn/${segment(keyId)}`,
  DELETE_MEMBER_TOTP: (memberId: PathValue) => `/v1/members/${segment(memberId)}/2fa/totp`,
} as const;

export const WORKSPACES_URL = {
  GET_WORKSPACES: '/v1/workspaces',
  GET_OVERVIEW: (workspaceId: PathValue) => `/v1/workspaces/${segment(workspaceId)}/overview`,
  RESTORE: (workspaceId: PathValue) => `/v1/workspaces/${segment(workspaceId)}/restore`,
  // Differs from `DELETE_IMMEDIATELY` in the last segment only, and both take the same argument,
  // so a mix-up compiles.
  SCHEDULE_DELETE: (workspaceId: PathValue) => `/v1/workspaces/${segment(workspaceId)}/schedule`,
  DELETE_IMMEDIATELY: (workspaceId: PathValue) => `/v1/workspaces/${segment(workspaceId)}/immediately`,
  DESTROY: '/v1/workspaces/destroy',
  // `USER_URL` has a `PUT_ESCROW` too, but as a fixed string. This one is a function and has to be
  // called with the workspace's id.
  PUT_ESCROW: (workspaceId: PathValue) => `/v1/workspaces/${segment(workspaceId)}/escrow`,
} as const;

export const DOMAINS_URL = {
  GET_DOMAINS: '/v1/domains',
  // Returns the path without a query. `ALIAS_URL.CHECK_DOMAIN_ADDRESS` builds the same path with
  // the username added.
  GET_ADDRESS_AVAILABILITY: (domainId: PathValue) => `/v1/domains/${segment(domainId)}/address-availability`,
} as const;

export const SUBSCRIPTIONS_URL = {
  GET_OVERVIEW: '/v1/subscriptions/overview',
  GET_USAGE: '/v1/subscriptions/usage',
} as const;

/** Every REST path, by area. */
export const API_URL = {
  USER_URL,
  RECOVERY_EMAIL_URL,
  MAILBOX_URL,
  MESSAGE_URL,
  THREADS_URL,
  SUGGESTION_URL,
  ATTACHMENT_URL,
  ALIAS_URL,
  SIGNATURE_URL,
  AUTOREPLIES_URL,
  AUTH_URL,
  BLACKLIST,
  MEMBERS_URL,
  WORKSPACES_URL,
  DOMAINS_URL,
  SUBSCRIPTIONS_URL,
} as const;

/** Relative to `AI_BASE_URL`. */
export const AI_API_URL = {
  VOICE_TO_TEXT: {
    POST_VOICE: '/stt/create',
    // The job's id goes through the same check, so an empty id throws instead of asking for
    // `/stt/`.
    GET_TEXT: (jobId: PathValue) => `/stt/${segment(jobId)}`,
  },
  TEXT_TO_VOICE: {
    POST_TEXT: '/ttv',
  },
  SECURITY_HELPER: {
    POST_DATA: '/security-helper',
  },
  WRITING_ASSISTANT: {
    POST_DATA: '/writing-assistant',
  },
  SUMMARIZER: {
    POST_TEXT: '/summarizer',
  },
  GRAMMAR_CHECKER: {
    POST_TEXT: '/grammar-checker',
  },
  TRANSLATE: {
    GET_LANGUAGES: '/translator/languages',
    POST_TRANSLATE: '/translator',
  },
} as const;

/** Relative to `IDENTITY_BASE_URL`. */
export const IDENTITY_API_URL = {
  COLLECT: '/v1/collect',
} as const;
