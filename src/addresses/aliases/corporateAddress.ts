import { isDefaultMailDomain } from '@/accounts/loginIdentity';
import type { ApiError } from '@/api/types';

export const CORPORATE_LOCAL_PART_MAX_LENGTH = 30;

const LOCAL_PART_RULES: readonly [fails: (localPart: string) => boolean, message: string][] = [
  [(text) => text === '', 'Email is required!'],
  [(text) => text.length > CORPORATE_LOCAL_PART_MAX_LENGTH, 'Username must be 30 characters or fewer'],
  [(text) => /[^a-z0-9.]/.test(text), 'Please use only letters, digits and dot symbol “.”'],
  [(text) => text.includes('..'), 'Username cannot contain consecutive periods'],
  [(text) => /^\.|\.$/.test(text), "Username can't contain period as first or last symbol"],
  [(text) => /^[^a-z]$/.test(text), 'A one-character address must be a letter'],
  [(text) => !/[a-z]/.test(text), 'Username must contain at least one letter'],
];

/** What is wrong with the local part of a new address in an organisation's own domain, or null. */
export function getCorporateLocalPartError(localPart: string | null | undefined): string | null {
  return LOCAL_PART_RULES.find(([fails]) => fails(localPart ?? ''))?.[1] ?? null;
}

export function getCorporateAddressAvailabilityError(
  failure: Pick<ApiError, 'status'> | null | undefined,
): string | null {
  if (failure?.status === 409) return 'This address is already taken';
  return failure?.status === 400 ? 'This address is not valid' : null;
}

/** Cuts the service's own domain from an address; any other address stays whole. */
export function removeDomenFromAddress(text: string): string {
  return text.replace(/@([^\s@,;<>]+)/g, (tail, domain: string) => (isDefaultMailDomain(domain) ? '' : tail));
}

/** The host name behind the first at sign that has one. */
export function getDomenFromAddress(text: string): string {
  return /@([a-z0-9.-]+\.[a-z]{2,})/i.exec(text)?.[1] ?? '';
}
