import { resolveSignaturesEnabled } from '@/addresses/signatures/signatures';
import type { StoreState } from '@/store/state';
import type { SignatureSource } from './composerSignature';

/** Collects what the choice of a signature for this address depends on. */
export const getSignatureSource = (
  { user, alias, signature }: Pick<StoreState, 'user' | 'alias' | 'signature'>,
  selectedFromAddress: string,
): SignatureSource => ({
  selectedFromAddress,
  user: user.data,
  aliases: alias.data,
  signatures: signature.data,
  signaturesEnabled: resolveSignaturesEnabled(user.data?.signaturesEnabled),
});
