/*
 * Draws a centred notice that fills the space between the safe areas, with a way back below it.
 */
import { useNavigation } from '@react-navigation/native';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** Stands for every screen that this version does not have. */
export function PlaceholderScreen() {
  // The button is left out when there is nothing to go back to, as when this is the only screen.
  const navigation = useNavigation();
  const { colors } = useTheme();
  // The insets are added to the layout by hand. A bottom inset of 34 gives a padding of 50, and an
  // inset of 0 still leaves 16 below the button.
  const insets = useSafeAreaInsets();
  return (
    <View
      style={{
        flex: 1,
        backgroundColor: colors.bgApp,
        paddingTop: insets.top,
        paddingBottom: insets.bottom + 16,
        paddingHorizontal: 16,
      }}
    >
      <View style={{ flex: 1, justifyContent: 'center', gap: 8 }}>
        <Typography variant="h3" weight="600" align="center" accessibilityRole="header">
          Not in this version
        </Typography>
        <Typography variant="body2" align="center" color={colors.textSecondary}>
          This page comes with a later update.
        </Typography>
      </View>
      {navigation.canGoBack() && <Button title="Go back" onPress={navigation.goBack} />}
    </View>
  );
}
