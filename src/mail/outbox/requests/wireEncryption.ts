import type { WireEncryptionType } from '@/mail/records';
import type { EncryptionTypeLabel } from '../types';

const WIRE_TYPES: Readonly<Record<EncryptionTypeLabel, WireEncryptionType | null>> = {
  'Encrypt by password': 'password',
  'Vorlix encryption': 'v2v',
  'Standard encryption': null,
};

/** The service's name for the encryption. Null for "Standard encryption". */
export const toWireEncryptionType = (label: EncryptionTypeLabel): WireEncryptionType | null =>
  WIRE_TYPES[label];
