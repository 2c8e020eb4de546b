import { useAppSelector } from '@/store/hooks';
import { isCovered } from './covers';

/** Whether a page such as the lock page covers the whole application. Nothing below it may be reached. */
export function useIsCovered(): boolean {
  return useAppSelector(isCovered);
}
