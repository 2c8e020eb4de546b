import { securitySelectors } from '@/auth/lock/securitySelectors';
import { useAppSelector } from '@/store/hooks';

/** Whether the lock page or a required update covers the application: then nothing below may be reached. */
export function useIsCovered(): boolean {
  return useAppSelector((state) => {
    const { isOpen, type } = state.ui.modals.update;
    return securitySelectors.isLockShown(state) || (isOpen && type === 'required');
  });
}
