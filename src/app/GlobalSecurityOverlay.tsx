/*
 * Draws the PIN page for as long as the store's selector says so. It keeps no flag of its own:
 * success only dispatches `setPinChecked(true)`, and the page goes when the selector turns false.
 */
import { SecurityOverlay } from '@/auth/lock';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { securityActions } from '@/auth/lock/securitySlice';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

/** The lock page. While it is up, it covers everything in the window. */
export function GlobalSecurityOverlay() {
  const dispatch = useAppDispatch();
  const isVisible = useAppSelector(securitySelectors.isLockShown);
  if (!isVisible) return null;
  return (
    <SecurityOverlay
      isVisible
      title="Enter PIN code"
      biometryPromptMessage="Confirm access to application"
      useViewOverlay
      onSuccess={() => dispatch(securityActions.setPinChecked(true))}
    />
  );
}
