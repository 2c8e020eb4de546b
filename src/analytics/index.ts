import { AnalyticsService } from './AnalyticsService';

export { AnalyticsService } from './AnalyticsService';
export { AnalyticsEvent } from './events';

/** The one service that everybody reports to. */
export const analytics = new AnalyticsService();
