import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { analytics } from '@/analytics';
import { getLockTimeLabel, SecurityOverlay, securityActions, securitySelectors } from '@/auth/lock';
import { Paths } from '@/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Page, SettingsCardRow, SettingsGroup } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { LockTimeBottomSheet } from './LockTimeBottomSheet';
import { useFingerprintSwitch } from './useFingerprintSwitch';

const MAX_WRONG_PINS = 3;

/** The lock of the application, for all accounts on the device. */
export function PinAndFaceID() {
  const dispatch = useAppDispatch();
  const navigation = useNavigation();
  const isPinSet = useAppSelector(securitySelectors.isPinSet);
  const lockTime = useAppSelector(securitySelectors.getLockTime);
  const fingerprint = useFingerprintSwitch();
  const lockTimeSheet = useRef<BottomSheetHandle>(null);
  /** How many more wrong PINs the check bears; null while none is under way. */
  const [triesLeft, setTriesLeft] = useState<number | null>(null);

  const flipPin = () => {
    if (!isPinSet) return navigation.navigate(Paths.CreatePin, { fromSettings: true });
    VorlixAlert.alert('Disable PIN code?', 'PIN code and biometric authentication will be disabled', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Disable', style: 'destructive', onPress: () => setTriesLeft(MAX_WRONG_PINS) },
    ]);
  };
  const countWrongPin = () => setTriesLeft((left) => (left !== null && left > 1 ? left - 1 : null));
  const removePin = () => {
    setTriesLeft(null);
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
          dispatch(securityActions.setLockTime(value));
          void lockTimeSheet.current?.dismiss();
        }}
      />
      <SecurityOverlay
        isVisible={triesLeft !== null}
        isVerification
        allowBiometry={false}
        title="Enter PIN code"
        onSuccess={removePin}
        onCancel={() => setTriesLeft(null)}
        onPinError={countWrongPin}
      />
    </>
  );
}
