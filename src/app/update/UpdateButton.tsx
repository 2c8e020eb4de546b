/*
 * Draws the state of an update as a button: a label while it waits for the user, a spinner while
 * it is busy. It keeps no state; the caller passes the update and the action.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { InAppUpdateState } from '@/settings/profile/useOfferedUpdate';
import { Touchable } from '@/ui/controls';
import { Typography } from '@/ui/typography';

/**
 * Indexed by status, so the type check fails if a status has no label. The labels for
 * 'downloading' and 'installing' are not drawn, because the spinner replaces the text, but they
 * still serve as the accessibility label.
 */
const LABELS = {
  idle: 'Update app',
  needsPermission: 'Allow installs',
  error: 'Try again',
  downloading: 'Downloading update',
  installing: 'Installing',
} as const;

interface UpdateButtonProps {
  update: InAppUpdateState;
  color: string;
  weight: '500' | '600';
  onPress: () => void;
}

/** The button that installs the update. The caller draws its background. */
export function UpdateButton({ update: { status, isBusy }, color, weight, onPress }: UpdateButtonProps) {
  const label = LABELS[status];
  return (
    <Touchable
      accessibilityLabel={label}
      aria-busy={isBusy}
      disabled={isBusy}
      onPress={onPress}
      style={styles.button}
    >
      {isBusy ? (
        <ActivityIndicator color={color} />
      ) : (
        <View aria-hidden>
          <Typography align="center" weight={weight} color={color} style={styles.label}>
            {label}
          </Typography>
        </View>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { height: 54, width: '100%', borderRadius: 12, justifyContent: 'center' },
  label: { fontSize: 17 },
});
