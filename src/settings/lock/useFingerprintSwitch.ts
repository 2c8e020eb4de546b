/*
 * Turns fingerprint unlocking on or off and tells the screen whether it is available, on or busy.
 * Each flip goes through change, which lets one run finish before it accepts another and hands
 * over to turnOn or turnOff.
 */
import { useRef, useState } from 'react';
import { analytics } from '@/analytics';
import { securityActions, useBiometry } from '@/auth/lock';
import { useAppDispatch } from '@/store/hooks';

/** The switch moves only after the device has confirmed the fingerprint. */
export function useFingerprintSwitch() {
  const dispatch = useAppDispatch();
  const { biometryAvailable, biometryEnabled, biometryType, ...biometry } = useBiometry();
  const [isBusy, setBusy] = useState(false);
  // Guards against a second call before the next render: isBusy would still be false there, while
  // a ref changes at once.
  const isRunning = useRef(false);

  const turnOn = async () => {
    const { success, error } = await biometry.authenticateWithBiometry('Confirm to turn on Fingerprint');
    if (success) {
      // The check has already created the key. Creating one here would ask for the finger again.
      dispatch(securityActions.setBiometryEnabled(true));
      analytics.logBiometryEnabled({ type: biometryType });
    } else if (error !== 'User cancelled') {
      // A cancelled check gets no warning, since it isn't a failure.
      console.warn('Failed to enable biometry:', error);
    }
  };
  const turnOff = async () => {
    const { success } = await biometry.deleteBiometryKey();
    if (success) analytics.logBiometryDisabled({ source: 'toggle' });
  };
  const change = async (isOn: boolean) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await (isOn ? turnOn() : turnOff());
    } catch (error) {
      console.error('Biometry toggle error:', error);
    } finally {
      // Done in finally, because otherwise a thrown error would leave the switch locked.
      isRunning.current = false;
      setBusy(false);
    }
  };
  return { isAvailable: biometryAvailable, isOn: biometryEnabled, isBusy, change };
}
