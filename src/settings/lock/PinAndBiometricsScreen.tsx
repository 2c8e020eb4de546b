/*
 * Shows the switches for the PIN and the fingerprint and the row for the lock time, and holds the
 * two overlays they open. The store decides what is visible: without a PIN, the fingerprint and
 * lock time rows are missing. Setting a PIN leads to another screen, while removing one takes
 * three steps in order: the alert, the verification and then the dispatch. The fingerprint switch
 * leaves its work to useFingerprintSwitch.
 */
import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { analytics } from '@/analytics';
import {
  getLockTimeLabel,
  SecurePasswordVerification,
  type SecurePasswordVerificationHandle,
  securityActions,
  securitySelectors,
} from '@/auth/lock';
import { Paths } from '@/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Page, SettingsCardRow, SettingsGroup } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { LockTimeBottomSheet } from './LockTimeBottomSheet';
import { useFingerprintSwitch } from './useFingerprintSwitch';

const PIN_REMOVAL = {
  title: 'Disable PIN code?',
  description: 'PIN code and biometric authentication will be disabled',
};

/** Settings of the application lock, which all accounts on the device share. */
export function PinAndFaceID() {
  const dispatch = useAppDispatch();
  const navigation = useNavigation();
  const isPinSet = useAppSelector(securitySelectors.isPinSet);
  const lockTime = useAppSelector(securitySelectors.getLockTime);
  const fingerprint = useFingerprintSwitch();
  const lockTimeSheet = useRef<BottomSheetHandle>(null);
  const check = useRef<SecurePasswordVerificationHandle>(null);

  // The direction comes from isPinSet, not from the value the switch passes. Nothing is written
  // here, so after "Cancel" the store and the switch still say that a PIN is set.
  const flipPin = () => {
    if (!isPinSet) return navigation.navigate(Paths.CreatePin, { fromSettings: true });
    VorlixAlert.alert(PIN_REMOVAL.title, PIN_REMOVAL.description, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Disable', style: 'destructive', onPress: () => check.current?.present() },
    ]);
  };
  // Runs from onPasswordVerified, so the PIN stays in place if the user leaves the verification.
  const removePin = () => {
    // The source 'pin_disabled' tells this case from 'toggle', which turnOff logs. Without a
    // fingerprint in use there is nothing to report.
    if (fingerprint.isOn) analytics.logBiometryDisabled({ source: 'pin_disabled' });
    dispatch(securityActions.clearPinCode());
  };

  return (
    <>
      <Page title="PIN & Biometrics">
        <SettingsGroup>
          <SettingsCardRow label="PIN Code" toggle={{ value: isPinSet, onValueChange: flipPin }} />
          {isPinSet && fingerprint.isAvailable && (
            <SettingsCardRow
              label="Fingerprint"
              toggle={{
                value: fingerprint.isOn,
                // The promise needs no handling here, because change catches its own errors.
                onValueChange: (value) => void fingerprint.change(value),
                disabled: fingerprint.isBusy,
              }}
            />
          )}
        </SettingsGroup>
        {isPinSet && (
          <SettingsGroup caption="When to require PIN code again.">
            <SettingsCardRow
              label="Lock time"
              value={getLockTimeLabel(lockTime)}
              showChevron
              onPress={() => void lockTimeSheet.current?.present()}
            />
          </SettingsGroup>
        )}
      </Page>
      <LockTimeBottomSheet
        ref={lockTimeSheet}
        onSelect={(value) => {
          // The sheet doesn't close on a tap by itself, so the choice is stored first and the
          // sheet dismissed after it.
          dispatch(securityActions.setLockTime(value));
          void lockTimeSheet.current?.dismiss();
        }}
      />
      <SecurePasswordVerification
        ref={check}
        {...PIN_REMOVAL}
        isForDevice
        requirePassword={false}
        onPasswordVerified={removePin}
      />
    </>
  );
}
