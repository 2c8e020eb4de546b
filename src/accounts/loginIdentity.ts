import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';

/** The fields that name the account in sign-in requests. */
export type LoginIdentity = { isEnterprise: true; email: string } | { isEnterprise: false; username: string };

/** The fields that name the account in recovery requests and in actions signed with the seed phrase. */
export type RecoveryIdentity = { username: string } | { address: string };

/** The service's error if a recovery request was signed with another account's key. */
export const RECOVERY_API_ERRORS = { invalidSignature: 'Invalid signature' } as const;

export const RECOVERY_FORM_ERRORS = {
  invalidSeedPhrase: 'The Seed Phrase is invalid. Please try again',
} as const;

/** Whether this is the service's own domain or one of its subdomains. */
export function isDefaultMailDomain(domain: string): boolean {
  const name = domain.trim().toLowerCase();
  return name === APP_PRODUCTION_HOSTNAME || name.endsWith(`.${APP_PRODUCTION_HOSTNAME}`);
}

/**
 * Accounts on the service's own domain sign in with the user name alone. Members of an organisation use their whole
 * address.
 */
export function normalizeLoginInput(login: string | null | undefined): string {
  const text = login?.trim().toLowerCase() ?? '';
  const at = text.indexOf('@');
  return at >= 0 && isDefaultMailDomain(text.slice(at + 1)) ? text.slice(0, at) : text;
}

export function resolveLoginIdentity(login: string | null | undefined): LoginIdentity {
  const name = normalizeLoginInput(login);
  return name.includes('@') ? { isEnterprise: true, email: name } : { isEnterprise: false, username: name };
}

export function resolveRecoveryIdentity(login: string | null | undefined): RecoveryIdentity {
  const identity = resolveLoginIdentity(login);
  return identity.isEnterprise ? { address: identity.email } : { username: identity.username };
}

export function resolveProfileRecoveryIdentity(profile: {
  address: string;
  isEnterprise: boolean;
}): RecoveryIdentity {
  const address = profile.address.trim().toLowerCase();
  return profile.isEnterprise ? { address } : { username: address.replace(/@.*/s, '') };
}

/** The text that stands for the account in messages signed with its main key. */
export function getRecoverySigningValue(identity: RecoveryIdentity): string {
  return 'username' in identity ? identity.username : identity.address;
}

/** The address under which a password manager saves the account. Empty if there is no login. */
export function getCredentialName(login: string): string {
  return login === '' || login.includes('@') ? login : `${login}@${APP_PRODUCTION_HOSTNAME}`;
}
