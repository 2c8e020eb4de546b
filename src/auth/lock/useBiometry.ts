/*
 * Gives components the biometric state from the store together with the operations that act on it.
 * The operations are thunks bound to `dispatch`, and a first availability check runs shortly after
 * mounting.
 */
import { useEffect, useMemo } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  authenticateWithBiometry,
  checkBiometryAvailability,
  createBiometryKey,
  deleteBiometryKey,
  getBiometryDisplayName,
} from './biometry';
import { getPlatformBiometryType } from './pin';
import { securitySelectors } from './securitySelectors';

const FIRST_CHECK_DELAY_MS = 500;

/** The device's biometrics, for screens and components. */
export function useBiometry() {
  const dispatch = useAppDispatch();
  const biometryType = getPlatformBiometryType(useAppSelector(securitySelectors.getBiometryType));
  const biometryEnabled = useAppSelector(securitySelectors.isBiometryEnabled);
  const biometryAvailable = useAppSelector(securitySelectors.isBiometryAvailable);

  // The effect below depends on this object. Without the memo every render would build a new one
  // and restart the timer of the first check.
  const operations = useMemo(
    () => ({
      checkBiometryAvailability: () => dispatch(checkBiometryAvailability()),
      authenticateWithBiometry: (title?: string) => dispatch(authenticateWithBiometry(title)),
      createBiometryKey: () => dispatch(createBiometryKey()),
      deleteBiometryKey: () => dispatch(deleteBiometryKey()),
      getBiometryDisplayName,
    }),
    [dispatch],
  );
  // Each component that uses the hook schedules its own check; unmounting within 500 ms cancels
  // it.
  useEffect(() => {
    const timer = setTimeout(operations.checkBiometryAvailability, FIRST_CHECK_DELAY_MS);
    return () => clearTimeout(timer);
  }, [operations]);

  return { biometryType, biometryEnabled, biometryAvailable, ...operations };
}
