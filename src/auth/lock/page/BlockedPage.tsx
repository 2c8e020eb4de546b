import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { PadPage } from '../pad/PadPage';
import { Pin } from '../pad/Pin';
import { createEmptyPin } from '../pin';

export const BLOCKED_TITLE = 'Access blocked';

interface BlockedPageProps {
  /** Says how long the block lasts. */
  message: string;
  /** Shown while the user is being logged out. */
  progressMessage?: string;
  onLogout: () => void;
}

/** Shown after too many wrong PINs: until the block ends, the user can only log out. */
export function BlockedPage({ message, progressMessage, onLogout }: BlockedPageProps) {
  const { colors } = useTheme();
  return (
    <PadPage
      pin={
        <Pin
          pin={createEmptyPin()}
          title={BLOCKED_TITLE}
          isError
          errorMessage={message}
          progressMessage={progressMessage}
          isCountdown
        />
      }
    >
      <Touchable
        accessibilityLabel="Log out"
        onPress={onLogout}
        style={[styles.button, { backgroundColor: colors.statusErrorMessage }]}
      >
        <Typography variant="button" weight="600" color={colors.staticWhite}>
          Log out
        </Typography>
      </Touchable>
    </PadPage>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    minWidth: 160,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 24,
  },
});
