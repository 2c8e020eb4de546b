/*
 * Invites the user to set up a recovery email, with two separate press areas side by side.
 * Pressing the text dismisses the invitation and opens the page, while the cross only dismisses
 * it. The row holds no state: its parent decides whether it is shown.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface RecoveryEmailNudgeRowProps {
  onOpen: () => void;
  onDismiss: () => void;
}

export function RecoveryEmailNudgeRow({ onOpen, onDismiss }: RecoveryEmailNudgeRowProps) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  // Following the invitation also counts as dismissing it. Without onDismiss the row would be back
  // the next time the profile opens, if the email is still not set up by then.
  const open = () => {
    triggerLight();
    onDismiss();
    onOpen();
  };
  return (
    <View style={styles.row}>
      <Touchable
        accessibilityHint="Opens the recovery email settings"
        onPress={open}
        style={styles.invitation}
      >
        <Icon name="security" size={22} color={colors.textPrimary} />
        <View style={styles.texts}>
          <Typography numberOfLines={1}>Protect your access</Typography>
          <Typography variant="body2" color={colors.textTertiary}>
            A recovery email helps you regain access if you lose your seed phrase
          </Typography>
        </View>
      </Touchable>
      <Touchable accessibilityLabel="Dismiss" hitSlop={12} onPress={onDismiss} style={styles.close}>
        <Icon name="close" size={14} color={colors.iconSecondary} />
      </Touchable>
    </View>
  );
}

/**
 * The cross is 20 points square; with a hitSlop of 12 on each side, its press area comes to 44
 * points.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  invitation: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, paddingLeft: 16 },
  texts: { flex: 1, gap: 2 },
  close: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center', marginRight: 16 },
});
