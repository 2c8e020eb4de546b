import { buildSignatureContent, resolveSignatureForAlias } from '@/addresses/signatures/signatures';
import type { AliasRecord, SignatureRecord } from '@/addresses/types';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import {
  findSignatureBlock,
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

/** What the choice of a signature depends on. */
export interface SignatureSource {
  selectedFromAddress: string;
  user: { address: string } | null | undefined;
  aliases: readonly AliasRecord[];
  signatures: readonly SignatureRecord[];
  signaturesEnabled: boolean;
}

/** The main address never counts as an alias: it is signed with the account's default. */
export function getAliasIdForFromAddress(
  from: { address: string } | null,
  profile: { address: string } | null | undefined,
  aliases: readonly AliasRecord[],
): string | null {
  if (!from?.address || !profile || from.address === profile.address) return null;
  return aliases.find(({ address }) => address === from.address)?.id ?? null;
}

/** One letter being written; another letter on the same screen starts anew. */
export const getComposerSignatureSessionKey = (params: SignatureSessionParams) =>
  JSON.stringify(
    [params.mode, params.replaceDraftId, params.mailboxId, params.replyToId, params.threadId].map(
      (value) => value ?? null,
    ),
  );

export const resolveSignature = ({
  selectedFromAddress,
  user,
  aliases,
  signatures,
  signaturesEnabled,
}: SignatureSource) =>
  resolveSignatureForAlias(
    signatures,
    getAliasIdForFromAddress({ address: selectedFromAddress }, user, aliases),
    signaturesEnabled,
  );

export interface SigningState {
  sessionKey: string;
  /** The user chose: nothing changes by itself any more. */
  isPicked: boolean;
  isSenderChanged: boolean;
  /** What the present signature was chosen for. */
  appliedKey: string | null;
}

export const startSigning = (sessionKey: string): SigningState => ({
  sessionKey,
  isPicked: false,
  isSenderChanged: false,
  appliedKey: null,
});

/**
 * Signs a new letter, and exchanges its signature when sender or signatures ask for another. One that the user has taken
 * away or written into is theirs, and so is all of a draft until it gets another sender.
 */
export function signMainPart(
  state: SigningState,
  html: string,
  mode: ComposerMode | undefined,
  source: SignatureSource,
): { state: SigningState; html: string } {
  const isDraft = mode === 'draft';
  // The text of a draft comes a moment after its screen.
  if (state.isPicked || (isDraft && html === COMPOSER_DEFAULT_HTML)) return { state, html };
  const signature = resolveSignature(source);
  const { selectedFromAddress, signaturesEnabled } = source;
  const { id, appendVorlixSignature } = signature;
  const appliedKey = JSON.stringify([selectedFromAddress, id, !!appendVorlixSignature, signaturesEnabled]);
  if (appliedKey === state.appliedKey) return { state, html };
  const isNew = state.appliedKey === null && !isDraft;
  const isExchanged = (!isDraft || state.isSenderChanged) && findSignatureBlock(html) !== null;
  return {
    state: { ...state, appliedKey },
    html: isNew || isExchanged ? insertComposerSignatureBlock(html, buildSignatureContent(signature)) : html,
  };
}

/** A new letter as its writer signs it. */
export const signFromStart = (
  html: string,
  mode: ComposerMode | undefined,
  source: SignatureSource,
): string => signMainPart(startSigning(''), html, mode, source).html;

export const signByHand = (html: string, signature: SignatureRecord | null) =>
  signature
    ? insertComposerSignatureBlock(html, buildSignatureContent(signature))
    : removeComposerSignatureBlock(html);
