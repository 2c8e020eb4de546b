import type { ComponentProps } from 'react';
import { Glyph } from '@/ui/icons';
import type { EncryptionTypeLabel } from '../types';
import { getEncryptionTypeConfig } from './encryptionTypes';

interface EncryptionTypeIconProps extends Omit<ComponentProps<typeof Glyph>, 'name'> {
  type: EncryptionTypeLabel;
}

export function EncryptionTypeIcon({ type, ...drawing }: EncryptionTypeIconProps) {
  return <Glyph name={getEncryptionTypeConfig(type).glyph} {...drawing} />;
}
