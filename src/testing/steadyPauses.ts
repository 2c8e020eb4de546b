import { deviceClock, retryClock } from '@/platform/clock';

/** In tests, pauses before another attempt are exactly as long as given. */
retryClock.after = deviceClock.after;
