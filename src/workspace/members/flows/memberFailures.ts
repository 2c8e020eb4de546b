/*
 * Translates refusals of the service into what a member form should do: mark a field, show a toast
 * or stay silent. Each kind of request has its own resolver, as the same service can refuse them
 * for different reasons. The resolvers go from the specific to the general: they look for a
 * required payment first, then for refusals that belong to a field, and use the caller's or a
 * default text last.
 */
import { describeIdentityError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import type { FieldErrors } from '@/ui/forms';
import {
  ENTERPRISE_ERROR_MESSAGE,
  getEnterpriseErrorMessage,
  getEnterpriseRawErrorMessage,
  interpretAddressAvailabilityError,
  isAddressTakenError,
  isContactEmailTakenError,
  isEnterprisePaymentRequiredError,
  isInvalidUsernameError,
  isMemberUsernameFieldError,
} from '../../organization/serviceRefusals';
import { MEMBER_FORM_ERRORS } from '../form/formTexts';
import { getServerInvalidUsernameMessage, type MemberFormValues } from '../form/memberForm';

export type MemberFieldErrors = FieldErrors<MemberFormValues>;

export type MemberFlowError =
  /** Every field was checked before anything was sent. */
  | { kind: 'invalid'; errors: MemberFieldErrors }
  | { kind: 'field'; field: 'username' | 'contactEmail'; message: string }
  | { kind: 'toast'; message: string }
  /** Show nothing. */
  | { kind: 'reported' };

/**
 * The answer to a refusal for a required payment. Each resolver checks for it first, so that such
 * a refusal never becomes a toast or a field error here.
 */
const REPORTED: MemberFlowError = { kind: 'reported' };

export const EMAIL_TAKEN: MemberFlowError = {
  kind: 'field',
  field: 'username',
  message: MEMBER_FORM_ERRORS.emailTaken,
};

/**
 * The text depends on the username that was sent, so callers must pass that one and not a later
 * state of the field.
 */
const invalidUsername = (username: string): MemberFlowError => ({
  kind: 'field',
  field: 'username',
  message: getServerInvalidUsernameMessage(username),
});

const CONTACT_TAKEN: MemberFlowError = {
  kind: 'field',
  field: 'contactEmail',
  message: MEMBER_FORM_ERRORS.contactEmailTaken,
};

const toast = (failure: unknown, fallback: string): MemberFlowError => ({
  kind: 'toast',
  message: getEnterpriseErrorMessage(failure, fallback),
});

/**
 * For the check before an address is created or changed. Only 'taken' and 'invalid' point at the
 * username field; any other outcome, such as a failed connection, becomes a toast with the
 * fallback.
 */
export function resolveAvailabilityError(
  failure: unknown,
  username: string,
  fallback: string,
): MemberFlowError {
  if (isEnterprisePaymentRequiredError(failure)) return REPORTED;
  const outcome = interpretAddressAvailabilityError(failure);
  if (outcome === 'taken') return EMAIL_TAKEN;
  return outcome === 'invalid' ? invalidUsername(username) : toast(failure, fallback);
}

/**
 * A 409 "Address already exists" marks the username, while a 500 "Server is down" matches no field
 * and ends as a toast with that text.
 */
export function resolveCreateMemberError(failure: unknown, username: string): MemberFlowError {
  if (isEnterprisePaymentRequiredError(failure)) return REPORTED;
  if (isAddressTakenError(failure)) return EMAIL_TAKEN;
  if (isInvalidUsernameError(failure)) return invalidUsername(username);
  // Asked only after the field checks, as its text is shown in a toast and would otherwise hide
  // which field is wrong.
  const message = describeIdentityError(failure as ApiError);
  return message ? { kind: 'toast', message } : toast(failure, MEMBER_FORM_ERRORS.createFailed);
}

/**
 * The fallback can be replaced because other changes use the same request, and a general text
 * about updating may not fit them.
 */
export function resolveUpdateMemberError(
  failure: unknown,
  username: string,
  fallback: string = MEMBER_FORM_ERRORS.updateFailed,
): MemberFlowError {
  if (isEnterprisePaymentRequiredError(failure)) return REPORTED;
  if (isInvalidUsernameError(failure)) return invalidUsername(username);
  // Two different refusals mean the same to the user here, so they share one message under the
  // username.
  if (isMemberUsernameFieldError(failure) || isAddressTakenError(failure)) return EMAIL_TAKEN;
  if (isContactEmailTakenError(failure)) return CONTACT_TAKEN;
  // Recognized by the raw message, and shown with the form's own wording instead of the service's.
  const isOwned = getEnterpriseRawErrorMessage(failure) === ENTERPRISE_ERROR_MESSAGE.MEMBER_OWNS_PASSWORD;
  if (isOwned) return { kind: 'toast', message: MEMBER_FORM_ERRORS.passwordOwnedByMember };
  return toast(failure, fallback);
}

/**
 * An invitation has no username, so the contact address is the only field that can be marked.
 */
export function resolveInviteError(failure: unknown, fallback: string): MemberFlowError {
  if (isEnterprisePaymentRequiredError(failure)) return REPORTED;
  return isContactEmailTakenError(failure) ? CONTACT_TAKEN : toast(failure, fallback);
}

/**
 * Gives undefined for errors that belong to a field and for those that need no message, so callers
 * can tell whether there is a toast to show.
 */
export const getMemberFlowToastMessage = (error: MemberFlowError): string | undefined =>
  error.kind === 'toast' ? error.message : undefined;
