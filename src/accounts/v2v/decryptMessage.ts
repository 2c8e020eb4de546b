import { DECRYPTION_ERROR_PREFIX, decryptAES256CBC, decryptECIES, decryptECIESHex } from '../keys';
import type { UserProfile } from '../types';
import { canUnlockV2VKeys, getV2VPrivateKey } from './sessionKeys';

interface OwnAddress {
  address: string;
  derivePath: number;
}

interface Participant {
  address: string;
  /** The body's key, encrypted for this participant. */
  secret?: string;
}

/** The fields of a message that decryption needs. */
interface V2VMessage {
  from?: Participant;
  to?: Participant[];
  cc?: Participant[];
  bcc?: Participant[];
  text?: string;
  html?: string[] | string;
}

type Owner = Pick<UserProfile, 'address'> | null | undefined;

export function normalizeAddress(address: string | null | undefined): string {
  return address?.trim().toLowerCase() ?? '';
}

const toDerivePath = (derivePath: unknown): number => {
  const path = Number(derivePath);
  return Number.isFinite(path) ? path : 0;
};

export function getDerivePathByAddress(address: string, aliases: readonly OwnAddress[]): number {
  const wanted = normalizeAddress(address);
  return toDerivePath(aliases.find((alias) => normalizeAddress(alias.address) === wanted)?.derivePath);
}

const getRecipients = ({ to, cc, bcc }: V2VMessage): Participant[] => [
  ...(to ?? []),
  ...(cc ?? []),
  ...(bcc ?? []),
];

/** The derive path of the first of the user's addresses that the message was sent to. */
export function getV2VDerivePathForMessage(
  message: V2VMessage,
  user: Owner,
  aliases: readonly OwnAddress[],
): number {
  const pathByAddress = new Map<string, number>();
  if (user?.address) pathByAddress.set(normalizeAddress(user.address), 0);
  for (const { address, derivePath } of aliases) {
    pathByAddress.set(normalizeAddress(address), toDerivePath(derivePath));
  }
  for (const { address } of getRecipients(message)) {
    const path = pathByAddress.get(normalizeAddress(address));
    if (path !== undefined) return path;
  }
  return 0;
}

const isReadable = (text: string) => text !== '' && !text.includes('\ufffd');

function openWithSecret(content: string, secret: string): string {
  try {
    const text = decryptAES256CBC(content, secret);
    return isReadable(text) ? text : '';
  } catch {
    return '';
  }
}

/** Decrypts a body that was encrypted directly with the key of an address, without a secret. */
function openDirectly(content: string, privateKey: string): string {
  const text = decryptECIES(content, privateKey);
  return isReadable(text) && !text.startsWith(DECRYPTION_ERROR_PREFIX) ? text : '';
}

/** Decrypts the body's key. Senders may have encrypted it as text or as raw bytes, so both readings are returned. */
function unseal(secret: string, privateKey: string): string[] {
  const text = decryptECIES(secret, privateKey);
  return text.startsWith(DECRYPTION_ERROR_PREFIX) ? [] : [text, decryptECIESHex(secret, privateKey)];
}

const distinct = <Value>(values: readonly Value[]): Value[] => [...new Set(values)];
const distinctTexts = (texts: readonly (string | null | undefined)[]): string[] =>
  distinct(texts.filter((text): text is string => !!text));

/** The secrets to try: first those encrypted for the user, then all others of the message. */
function getSecrets(
  message: V2VMessage,
  given: string | null | undefined,
  own: ReadonlySet<string>,
): string[] {
  const recipients = getRecipients(message);
  const participants = message.from ? [message.from, ...recipients] : recipients;
  const isOwn = ({ address }: Participant) => own.has(normalizeAddress(address));
  return distinctTexts([
    given,
    ...recipients.filter(isOwn).map(({ secret }) => secret),
    ...participants.map(({ secret }) => secret),
  ]);
}

export interface V2VDecryptionInput {
  aliases: readonly OwnAddress[];
  /** The body that the caller has chosen. */
  content?: string | null;
  message: V2VMessage;
  password: string | null | undefined;
  phrases: string | null | undefined;
  /** The secret in the message's own `secret` field. */
  secret?: string | null;
  user: Owner;
}

/**
 * Returns the decrypted HTML, or '' if no key opens it. The service delivers secret and body in several forms, so each
 * of the user's keys is tried on all of them, the likeliest first.
 */
export function decryptV2VMessageForUser(input: V2VDecryptionInput): string {
  const { aliases, message, password, phrases, user } = input;
  if (!canUnlockV2VKeys(password, phrases)) return '';

  const html = Array.isArray(message.html) ? message.html.join('') : message.html;
  const contents = distinctTexts([input.content, message.text, html]);
  const own = new Set([user, ...aliases].map((owner) => normalizeAddress(owner?.address)).filter(Boolean));
  const secrets = getSecrets(message, input.secret, own);
  const paths = distinct([
    getV2VDerivePathForMessage(message, user, aliases),
    0,
    ...aliases.map((alias) => Number(alias.derivePath)).filter(Number.isFinite),
  ]);

  // Decrypting a secret is slow, so its result is shared by all bodies.
  const unsealed = new Map<string, string[]>();
  const openSealed = (content: string, secret: string, path: number): string => {
    const attempt = `${path} ${secret}`;
    const privateKey = getV2VPrivateKey(password, phrases, path);
    const keys = unsealed.get(attempt) ?? (privateKey ? unseal(secret, privateKey) : []);
    unsealed.set(attempt, keys);
    return keys.reduce((opened, key) => opened || openWithSecret(content, key), '');
  };
  const open = (content: string, path: number): string => {
    const privateKey = getV2VPrivateKey(password, phrases, path);
    return privateKey && openDirectly(content, privateKey);
  };

  function* attempts(): Generator<string> {
    for (const content of contents) {
      yield input.secret ? openSealed(content, input.secret, 0) : open(content, 0);
    }
    for (const content of contents) {
      for (const secret of secrets) for (const path of paths) yield openSealed(content, secret, path);
    }
    for (const content of contents) for (const path of paths) yield open(content, path);
  }
  for (const text of attempts()) if (text) return text;
  return '';
}
