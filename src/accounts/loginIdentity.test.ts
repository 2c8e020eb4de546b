/*
 * Checks how a typed login becomes either a bare user name or a member's whole address, and that
 * sign-in, recovery and signing agree on it.
 */
import { expect, test } from 'vitest';
import {
  getRecoverySigningValue,
  normalizeLoginInput,
  resolveLoginIdentity,
  resolveProfileRecoveryIdentity,
  resolveRecoveryIdentity,
} from './loginIdentity';

test.each([
  [' Alice ', 'alice'],
  ['alice@VORLIX.example', 'alice'],
  ['alice@eu.vorlix.example', 'alice'],
  ['alice@evil-vorlix.example', 'alice@evil-vorlix.example'],
  ['Mia@Acme.example', 'mia@acme.example'],
  ['alice@', 'alice@'],
  ['alice@x@vorlix.example', 'alice@x@vorlix.example'],
  ['', ''],
  [undefined, ''],
])('the login "%s" reads "%s"', (login, name) => {
  const isMember = name.includes('@');
  expect(normalizeLoginInput(login)).toBe(name);
  expect(resolveLoginIdentity(login)).toEqual(
    isMember ? { isEnterprise: true, email: name } : { isEnterprise: false, username: name },
  );
  const identity = resolveRecoveryIdentity(login);
  expect(identity).toEqual(isMember ? { address: name } : { username: name });
  expect(getRecoverySigningValue(identity)).toBe(name);
});

// Here the profile's flag decides, not the domain: a non-member loses even a foreign one.
test.each([
  [' Mia@acme.example', true, { address: 'mia@acme.example' }],
  ['alice@elsewhere.example', false, { username: 'alice' }],
  ['alice', false, { username: 'alice' }],
])('the profile address "%s" (member: %s)', (address, isEnterprise, identity) => {
  expect(resolveProfileRecoveryIdentity({ address, isEnterprise })).toEqual(identity);
});
