import type { StoreState } from '@/store/state';

/** The user's id for analytics events. `AnalyticsService` removes it before it sends them. */
export const getWriterId = ({ user }: Pick<StoreState, 'user'>): string =>
  user.data?.id || user.data?.address || 'anonymous';
