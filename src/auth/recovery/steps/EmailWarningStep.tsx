/*
 * Warns of what recovery by e-mail destroys and lets the user go on only after ticking a box. The
 * acknowledgement is local state: the checkbox changes it, and the continue button either passes
 * control to the parent or marks the box as missed. Going over to the phrase needs no
 * acknowledgement.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { StepPage } from '../../wizard/StepPage';

/**
 * Shown for every account. The texts also serve as React keys, so they must differ from each other
 * and from the one for owners.
 */
const CONSEQUENCES = ['Older Vorlix Encrypted emails will be lost', "You'll get a new seed phrase"];
/** The organization's escrow key is derived from its owner's old phrase, and the service never accepts another key. */
const CONSEQUENCE_FOR_OWNERS = 'If you own the organization, its escrow key will be lost';

interface EmailWarningStepProps {
  /** The account belongs to an organization. */
  isEnterprise: boolean;
  /**
   * Shows progress on the continue button and disables the way to the phrase meanwhile.
   */
  isLoading?: boolean;
  /**
   * Called only once the box is ticked.
   */
  onContinue: () => void;
  onUseSeedPhrase: () => void;
}

export function EmailWarningStep({
  isEnterprise,
  isLoading = false,
  onContinue,
  onUseSeedPhrase,
}: EmailWarningStepProps) {
  // The list's background appends `1F` to the error colour as its alpha, 31 of 255 or about 12 %.
  // This works only while that colour is written with six hex digits.
  const { colors } = useTheme();
  const haptics = useHaptics();
  // `missed` means that the user tried to continue with the box unticked. It is kept apart from
  // `open` so that the box isn't marked as an error before the first try.
  const [acknowledgement, setAcknowledgement] = useState<'open' | 'missed' | 'given'>('open');
  const isGiven = acknowledgement === 'given';
  const isMissed = acknowledgement === 'missed';
  // Spreads into a new array, so the shared constant stays as it is.
  const consequences = isEnterprise ? [...CONSEQUENCES, CONSEQUENCE_FOR_OWNERS] : CONSEQUENCES;

  // The button stays enabled without the tick, so that a press can show what is missing. From
  // `open` the first press gives `missed`, with red box and text and an error vibration; ticking
  // gives `given`, and the next press continues. Unticking leads back to `open`, not to `missed`.
  const goOn = () => {
    if (isGiven) return onContinue();
    setAcknowledgement('missed');
    haptics.triggerError();
  };
  return (
    <StepPage
      title="This action can't be undone"
      subtitle="Use this method only if you no longer have your seed phrase. Here's what will change:"
      footer={
        <>
          <Button title="Use seed phrase instead" fullWidth disabled={isLoading} onPress={onUseSeedPhrase} />
          <Button
            title="Continue with email"
            variant="secondary"
            fullWidth
            loading={isLoading}
            onPress={goOn}
          />
        </>
      }
    >
      <View role="list" style={[styles.consequences, { backgroundColor: `${colors.statusErrorMessage}1F` }]}>
        {consequences.map((consequence) => (
          <View key={consequence} role="listitem" style={styles.consequence}>
            <Glyph name="attention-circle" size={20} color={colors.statusErrorMessage} />
            <Typography variant="description" style={styles.text}>
              {consequence}
            </Typography>
          </View>
        ))}
      </View>
      <Touchable
        accessibilityRole="checkbox"
        aria-checked={isGiven}
        aria-invalid={isMissed}
        onPress={() => setAcknowledgement(isGiven ? 'open' : 'given')}
        style={styles.acknowledgement}
      >
        <View
          style={[
            styles.box,
            { borderColor: isMissed ? colors.statusErrorMessage : colors.borderActiveStroke },
            isGiven && { backgroundColor: colors.buttonPrimary },
          ]}
        >
          {isGiven && <Glyph name="check" size={16} color={colors.buttonPrimaryText} />}
        </View>
        <Typography
          variant="description"
          color={isMissed ? colors.statusErrorMessage : undefined}
          style={styles.text}
        >
          I no longer have my seed phrase and I understand these changes are permanent
        </Typography>
      </Touchable>
    </StepPage>
  );
}

/**
 * `flex: 1` on the text makes long sentences wrap beside the icon or box instead of running past
 * the edge.
 */
const styles = StyleSheet.create({
  consequences: { gap: 12, padding: 16, borderRadius: 16 },
  consequence: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  acknowledgement: { flexDirection: 'row', gap: 12, minHeight: 48, marginTop: 16, paddingVertical: 8 },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 22,
    height: 22,
    borderWidth: 1.5,
    borderRadius: 6,
  },
  text: { flex: 1 },
});
