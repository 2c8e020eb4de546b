import { VORLIX_LANDING_URL } from '@/deployment/hosts';
import type { SignatureRecord } from '../types';

/** The start of the link in the product footer, by which a footer is recognised. */
export const FOOTER_LINK_START = `${VORLIX_LANDING_URL}/`;

/** The product footer. */
export const VORLIX_SIGNATURE_HTML =
  `<p>Sent from&nbsp;🔒 <a href="${FOOTER_LINK_START}?utm_source=app_mail_signature" ` +
  'style="display:inline;color:#767BED;text-decoration:underline;">Vorlix&nbsp;Mail</a></p>';

export const BUILTIN_DEFAULT_SIGNATURE_ID = '__builtin_default_signature__';

/** Used if the account has no signature for an address and no default. */
export const BUILTIN_DEFAULT_SIGNATURE: SignatureRecord = {
  id: BUILTIN_DEFAULT_SIGNATURE_ID,
  name: 'Vorlix Mail signature',
  content: VORLIX_SIGNATURE_HTML,
  aliases: [],
  isDefault: false,
  appendVorlixSignature: false,
  created: '',
  updated: '',
};

export const SIGNATURES_LIMIT = 5;

export const getSignaturesLimitError = (count: number) =>
  `You've reached the limit of ${count} signature${count === 1 ? '' : 's'}. Delete a signature to create a new one.`;

export const SIGNATURE_ERRORS = { LIMIT: getSignaturesLimitError(SIGNATURES_LIMIT) };

/** Signatures are on unless the profile says `false`. */
export const resolveSignaturesEnabled = (value: boolean | null | undefined) => value !== false;

/** An address without a signature of its own gets the account's newest default. */
export function resolveSignatureForAlias(
  signatures: readonly SignatureRecord[],
  aliasId: string | null,
  isEnabled: boolean,
): SignatureRecord {
  if (!isEnabled) return BUILTIN_DEFAULT_SIGNATURE;
  const bound = aliasId ? signatures.find(({ aliases }) => aliases.includes(aliasId)) : undefined;
  if (bound) return bound;
  let newest: SignatureRecord | undefined;
  for (const signature of signatures) {
    if (signature.isDefault && (!newest || signature.updated > newest.updated)) newest = signature;
  }
  return newest ?? BUILTIN_DEFAULT_SIGNATURE;
}

export const buildSignatureContent = ({ content, appendVorlixSignature }: SignatureRecord) =>
  appendVorlixSignature ? content + VORLIX_SIGNATURE_HTML : content;
