/*
 * Encrypts the body of a letter once with a fresh secret, and then encrypts that secret separately
 * with the public key of each recipient. The sender gets the secret too, sealed with a key derived
 * from their seed phrase, unless they are among the recipients.
 */
import {
  encryptAES256CBC,
  encryptECIES,
  encryptSecretECIES,
  generateSecretKey,
  generateWallet,
} from '@/accounts/keys';
import { getDerivePathByAddress, normalizeAddress } from '@/accounts/v2v';
import type { AliasRecord } from '@/addresses/types';
import type { SealedRecipient } from '../requests/wireTypes';
import type { RecipientKeyEntry } from './recipientKeys';
import type { RecipientField } from './sendForm';

export interface V2VEnvelope extends Record<RecipientField, SealedRecipient[]> {
  fromSecret: string;
  /** The encrypted body. */
  text: string;
}

interface V2VEnvelopeInput {
  html: string;
  seedPhrase: string;
  fromAddress: string;
  aliases: readonly Pick<AliasRecord, 'address' | 'derivePath'>[];
  fields: Record<RecipientField, RecipientKeyEntry[]>;
}

/** A phone encrypts about ten keys in a second. After each of them it gets time to react to the user. */
const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 0));

/** Throws if the phrase or a recipient's key isn't valid. */
export async function buildV2VEnvelope(input: V2VEnvelopeInput): Promise<V2VEnvelope> {
  const { html, seedPhrase, fromAddress, aliases, fields } = input;
  const ownKey = generateWallet(seedPhrase, getDerivePathByAddress(fromAddress, aliases));
  const secret = generateSecretKey();

  // Takes the entries one after another and keeps their order. The public key is split off, so it
  // doesn't end up in the sealed entry.
  const seal = async (entries: readonly RecipientKeyEntry[]): Promise<SealedRecipient[]> => {
    const sealed: SealedRecipient[] = [];
    for (const { publicKey, ...recipient } of entries) {
      sealed.push({ ...recipient, secret: encryptECIES(secret, publicKey) });
      await pause();
    }
    return sealed;
  };
  const to = await seal(fields.to);
  const cc = await seal(fields.cc);
  const bcc = await seal(fields.bcc);

  const sender = normalizeAddress(fromAddress);
  // Someone who writes to themselves already has a sealed secret, and that one is used again. Both
  // sides are normalized, so another spelling of the same address can match too.
  const own = [...to, ...cc, ...bcc].find(({ address }) => normalizeAddress(address) === sender);
  const fromSecret = own?.secret ?? encryptSecretECIES(secret, ownKey.publicKey);
  return { fromSecret, to, cc, bcc, text: encryptAES256CBC(html, secret) };
}
