/*
 * Builds the two views of a member that the API returns: a short one for lists and a full one that
 * extends it.
 */
import { mainAddress, usedStorage } from '../../world/users';
import type { Member } from '../../world/workspaces';

export function toListedMember(member: Member) {
  return {
    id: member.id,
    fullName: member.name,
    domainAddress: mainAddress(member).address,
    domainRole: member.membership.role,
    usedStorage: usedStorage(member),
    deleted: member.membership.deleted,
  };
}

/**
 * Gives `null` if neither kind of factor is set up, and `both` for TOTP with at least one key.
 */
function secondFactorType({ secondFactor }: Member): string | null {
  const hasKeys = secondFactor.securityKeys.length > 0;
  if (secondFactor.totp) return hasKeys ? 'both' : 'totp';
  return hasKeys ? 'webauthn' : null;
}

/**
 * `purgeAt` and `contactAddress` are left out when they are not set, not sent as `null`. The
 * aliases skip the main address, which is already there as `domainAddress`.
 */
export function toMember(member: Member) {
  const { membership, addresses, secondFactor } = member;
  return {
    ...toListedMember(member),
    ...(membership.purgeAt !== null && { purgeAt: new Date(membership.purgeAt).toISOString() }),
    ...(membership.contactAddress && { contactAddress: membership.contactAddress }),
    aliases: addresses
      .filter((address) => !address.main)
      .map(({ id, name, address, active }) => ({ id, name, address, active })),
    signInLocked: membership.signInLocked,
    needChangePassword: membership.needChangePassword,
    configuredSecondFactorType: secondFactorType(member),
    webauthnKeys: secondFactor.securityKeys,
  };
}
