/**
 * Converts a member's bytes to gigabytes, measures them against the limit and formats both. Share
 * and state come from the rounded figure, so they agree with the numbers shown.
 */
export const BYTES_IN_GB = 1_073_741_824;
/** Above this share of the limit a member's storage is marked. */
export const STORAGE_WARNING_RATIO = 0.9;

export interface MemberStorageUsage {
  usedGb: number;
  limitGb: number | null;
  /** At most 100. */
  percent: number;
  state: 'normal' | 'warning' | 'full';
}

type Limit = number | null | undefined;

/**
 * Zero, negative and absent limits all mean that there is none.
 */
const asLimit = (limitGb: Limit): number | null => (limitGb && limitGb > 0 ? limitGb : null);

/** Rounded to two decimals. */
export function bytesToStorageGb(bytes: unknown): number {
  // Anything but a positive, finite number counts as nothing used.
  if (typeof bytes !== 'number' || !Number.isFinite(bytes) || bytes <= 0) return 0;
  return Math.round((bytes / BYTES_IN_GB) * 100) / 100;
}

export function getMemberStorageUsage(member: {
  usedBytes: unknown;
  limitGb: Limit;
  isDeleted?: boolean;
}): MemberStorageUsage {
  const usedGb = bytesToStorageGb(member.usedBytes);
  const limitGb = asLimit(member.limitGb);
  if (limitGb === null) return { usedGb, limitGb, percent: 0, state: 'normal' };
  const ratio = usedGb / limitGb;
  // A deleted member keeps the percentage but is never marked.
  const isWarned = ratio >= STORAGE_WARNING_RATIO && !member.isDeleted;
  // With a limit of 10, 9 GB give 90 and a warning; 12 GB give 100 and full.
  return {
    usedGb,
    limitGb,
    percent: Math.min(100, ratio * 100),
    state: isWarned ? (ratio >= 1 ? 'full' : 'warning') : 'normal',
  };
}

export const formatMemberStorageUsage = ({
  usedGb,
  limitGb,
}: Pick<MemberStorageUsage, 'usedGb' | 'limitGb'>): string =>
  limitGb === null ? `${usedGb} GB` : `${usedGb} / ${limitGb} GB`;

export const formatMemberStorage = (usedBytes: unknown, limitGb: Limit): string =>
  formatMemberStorageUsage({ usedGb: bytesToStorageGb(usedBytes), limitGb: asLimit(limitGb) });
