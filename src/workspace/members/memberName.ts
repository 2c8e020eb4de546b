import type { WorkspaceMemberRecord } from '../types';

/** A member without a name is called by the address. */
export const getMemberDisplayName = ({
  fullName,
  domainAddress,
}: Pick<WorkspaceMemberRecord, 'fullName' | 'domainAddress'>): string => fullName?.trim() || domainAddress;
