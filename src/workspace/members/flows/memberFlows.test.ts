/*
 * Tests the flows that create, change, reset and invite members, without a service: the requests
 * are mocks that each flow receives as arguments. The tests follow the order inside a flow, from
 * checks of the input over the availability of the address to the request itself, and state at
 * which point it must stop. They also cover how refusals become errors, and the generator of
 * one-time passwords.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { hashSHA256 } from '@/accounts/keys';
import { type ChangeEnd, notSent, waitForEnd } from '@/api/changes';
import type { WorkspaceDomainRecord, WorkspaceMemberRecord } from '../../types';
import { getMemberFormValues } from '../form/memberForm';
import { generateOneTimePassword } from '../password/oneTimePassword';
import {
  resetMemberPassword,
  sendMemberInviteLink,
  submitCreateMember,
  submitMemberUpdate,
} from './memberFlows';

const domain = { id: 'dom_1', title: 'Acme.example' } as WorkspaceDomainRecord;
/**
 * Serves as the member to change and also as the existing member whose address is already in use.
 */
const mia: WorkspaceMemberRecord = {
  id: 'mia',
  fullName: 'Mia',
  domainAddress: 'mia@acme.example',
  domainRole: 'member',
};
/**
 * Builds the end of a request that the service refused. createMember and updateMember resolve with
 * such ends, whereas checkAvailability rejects with the bare error.
 */
const refuse = (status: number, message: string) => ({
  kind: 'failed',
  error: { status, data: { message } },
});
const answer = (answer: object) => ({ kind: 'done', answer });

/**
 * Read through a function at each check, so a mock can switch the account in the middle of a flow.
 */
let isCurrent = true;
const checkAvailability = vi.fn();
const createMember = vi.fn();
const updateMember = vi.fn();
const common = { members: [mia], isCurrent: () => isCurrent, checkAvailability };

// mockReset also drops a behaviour that the previous test set, such as a rejected check.
// Afterwards each request succeeds unless a test says otherwise.
beforeEach(() => {
  isCurrent = true;
  checkAvailability.mockReset().mockResolvedValue({ success: true });
  createMember.mockReset().mockResolvedValue(answer({ userId: 'u_1' }));
  updateMember.mockReset().mockResolvedValue(answer({ result: mia }));
});

describe('creating a member', () => {
  // The spaces and capitals in the default input show that the values are cleaned before they are
  // sent: ' Ann ' becomes 'Ann' and ' ANN' becomes 'ann'.
  const create = (more: object = {}) =>
    submitCreateMember({
      ...common,
      createMember,
      input: { name: ' Ann ', username: ' ANN', role: 'member', domain, ...more },
    });

  test('shows the password whose hash was sent to the service', async () => {
    const created = await create();
    expect(created).toMatchObject({ kind: 'done', answer: { memberId: 'u_1' } });
    // The check narrows the union for TypeScript; the expectation above has already required
    // 'done'.
    const password = created.kind === 'done' ? created.answer!.password : '';
    const wish = { fullName: 'Ann', domainId: 'dom_1', username: 'ann', role: 'member' };
    // The service receives only the hash, while the answer of the flow carries the plain password
    // for display. Hashing the shown one must give the value that was sent.
    expect(createMember).toHaveBeenCalledWith(
      { ...wish, password: hashSHA256(password) },
      'ann@acme.example',
    );
  });

  // The first call collects the errors of both fields at once. In the second, 'MIA' equals the
  // address of an existing member apart from case, which the member list reveals without a
  // request.
  test('sends no request for a value that the form can refuse itself', async () => {
    const errors = { name: 'Enter a full name', username: 'Username must contain at least one letter' };
    expect(await create({ name: '', username: '7' })).toMatchObject({ error: { kind: 'invalid', errors } });
    expect(await create({ username: 'MIA' })).toMatchObject({ error: { field: 'username' } });
    expect(checkAvailability).not.toHaveBeenCalled();
  });

  // The refusals come from createMember, after the address was found free. A status of 402 stays
  // silent, 409 and 400 mark the username, and 500 shows the service's text.
  test.each([
    [402, 'Buy seats', { kind: 'reported' }],
    [409, 'Address already exists', { field: 'username' }],
    [400, 'Invalid username', { field: 'username' }],
    [500, 'Server is down', { kind: 'toast', message: 'Server is down' }],
  ])('explains the refusal %i "%s"', async (status, message, error) => {
    createMember.mockResolvedValue(refuse(status, message));
    expect(await create()).toMatchObject({ kind: 'failed', error });
  });

  test('ends if another account becomes active', async () => {
    // The account changes while the check is running, so the flow has to ask the guard again after
    // it, although the address is free.
    checkAvailability.mockImplementation(async () => {
      isCurrent = false;
      return { success: true };
    });
    expect(await create()).toEqual({ kind: 'left' });
    expect(createMember).not.toHaveBeenCalled();
  });
});

describe('changing a member', () => {
  // Starts from the member's own form values, so only the fields named in the change differ.
  const update = (change: object, more: object = {}) =>
    submitMemberUpdate({
      ...common,
      updateMember,
      member: mia,
      canChangeRole: true,
      domain,
      values: { ...getMemberFormValues(mia), ...change },
      ...more,
    });

  // 'Mia ' and 'MIA' match the stored values once cleaned. In the second call the role does
  // differ, but it is ignored because the user may not change it.
  test('sends nothing if no field was changed that the user may change', async () => {
    expect(await update({ name: 'Mia ', username: 'MIA' })).toEqual({ kind: 'left' });
    expect(await update({ role: 'admin' }, { canChangeRole: false })).toEqual({ kind: 'left' });
    expect(updateMember).not.toHaveBeenCalled();
  });

  // The two refusals come at different points: without a domain the address can't be built, and
  // with one the rejected check marks the username. Neither reaches updateMember.
  test('a new address needs a known domain and must be free', async () => {
    const unknown = 'Your organization domain isn’t available right now. Try again in a moment.';
    expect(await update({ username: 'm' }, { domain: null })).toMatchObject({ error: { message: unknown } });
    checkAvailability.mockRejectedValue({ status: 400, data: {} });
    expect(await update({ username: 'm' })).toMatchObject({ error: { field: 'username' } });
    expect(updateMember).not.toHaveBeenCalled();
  });

  // The username is unchanged here, so the refusal must mark the contact address.
  test('a taken contact address is shown under its field', async () => {
    updateMember.mockResolvedValue(refuse(409, 'User with this contact email already exists'));
    expect(await update({ contactEmail: 'x@example.com' })).toMatchObject({
      error: { field: 'contactEmail' },
    });
  });
});

// Status 409 also stands for a taken address, so here the message decides. The user sees the
// form's wording instead of the service's.
test('a password that the member has chosen can’t be reset', async () => {
  const message = 'Member has already completed the onboarding and manages their own password';
  updateMember.mockResolvedValue(refuse(409, message));
  expect(await resetMemberPassword({ member: mia, isCurrent: () => true, updateMember })).toMatchObject({
    error: { message: 'This user has already set their own password, so it can’t be reset.' },
  });
});

// The flow first ends with 'unknown' and carries a promise for the rest. Waiting for it must give
// the same answer as a direct success, so the created member's password isn't lost.
test('an outcome that is known only later is reported then', async () => {
  const known = Promise.resolve(answer({ userId: 'u_1' }));
  createMember.mockResolvedValue({ kind: 'unknown', error: { status: 'FETCH_ERROR' }, known });
  const input = { name: 'Ann', username: 'ann', role: 'member' as const, domain };
  const end = await submitCreateMember({ ...common, createMember, input });
  expect(end.kind).toBe('unknown');
  expect(await waitForEnd(end)).toMatchObject({ kind: 'done', answer: { memberId: 'u_1' } });
});

// A single space counts as no address, since the text is trimmed, and there is no known one to
// fall back on. The second call answers with the trimmed address, and the third turns a request
// that was not sent into a message.
test('an invitation needs an address, and one that the service didn’t send has failed', async () => {
  const invite = (contactEmail: string, end: ChangeEnd) =>
    sendMemberInviteLink({
      memberId: 'mia',
      knownEmail: '',
      contactEmail,
      isCurrent: () => true,
      sendInvite: async () => end,
    });
  expect(await invite(' ', { kind: 'done' })).toMatchObject({ error: { kind: 'invalid' } });
  expect(await invite(' ann@example.com', { kind: 'done' })).toEqual({
    kind: 'done',
    answer: 'ann@example.com',
  });
  expect(await invite('ann@example.com', { kind: 'failed', ...notSent() })).toMatchObject({
    error: { message: 'Invitation was not sent. Please try again.' },
  });
});

// Byte 31 yields 9 wherever the choice is free, so the leading A supplies the letter. Byte 0
// yields A, so the 2 in second place supplies the digit.
test.each([
  [31, 'A999-9999-9999-9999'],
  [0, 'A2AA-AAAA-AAAA-AAAA'],
])('a one-time password has a letter and a digit for any random bytes (%i)', (byte, password) => {
  // The source of random bytes is an argument, which makes the result predictable here.
  expect(generateOneTimePassword((length) => new Uint8Array(length).fill(byte))).toBe(password);
});
