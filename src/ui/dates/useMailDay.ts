import { useAsOfNow } from '../hooks';
import { getMailDay } from './mailTime';

/** Changes at midnight and with the time zone, so that rows show the right time or date. */
export const useMailDay = (): string => useAsOfNow(getMailDay);
