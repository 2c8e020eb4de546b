import { useRef, useState } from 'react';
import { analytics } from '@/analytics';
import { useBiometry } from '@/auth/lock';

/** It moves once the device has done its part, not before. */
export function useFingerprintSwitch() {
  const { biometryAvailable, biometryEnabled, biometryType, ...biometry } = useBiometry();
  const [isBusy, setBusy] = useState(false);
  const isRunning = useRef(false);

  const turnOn = async () => {
    const proof = await biometry.authenticateWithBiometry('Confirm to turn on Fingerprint');
    if (!proof.success) return;
    const { success, error } = await biometry.createBiometryKey();
    if (success) analytics.logBiometryEnabled({ type: biometryType });
    else console.warn('Failed to enable biometry:', error);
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
      isRunning.current = false;
      setBusy(false);
    }
  };
  return { isAvailable: biometryAvailable, isOn: biometryEnabled, isBusy, change };
}
