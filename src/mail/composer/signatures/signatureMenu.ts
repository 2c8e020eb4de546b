/*
 * Builds the entries of the composer's signature menu and marks the one that the letter now has.
 * The letter's signature block is matched by its content against the stored signatures and the
 * built-in one.
 */
import { BUILTIN_DEFAULT_SIGNATURE, buildSignatureContent } from '@/addresses/signatures/signatures';
import type { SignatureRecord } from '@/addresses/types';
import { getComposerSignatureBlockContent } from '@/mail/outbox/html/signatureBlock';
import { resolveSignature, type SignatureSource, showsSignature } from './composerSignature';

export const NO_SIGNATURE_ID = '__no_signature__';

export interface SignatureMenuOption {
  id: string;
  label: string;
  /** null removes the signature. */
  signature: SignatureRecord | null;
  isActive: boolean;
}

function toOption(signature: SignatureRecord) {
  const name = signature.name || 'Signature';
  return { id: signature.id, label: signature.isDefault ? `${name} (Default)` : name, signature };
}

function findActiveId(html: string, source: SignatureSource): string {
  const content = getComposerSignatureBlockContent(html);
  if (content === null) return NO_SIGNATURE_ID;
  const offered = [...(source.signatures ?? []), BUILTIN_DEFAULT_SIGNATURE];
  // Equal markup wins over equal visible text, so signatures that read the same are told apart
  // until the editor rewrites the block.
  const same =
    offered.find((signature) => buildSignatureContent(signature) === content) ??
    offered.find((signature) => showsSignature(content, signature));
  // A block that matches nothing, such as a deleted signature, marks the one the sender would get;
  // while that is unknown, "No signature" is marked.
  return (same ?? resolveSignature(source))?.id ?? NO_SIGNATURE_ID;
}

export function buildComposerSignatureMenuOptions({
  html,
  ...source
}: SignatureSource & { html: string }): SignatureMenuOption[] {
  const signatures = source.signatures ?? [];
  const activeId = findActiveId(html, source);
  return [
    { id: NO_SIGNATURE_ID, label: 'No signature', signature: null },
    ...signatures.filter(({ isDefault }) => isDefault).map(toOption),
    ...signatures.filter(({ isDefault }) => !isDefault).map(toOption),
    toOption(BUILTIN_DEFAULT_SIGNATURE),
  ].map((option) => ({ ...option, isActive: option.id === activeId }));
}
