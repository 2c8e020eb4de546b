import type { AliasRecord } from '../types';

/** A receiving address; its id is the part before the at sign. */
export const createAlias = (id: string, facts: Partial<AliasRecord> = {}) =>
  ({
    id,
    address: `${id}@vorlix.example`,
    active: true,
    addressType: 'regular-alias',
    ...facts,
  }) as AliasRecord;
