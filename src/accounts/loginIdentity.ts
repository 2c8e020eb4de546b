import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';

/** Spread into sign-in bodies as it is. */
export type LoginIdentity = { isEnterprise: true; email: string } | { isEnterprise: false; username: string };

/** Names the account of a recovery request or of a seed-signed action; spread into the body as it is. */
export type RecoveryIdentity = { username: string } | { address: string };

/** What the service says when the signature of a recovery request is not of the account's key. */
export const RECOVERY_API_ERRORS = { invalidSignature: 'Invalid signature' } as const;

export const RECOVERY_FORM_ERRORS = {
  invalidSeedPhrase: 'The Seed Phrase is invalid. Please try again',
} as const;

/** Subdomains count as well. */
export function isDefaultMailDomain(domain: string): boolean {
  const name = domain.trim().toLowerCase();
  return name === APP_PRODUCTION_HOSTNAME || name.endsWith(`.${APP_PRODUCTION_HOSTNAME}`);
}

/** People of the service's own domain are known by their bare user name, members by their whole address. */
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

/** The account's piece of every message that the seed's main key signs. */
export function getRecoverySigningValue(identity: RecoveryIdentity): string {
  return 'username' in identity ? identity.username : identity.address;
}

/** The address under which a password manager keeps the account; empty without a login. */
export function getCredentialName(login: string): string {
  return login === '' || login.includes('@') ? login : `${login}@${APP_PRODUCTION_HOSTNAME}`;
}
