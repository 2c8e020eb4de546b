import type { AliasRecord } from '../types';

/** An address that receives mail; its name before the at sign is its id. */
export const createAlias = (id: string, facts: Partial<AliasRecord> = {}) =>
  ({
    id,
    address: `${id}@vorlix.example`,
    active: true,
    addressType: 'regular-alias',
    ...facts,
  }) as AliasRecord;
