import type { WireEncryptionType } from '@/mail/records';
import type { EncryptionTypeLabel } from '../types';

const WIRE_TYPES: Readonly<Record<EncryptionTypeLabel, WireEncryptionType | null>> = {
  'Encrypt by password': 'password',
  'Vorlix encryption': 'v2v',
  'Standard encryption': null,
};

/** As the service names it; null for mail without encryption of its own. */
export const toWireEncryptionType = (label: EncryptionTypeLabel): WireEncryptionType | null =>
  WIRE_TYPES[label];
