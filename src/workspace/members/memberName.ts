import type { WorkspaceMemberRecord } from '../types';

/** Whoever has no name goes by the address. */
export const getMemberDisplayName = ({
  fullName,
  domainAddress,
}: Pick<WorkspaceMemberRecord, 'fullName' | 'domainAddress'>): string => fullName?.trim() || domainAddress;
