/*
 * Builds the rules by which the signature form accepts a name and a content. The name is checked
 * against the other signatures as well as for its length, so the schema depends on the list it was
 * created with and has to be created again when that list changes.
 */
import { EMPTY_FIELD } from '@/auth/schemas/commonRules';
import { always, createFormSchema, maxLength, required, trimmed } from '@/auth/schemas/formSchema';
import type { SignatureRecord } from '../types';

export const SIGNATURE_NAME_MAX_LENGTH = 100;
export const SIGNATURE_CONTENT_MAX_LENGTH = 1000;

type NamedSignature = Pick<SignatureRecord, 'id' | 'name'>;

/**
 * Ignores case and outer spaces: " wORK" and "Work " both become "work".
 */
const toComparable = (name: string | null | undefined) => (name ?? '').trim().toLowerCase();

export function isDuplicateSignatureName(
  name: string,
  signatures: readonly NamedSignature[],
  excludeSignatureId?: string,
): boolean {
  // An empty name counts as no duplicate, even if a stored signature has an empty name too.
  const wanted = toComparable(name);
  return (
    wanted !== '' &&
    signatures.some(({ id, name: other }) => id !== excludeSignatureId && toComparable(other) === wanted)
  );
}

interface SignatureManageOptions {
  signatures?: readonly NamedSignature[];
  /** The signature being edited: it may keep its own name. */
  excludeSignatureId?: string;
}

export const createSignatureManageSchema = ({
  signatures = [],
  excludeSignatureId,
}: SignatureManageOptions) =>
  createFormSchema({
    name: always(
      ...trimmed(
        required(EMPTY_FIELD),
        maxLength(SIGNATURE_NAME_MAX_LENGTH, `Name must be at most ${SIGNATURE_NAME_MAX_LENGTH} characters`),
        {
          message: 'A signature with this name already exists',
          passes: (name) => !isDuplicateSignatureName(name, signatures, excludeSignatureId),
        },
      ),
    ),
    content: always(
      { message: 'Signature cannot be empty', passes: (text) => text.trim() !== '' },
      {
        message: `Signature must be at most ${SIGNATURE_CONTENT_MAX_LENGTH} characters`,
        // Only whitespace at the end is free, since the editor cuts it off before saving. Leading
        // whitespace is stored and therefore counts.
        passes: (text) => text.trimEnd().length <= SIGNATURE_CONTENT_MAX_LENGTH,
      },
    ),
  });
