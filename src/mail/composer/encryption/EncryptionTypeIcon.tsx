/*
 * Draws the glyph that the configuration assigns to an encryption type and passes size, colour and
 * other properties on, with `name` excluded from what callers may set.
 */
import type { ComponentProps } from 'react';
import type { EncryptionTypeLabel } from '@/mail/outbox/types';
import { Glyph } from '@/ui/icons';
import { getEncryptionTypeConfig } from './encryptionTypes';

interface EncryptionTypeIconProps extends Omit<ComponentProps<typeof Glyph>, 'name'> {
  type: EncryptionTypeLabel;
}

export function EncryptionTypeIcon({ type, ...drawing }: EncryptionTypeIconProps) {
  return <Glyph name={getEncryptionTypeConfig(type).glyph} {...drawing} />;
}
