/*
 * Holds one table with the analytics name, glyph and description of each encryption type, and
 * derives the list of types and the lookups from it. The `Record` type makes the compiler demand
 * an entry for each label, so a new label can't be left without a text or an icon.
 */
import type { EncryptionTypeLabel } from '@/mail/outbox/types';
import type { GlyphName } from '@/ui/icons';

interface EncryptionTypeConfig {
  /**
   * The name for analytics is separate from the label, so rewording a label needn't change it.
   */
  analyticsMethod: string;
  glyph: GlyphName;
  description: string;
}

/** In the order in which the sheets list them. */
export const ENCRYPTION_TYPE_CONFIG: Readonly<Record<EncryptionTypeLabel, EncryptionTypeConfig>> = {
  'Encrypt by password': {
    analyticsMethod: 'password',
    glyph: 'key',
    description:
      'Send secure, password-protected messages to any email address, including non-Vorlix Mail accounts. These messages are self-destructing and will automatically become unreadable after the expiration period (28 days by default).',
  },
  'Vorlix encryption': {
    analyticsMethod: 'vorlix',
    glyph: 'shield-check',
    description:
      "The most private and secure way to send emails. With Vorlix Encryption, messages are encrypted directly on your device and remain protected until they are decrypted on the recipient's device. This feature is exclusively available for communication between Vorlix Mail users.",
  },
  'Standard encryption': {
    analyticsMethod: 'standard',
    glyph: 'envelope',
    description:
      'Vorlix Mail ensures secure communication by using TLS encryption, protecting your messages during transmission between servers. This prevents tampering and safeguards your emails from being leaked.',
  },
};

/**
 * `Object.keys` returns these keys in the order in which they are written, so moving an entry
 * above reorders the sheets. The cast is needed because its result is typed as `string[]`.
 */
export const ENCRYPTION_TYPES = Object.keys(ENCRYPTION_TYPE_CONFIG) as EncryptionTypeLabel[];

export const getEncryptionTypeConfig = (label: EncryptionTypeLabel) => ENCRYPTION_TYPE_CONFIG[label];

export const getEncryptionAnalyticsMethod = (label: EncryptionTypeLabel): string =>
  ENCRYPTION_TYPE_CONFIG[label].analyticsMethod;
