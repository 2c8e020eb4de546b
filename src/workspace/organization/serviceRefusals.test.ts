/*
 * Feeds failures of many shapes to the functions that interpret them: service answers, thrown
 * errors, pages of HTML and nothing at all. It fixes which text is shown, which status and wording
 * identify a refusal, and how the conflicts about an escrow key are told apart.
 */
import { describe, expect, test } from 'vitest';
import {
  getEnterpriseErrorCode,
  getEnterpriseErrorMessage,
  getWorkspaceEscrowConflict,
  interpretAddressAvailabilityError,
  isAddressTakenError,
  isBadSignatureError,
  isInvalidUsernameError,
  isMemberUsernameFieldError,
} from './serviceRefusals';

/**
 * The status is unknown on purpose, so that cases can pass text such as "FETCH_ERROR" in place of
 * a number.
 */
const refusal = (status: unknown, message?: string, code?: string) => ({ status, data: { message, code } });

describe('the text of a failure', () => {
  test.each([
    ['the service’s own', refusal(409, 'Member is not deleted'), 'Member is not deleted'],
    ['its second field, where the first is blank', { data: { message: ' ', error: 'No' } }, 'No'],
    ['of a thrown error', new Error('Out of space'), 'Out of space'],
    ['nothing from a page in place of a record', { status: 502, data: '<html>' }, 'Failed'],
    ['nothing at all', undefined, 'Failed'],
  ])('is %s', (_case, failure, text) => {
    expect(getEnterpriseErrorMessage(failure, 'Failed')).toBe(text);
  });

  test.each([
    ['Upgrade your plan', true],
    ['Seats are pay-as-you-go', true],
    ['It was PURCHASED', true],
    ['Payments, prices and a subscription to repay', false],
  ])('"%s" asks to buy: %s', (message, asks) => {
    // "pay-as-you-go" matches because a hyphen ends a word. "Payments", "prices", "subscription"
    // and "repay" are not in the list as whole words and pass.
    const shown = getEnterpriseErrorMessage(refusal(400, message), '');
    expect(shown === 'This action isn’t available in the app.').toBe(asks);
  });
});

test('refusals are recognised by their status and exact text', () => {
  expect(isAddressTakenError(refusal(409, 'Address already exists'))).toBe(true);
  expect(isAddressTakenError(refusal(400, 'Address already exists'))).toBe(false);
  // The leading space is enough to fail, since texts are compared untrimmed.
  expect(isInvalidUsernameError(refusal(400, ' Invalid username'))).toBe(false);
  expect(isMemberUsernameFieldError(refusal(400, 'User with this address already exists'))).toBe(true);
  expect(isBadSignatureError(refusal(403, 'Bad signature'))).toBe(true);
  expect(isBadSignatureError(refusal(403, 'Access denied'))).toBe(false);
  expect(getEnterpriseErrorCode(refusal(409, '', 'RetryLater'))).toBe('RetryLater');
});

// The text "409" is not the number 409, so it ends as an error.
test.each([
  [refusal(409), 'taken'],
  [refusal(400, '', 'AlreadyExists'), 'taken'],
  [refusal(400), 'invalid'],
  [refusal('409'), 'error'],
  [refusal('FETCH_ERROR'), 'error'],
])('the answer about a free address: %j', (failure, outcome) => {
  expect(interpretAddressAvailabilityError(failure)).toBe(outcome);
});

// A key reported as set, with no word about a copy, is neither of the two known conflicts. Any
// status but 409 is no conflict at all.
test.each([
  [refusal(409, 'Workspace already has an escrow key'), 'already-stored'],
  [
    refusal(409, 'Escrow key is set, but the copy of the owner seed was not stored. Re-seal it'),
    'copy-missing',
  ],
  [refusal(409, 'Escrow key is set'), 'other'],
  [refusal(409), 'other'],
  [refusal(403, 'Workspace already has an escrow key'), undefined],
])('the conflict while uploading an escrow key: %j', (failure, conflict) => {
  expect(getWorkspaceEscrowConflict(failure)).toBe(conflict);
});
