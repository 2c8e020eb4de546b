import { AnalyticsService } from './AnalyticsService';

export { AnalyticsService } from './AnalyticsService';
export { AnalyticsEvent } from './events';

/** The only instance. All parts of the application report to it. */
export const analytics = new AnalyticsService();
