import { buildSignatureContent, resolveSignatureForAlias } from '@/addresses/signatures/signatures';
import type { AliasRecord, SignatureRecord } from '@/addresses/types';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import {
  findSignatureBlock,
  getComposerSignatureBlockContent,
  insertComposerSignatureBlock,
  removeComposerSignatureBlock,
} from '@/mail/outbox/html/signatureBlock';
import type { ComposerMode } from '@/mail/routeParams';

export interface SignatureSessionParams {
  mode?: ComposerMode;
  replaceDraftId?: string;
  mailboxId?: string;
  replyToId?: string;
  threadId?: string;
}

export interface SignatureSource {
  selectedFromAddress: string;
  /** The draft was stored under this address while it wasn't known which one the letter leaves from. */
  interimFromAddress?: string;
  user: { address: string } | null | undefined;
  /** What isn't known yet is null. */
  aliases: readonly AliasRecord[] | null;
  signatures: readonly SignatureRecord[] | null;
  signaturesEnabled: boolean | null;
}

/** The main address is never treated as an alias: it gets the account's default signature. */
export function getAliasIdForFromAddress(
  from: { address: string } | null,
  profile: { address: string } | null | undefined,
  aliases: readonly AliasRecord[],
): string | null {
  if (!from?.address || !profile || from.address === profile.address) return null;
  return aliases.find(({ address }) => address === from.address)?.id ?? null;
}

/** Identifies the letter that is being written. Another letter on the same screen gets its signature anew. */
export const getComposerSignatureSessionKey = (params: SignatureSessionParams) =>
  JSON.stringify(
    [params.mode, params.replaceDraftId, params.mailboxId, params.replyToId, params.threadId].map(
      (value) => value ?? null,
    ),
  );

/** Null while the sender's signature isn't known. */
export function resolveSignature({
  selectedFromAddress,
  user,
  aliases,
  signatures,
  signaturesEnabled,
}: SignatureSource): SignatureRecord | null {
  if (signaturesEnabled === false) return resolveSignatureForAlias([], null, false);
  const isMain = selectedFromAddress === user?.address;
  if (signaturesEnabled === null || !signatures || !(aliases || isMain)) return null;
  const aliasId = getAliasIdForFromAddress({ address: selectedFromAddress }, user, aliases ?? []);
  return resolveSignatureForAlias(signatures, aliasId, true);
}

const readText = (html: string) =>
  html
    .replace(/<[^<>]*>/g, ' ')
    .replace(/&nbsp;/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

/** Compares the visible text, because the browser may write the same markup differently. */
export const showsSignature = (content: string, signature: SignatureRecord): boolean =>
  readText(buildSignatureContent(signature)) === readText(content);

/** Whether the letter still has the signature of its interim sender, which the user hasn't chosen. */
function isSignedInInterim(html: string, { interimFromAddress: interim, ...source }: SignatureSource) {
  if (!interim || interim === source.selectedFromAddress) return false;
  const signature = resolveSignature({ ...source, selectedFromAddress: interim });
  return !!signature && showsSignature(getComposerSignatureBlockContent(html) ?? '', signature);
}

export interface SigningState {
  sessionKey: string;
  /** The user has chosen a signature, so the application doesn't change it any more. */
  isPicked: boolean;
  isSenderChanged: boolean;
  /** The sender and signatures for which the present signature was chosen. */
  appliedKey: string | null;
}

export const startSigning = (sessionKey: string): SigningState => ({
  sessionKey,
  isPicked: false,
  isSenderChanged: false,
  appliedKey: null,
});

/**
 * Adds a signature to a new letter, and replaces it when the sender or the signatures change. A signature that the user
 * has removed or edited is left alone. A draft keeps its signature until the user changes the sender, or until the
 * interim sender is replaced.
 */
export function signMainPart(
  state: SigningState,
  html: string,
  mode: ComposerMode | undefined,
  source: SignatureSource,
): { state: SigningState; html: string } {
  const isDraft = mode === 'draft';
  // A draft's text is filled in a moment after the screen opens.
  if (state.isPicked || (isDraft && html === COMPOSER_DEFAULT_HTML)) return { state, html };
  const signature = resolveSignature(source);
  if (!signature) return { state, html };
  const { selectedFromAddress, signaturesEnabled } = source;
  const { id, appendVorlixSignature } = signature;
  const appliedKey = JSON.stringify([selectedFromAddress, id, !!appendVorlixSignature, signaturesEnabled]);
  if (appliedKey === state.appliedKey) return { state, html };
  const isNew = state.appliedKey === null && !isDraft;
  const isExchanged =
    (!isDraft || state.isSenderChanged || isSignedInInterim(html, source)) &&
    findSignatureBlock(html) !== null;
  return {
    state: { ...state, appliedKey },
    html: isNew || isExchanged ? insertComposerSignatureBlock(html, buildSignatureContent(signature)) : html,
  };
}

/** The text of a new letter, with the signature of its sender. */
export const signFromStart = (
  html: string,
  mode: ComposerMode | undefined,
  source: SignatureSource,
): string => signMainPart(startSigning(''), html, mode, source).html;

export const signByHand = (html: string, signature: SignatureRecord | null) =>
  signature
    ? insertComposerSignatureBlock(html, buildSignatureContent(signature))
    : removeComposerSignatureBlock(html);
