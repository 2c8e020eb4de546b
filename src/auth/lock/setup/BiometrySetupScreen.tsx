/*
 * Offers to turn on biometry and leaves through `onComplete` or `onSkip`. Opening the page checks
 * the sensor and skips the offer if there is none. Otherwise the button asks for a key, and the
 * answer moves `step` on, which starts a short timer before the page is left. A refusal leads to
 * `onSkip`, so it doesn't hold up the user.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button, getNavBarClearance } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { CornerButton } from '../pad/PadPage';
import { useBiometry } from '../useBiometry';

const AFTER_SUCCESS_MS = 500;
const AFTER_FAILURE_MS = 300;

interface BiometrySetupScreenProps {
  onComplete: () => void;
  onSkip: () => void;
}

/**
 * Both buttons act only in 'offered', so a second press while the system asks, or after an answer,
 * does nothing. 'left' is set by `skip`, whether the user, a missing sensor or a refusal caused
 * it.
 */
type Step = 'offered' | 'asking' | 'enabled' | 'refused' | 'left';

export function BiometrySetupScreen({ onComplete, onSkip }: BiometrySetupScreenProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { biometryAvailable, biometryType, checkBiometryAvailability, createBiometryKey } = useBiometry();
  const [step, setStep] = useState<Step>('offered');

  const skip = useStableCallback(() => {
    setStep('left');
    onSkip();
  });
  const complete = useStableCallback(onComplete);

  useEffect(() => {
    // The check may finish after the page is gone, and a late "not available" must not call
    // `onSkip` then.
    let isShown = true;
    checkBiometryAvailability().then(({ available }) => {
      if (!available && isShown) skip();
    });
    return () => {
      isShown = false;
    };
  }, [checkBiometryAvailability, skip]);

  useEffect(() => {
    if (step !== 'enabled' && step !== 'refused') return;
    const timer =
      step === 'enabled' ? setTimeout(complete, AFTER_SUCCESS_MS) : setTimeout(skip, AFTER_FAILURE_MS);
    // Stops the pending exit if the page is unmounted first, so the parent isn't told about a page
    // it has already removed.
    return () => clearTimeout(timer);
  }, [step, complete, skip]);

  const turnOn = async () => {
    // `loading` only concerns how the button looks here; this guard is what keeps another press
    // from requesting a second key.
    if (step !== 'offered') return;
    setStep('asking');
    const { success } = await createBiometryKey();
    setStep(success ? 'enabled' : 'refused');
  };

  // Until biometry is known to be available, a bare page in the same colour stands here, so that
  // an offer about to be skipped doesn't flash up.
  if (!biometryAvailable) return <View style={[styles.page, { backgroundColor: colors.bgSurface }]} />;
  return (
    <View
      style={[
        styles.page,
        { backgroundColor: colors.bgSurface, paddingTop: insets.top },
        { paddingBottom: getNavBarClearance(insets.bottom) + 16 },
      ]}
    >
      <View style={styles.corner}>
        <CornerButton title="Remind me later" onPress={() => step === 'offered' && skip()} />
      </View>
      <View style={styles.middle}>
        <Glyph
          name={biometryType === 'FaceID' ? 'face-scan' : 'fingerprint'}
          size={120}
          color={colors.staticNeon}
          secondaryColor={colors.textLink}
        />
        <Typography
          accessibilityRole="header"
          font="secondary"
          weight="700"
          align="center"
          style={styles.title}
        >
          Set up Fingerprint instead of a PIN
        </Typography>
        <Typography align="center" color={colors.textSecondary}>
          It makes logging into the app even more secure and easier
        </Typography>
      </View>
      <View style={styles.action}>
        <Button title="Use Fingerprint" fullWidth loading={step === 'asking'} onPress={turnOn} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  corner: { height: 48, paddingHorizontal: 4 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 32, gap: 12 },
  title: { fontSize: 26, lineHeight: 32, marginTop: 28 },
  action: { paddingHorizontal: 16 },
});
