/*
 * Pins which complaint a corporate local part gets, which refusals of the service become a
 * message, and how domains are cut from or found in a text.
 */
import { expect, test } from 'vitest';
import {
  getCorporateAddressAvailabilityError,
  getCorporateLocalPartError,
  getDomenFromAddress,
  removeDomenFromAddress,
} from './corporateAddress';

// The first failing rule gives the message, so a row may break several: "." is also a single
// character that is no letter, but the period rule comes earlier. "Anna" fails on its capital
// because nothing is lowercased here.
test.each([
  ['a', null],
  ['a'.repeat(30), null],
  [undefined, 'Email is required!'],
  ['A'.repeat(31), 'Username must be 30 characters or fewer'],
  ['Anna', 'Please use only letters, digits and dot symbol “.”'],
  ['a-b', 'Please use only letters, digits and dot symbol “.”'],
  ['ab..c', 'Username cannot contain consecutive periods'],
  ['.', "Username can't contain period as first or last symbol"],
  ['ab.', "Username can't contain period as first or last symbol"],
  ['7', 'A one-character address must be a letter'],
  ['1.2', 'Username must contain at least one letter'],
])('the local part "%s": %s', (localPart, message) => {
  expect(getCorporateLocalPartError(localPart)).toBe(message);
});

// Null here means only that the failure says nothing about the address itself.
test.each([
  [{ status: 409 }, 'This address is already taken'],
  [{ status: 400 }, 'This address is not valid'],
  [{ status: 500 }, null],
  [{ status: 'FETCH_ERROR' } as const, null],
  [undefined, null],
])('the availability failure %o: %s', (failure, message) => {
  expect(getCorporateAddressAvailabilityError(failure)).toBe(message);
});

// The whole domain counts: a subdomain is cut as well, a name that merely ends alike stays.
test.each([
  ['bob@vorlix.example', 'bob'],
  ['bob@eu.vorlix.example', 'bob'],
  ['bob@vorlix.example, eve@vorlix.example', 'bob, eve'],
  ['bob@evil-vorlix.example', 'bob@evil-vorlix.example'],
  ['bob@vorlix.example.evil.example', 'bob@vorlix.example.evil.example'],
  ['bob', 'bob'],
])('"%s" without the own domain is "%s"', (text, rest) => expect(removeDomenFromAddress(text)).toBe(rest));

// "x.c" has too short an ending, and an at sign followed by a space is passed over.
test.each([
  ['bob', ''],
  ['bob@x.c', ''],
  ['bob@mail.Acme.example', 'mail.Acme.example'],
  ['@ bob@acme.example>', 'acme.example'],
])('the domain in "%s" is "%s"', (text, domain) => expect(getDomenFromAddress(text)).toBe(domain));
