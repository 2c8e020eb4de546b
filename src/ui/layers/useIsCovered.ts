import { useAppSelector } from '@/store/hooks';
import { isCovered } from './covers';

/** Whether a page lies over the whole application, such as the lock: then nothing below may be reached. */
export function useIsCovered(): boolean {
  return useAppSelector(isCovered);
}
