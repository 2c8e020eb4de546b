import type { ApiError } from '@/api/types';

/** What the service says of its refusal; nothing when it never answered. */
export function getServiceText(failure: unknown): string | undefined {
  const { data } = failure as Partial<ApiError>;
  return data?.message || data?.error || undefined;
}
