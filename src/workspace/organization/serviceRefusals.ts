/*
 * Interprets failures of requests to the service, whatever shape they have. Small readers take the
 * status, code and text out of an unknown value without throwing on odd types. The predicates
 * compare these with the known refusals, and other functions sort them into outcomes for address
 * checks and escrow uploads. Text meant for the screen also passes a filter that replaces purchase
 * prompts with a neutral sentence.
 */
import { WORKSPACE_NEUTRAL_COPY } from './neutralTexts';

/**
 * The service's own texts, by which its refusals are known. They must stay exactly as the service writes them: a
 * reworded one would match nothing.
 */
export const ENTERPRISE_ERROR_MESSAGE = {
  ADDRESS_ALREADY_EXISTS: 'Address already exists',
  DOMAIN_EMAIL_ALREADY_EXISTS: 'Domain email already exists',
  USER_ADDRESS_ALREADY_EXISTS: 'User with this address already exists',
  CONTACT_EMAIL_ALREADY_EXISTS: 'User with this contact email already exists',
  INVALID_USERNAME: 'Invalid username',
  OWNER_CANNOT_BE_DELETED: 'Owner can not be deleted',
  CANNOT_DELETE_YOURSELF: 'You can not delete yourself',
  MEMBER_ALREADY_DELETED: 'Member is already deleted',
  MEMBER_NOT_DELETED: 'Member is not deleted',
  MEMBER_RETENTION_CLOSED: 'Member can no longer be restored, the retention window has closed',
  MEMBER_OWNS_PASSWORD: 'Member has already completed the onboarding and manages their own password',
  BAD_SIGNATURE: 'Bad signature',
  ESCROW_ALREADY_SET: 'Workspace already has an escrow key',
  ESCROW_COPY_NOT_STORED:
    'Escrow key is set, but the copy of the owner seed was not stored. Re-seal it via PUT /v1/users/escrow',
  ACCOUNT_HAS_NO_KEY_MATERIAL: 'Account has no key material yet',
  WORKSPACE_NO_DELETION_PLANNED: 'No deletion is planned for the workspace',
  WORKSPACE_RESTORE_UNAVAILABLE: 'Workspace is no longer available for restore',
} as const;

/**
 * Compared with the answer's code, not its text, and accepted with any status.
 */
export const ENTERPRISE_ALREADY_EXISTS_CODE = 'AlreadyExists';

// The functions below accept any value, because anything can be thrown.

const asRecord = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {};

/**
 * Blank text counts as none, so that the next source or the fallback is used. Other text is
 * returned untrimmed, so stray spaces prevent an exact match.
 */
const asText = (value: unknown): string | undefined =>
  typeof value === 'string' && value.trim() !== '' ? value : undefined;

/**
 * Text is let through as well as numbers, but the checks below compare strictly with numbers:
 * "409" is not 409.
 */
export function getEnterpriseErrorStatus(failure: unknown): number | string | undefined {
  const { status } = asRecord(failure);
  return typeof status === 'number' || typeof status === 'string' ? status : undefined;
}

/**
 * The data is checked again, because it can be a string, such as an HTML page, or absent.
 */
export const getEnterpriseErrorCode = (failure: unknown): string | undefined =>
  asText(asRecord(asRecord(failure).data).code);

/** The service's own text, unchanged. */
export function getEnterpriseRawErrorMessage(failure: unknown): string | undefined {
  const { data, message } = asRecord(failure);
  const answer = asRecord(data);
  // The answer's own fields come first; the message of the failure itself, as a thrown Error has,
  // is the last resort.
  return asText(answer.message) ?? asText(answer.error) ?? asText(message);
}

/**
 * Compares whole texts, capitals included. It reads the raw text, since the filtered one may
 * already have been replaced.
 */
const says = (failure: unknown, ...texts: string[]): boolean =>
  texts.includes(getEnterpriseRawErrorMessage(failure) ?? '');

/**
 * Needs both the status and the text: a 409 with another text, or one of these texts with 400,
 * doesn't count.
 */
export const isAddressTakenError = (failure: unknown): boolean =>
  getEnterpriseErrorStatus(failure) === 409 &&
  says(
    failure,
    ENTERPRISE_ERROR_MESSAGE.ADDRESS_ALREADY_EXISTS,
    ENTERPRISE_ERROR_MESSAGE.DOMAIN_EMAIL_ALREADY_EXISTS,
    ENTERPRISE_ERROR_MESSAGE.USER_ADDRESS_ALREADY_EXISTS,
  );

export const isInvalidUsernameError = (failure: unknown): boolean =>
  says(failure, ENTERPRISE_ERROR_MESSAGE.INVALID_USERNAME);

/**
 * Looks at the text alone, so the status doesn't matter. Covers the refusals that concern the
 * username, whether it is malformed or taken.
 */
export const isMemberUsernameFieldError = (failure: unknown): boolean =>
  says(
    failure,
    ENTERPRISE_ERROR_MESSAGE.INVALID_USERNAME,
    ENTERPRISE_ERROR_MESSAGE.USER_ADDRESS_ALREADY_EXISTS,
  );

export const isContactEmailTakenError = (failure: unknown): boolean =>
  says(failure, ENTERPRISE_ERROR_MESSAGE.CONTACT_EMAIL_ALREADY_EXISTS);

/**
 * A 403 can have other causes, such as "Access denied", so the text has to match too.
 */
export const isBadSignatureError = (failure: unknown): boolean =>
  getEnterpriseErrorStatus(failure) === 403 && says(failure, ENTERPRISE_ERROR_MESSAGE.BAD_SIGNATURE);

/** The organisation has no free seat, or its plan doesn't allow this. The screens then show nothing. */
export const isEnterprisePaymentRequiredError = (failure: unknown): boolean =>
  getEnterpriseErrorStatus(failure) === 402;

export function interpretAddressAvailabilityError(failure: unknown): 'taken' | 'invalid' | 'error' {
  const status = getEnterpriseErrorStatus(failure);
  // This comes before the check for 400, because a 400 with this code means taken, not invalid.
  if (status === 409 || getEnterpriseErrorCode(failure) === ENTERPRISE_ALREADY_EXISTS_CODE) return 'taken';
  return status === 400 ? 'invalid' : 'error';
}

/**
 * Matches whole words in any case; only "purchas" and "upgrad" may have further letters, as in
 * "PURCHASED". Without the g flag the expression keeps no position between calls, so it can be
 * shared.
 */
const PURCHASE_WORDS =
  /\b(?:buy|pay|paid|payment|invoice|price|pricing|checkout|stripe|billing|subscribe|(?:purchas|upgrad)\w*)\b/i;

/** The application sells nothing, so it must not show texts that ask the user to buy. */
export const isPurchasePromptText = (text: string): boolean => PURCHASE_WORDS.test(text);

/**
 * Only the service's or the error's text is filtered. The fallback is returned as given, so the
 * caller answers for its wording.
 */
export function getEnterpriseErrorMessage(failure: unknown, fallback: string): string {
  const message = getEnterpriseRawErrorMessage(failure);
  if (message === undefined) return fallback;
  return isPurchasePromptText(message) ? WORKSPACE_NEUTRAL_COPY.actionUnavailable : message;
}

type WorkspaceEscrowConflict = 'already-stored' | 'copy-missing' | 'other';

/**
 * In lower case, because it is searched for in lower-cased text.
 */
const ALREADY_STORED = ENTERPRISE_ERROR_MESSAGE.ESCROW_ALREADY_SET.toLowerCase();
/**
 * Fragments instead of whole texts, so a message is still recognised if the words around them
 * differ.
 */
const KEY_STORED = [
  ...[ALREADY_STORED, 'key was written', 'key has been written'],
  ...['escrow key exists', 'escrow key stored', 'escrow key is set'],
];
const COPY = ['seed', 'copy'];
const MISSING = ['missing', 'was not', 'not saved', 'not stored', 'failed'];

/**
 * The service may have the organisation's key without the owner's encrypted phrase: then only that one is sent again.
 */
export function classifyWorkspaceEscrowConflict(message: string): WorkspaceEscrowConflict {
  const text = message.toLowerCase();
  const hasAny = (parts: readonly string[]) => parts.some((part) => text.includes(part));
  // All three groups must occur: "Escrow key is set, but the copy of the owner seed was not
  // stored" has "escrow key is set", "copy" and "was not". Tested first, because a message may
  // also contain the text for an existing key and would then pass as already stored, and the copy
  // would not be sent again.
  if (hasAny(KEY_STORED) && hasAny(COPY) && hasAny(MISSING)) return 'copy-missing';
  return text.includes(ALREADY_STORED) ? 'already-stored' : 'other';
}

/**
 * Undefined means that the failure is no conflict; a 409 without text is one, of the kind "other".
 */
export function getWorkspaceEscrowConflict(failure: unknown): WorkspaceEscrowConflict | undefined {
  if (getEnterpriseErrorStatus(failure) !== 409) return undefined;
  return classifyWorkspaceEscrowConflict(getEnterpriseRawErrorMessage(failure) ?? '');
}
