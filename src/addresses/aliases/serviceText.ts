import type { ApiError } from '@/api/types';

/** The service's own text for a refusal; undefined if it gave none or never answered. */
export function getServiceText(failure: unknown): string | undefined {
  const { data } = failure as Partial<ApiError>;
  return data?.message || data?.error || undefined;
}
