import { useAsOfNow } from '@/ui/hooks';
import { getMailDay } from './mailTime';

/** The day by which rows tell when their mail came. */
export const useMailDay = (): string => useAsOfNow(getMailDay);
