import type { ProfileSwitch } from '@/accounts/profileSwitches';
import { userSelectors } from '@/accounts/userSelectors';
import type { StoreState } from '@/store/state';
import { areAddressesKnown } from '../aliases/awaitAddresses';
import { resolveSignaturesEnabled } from '../signatures/signatures';
import type { AliasRecord, SignatureRecord } from '../types';
import { type AccountMemory, type FormerAddress, recall } from './accountMemory';

/**
 * What is known of the account on screen. After a start, until the service answers, this is what it said last. Then an
 * address may be missing because another device has created it since. Only the service's answer tells that an address is
 * deleted or deactivated, or that a setting is off.
 */

type Account = Pick<StoreState, 'user'>;
type WithAddresses = Pick<StoreState, 'user' | 'alias'>;

const recallAccount = (state: Account): AccountMemory => recall(userSelectors.getMailOwnerId(state));

/** Null if this device has never read them. */
export const getKnownAddresses = (state: WithAddresses): readonly AliasRecord[] | null =>
  areAddressesKnown(state.alias.data) ? state.alias.data : (recallAccount(state).addresses ?? null);

/** Whether the service has listed the addresses since the start: one that is missing isn't the account's. */
export const areAddressesCertain = ({ alias }: Pick<StoreState, 'alias'>): boolean =>
  areAddressesKnown(alias.data);

/** Deleted addresses, as far as this device has seen them. */
export const getFormerAddresses = (state: Account): readonly FormerAddress[] =>
  recallAccount(state).formerAddresses;

/** All aliases that the user has or had. Mail may be sealed for any of them. */
export const listKeyOwners = (state: WithAddresses): readonly FormerAddress[] => [
  ...(getKnownAddresses(state) ?? []),
  ...getFormerAddresses(state),
];

/** The addresses of all messages that the user has written. */
export const listOwnAddresses = (state: WithAddresses): string[] =>
  listKeyOwners(state)
    .map(({ address }) => address)
    .concat(userSelectors.getMainAddress(state) ?? []);

/** Null if this device has never read them. */
export const getKnownSignatures = (
  state: Pick<StoreState, 'user' | 'signature'>,
): readonly SignatureRecord[] | null =>
  state.signature.isRead ? state.signature.data : (recallAccount(state).signatures ?? null);

/** Null while it isn't known. */
export function getKnownSetting(state: Account, name: ProfileSwitch): boolean | null {
  const { data: profile } = state.user;
  if (!profile) return recallAccount(state).settings?.[name] ? true : null;
  return name === 'signaturesEnabled' ? resolveSignaturesEnabled(profile[name]) : profile[name] === true;
}
