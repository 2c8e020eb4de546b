/*
 * Translates the encryption label that the user sees into its wire value; standard encryption has
 * none and yields null.
 */
import type { EncryptionTypeLabel, WireEncryptionType } from './types';

const WIRE_TYPES: Readonly<Record<EncryptionTypeLabel, WireEncryptionType | null>> = {
  'Encrypt by password': 'password',
  'Vorlix encryption': 'v2v',
  'Standard encryption': null,
};

export const toWireEncryptionType = (label: EncryptionTypeLabel): WireEncryptionType | null =>
  WIRE_TYPES[label];
