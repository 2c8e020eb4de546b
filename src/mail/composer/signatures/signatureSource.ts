/*
 * Gathers from the store what the choice of a signature depends on, and compares two such results,
 * so that a selector can keep the earlier one.
 */
import { userSelectors } from '@/accounts/userSelectors';
import { getKnownAddresses, getKnownSetting, getKnownSignatures } from '@/addresses/known/known';
import type { StoreState } from '@/store/state';
import type { SignatureSource } from './composerSignature';

/** Collects what the choice of a signature for this address depends on. */
export function getSignatureSource(
  state: Pick<StoreState, 'user' | 'alias' | 'signature'>,
  selectedFromAddress: string,
): SignatureSource {
  const address = userSelectors.getMainAddress(state);
  return {
    selectedFromAddress,
    user: address ? { address } : null,
    aliases: getKnownAddresses(state),
    signatures: getKnownSignatures(state),
    signaturesEnabled: getKnownSetting(state, 'signaturesEnabled'),
  };
}

/**
 * getSignatureSource builds a new `user` object on each call, so only its address counts; the
 * other parts must be identical references.
 */
export const isSameSource = (one: SignatureSource, other: SignatureSource): boolean =>
  one.user?.address === other.user?.address &&
  (['selectedFromAddress', 'aliases', 'signatures', 'signaturesEnabled'] as const).every(
    (part) => one[part] === other[part],
  );
