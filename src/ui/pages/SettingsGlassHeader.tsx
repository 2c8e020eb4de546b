/*
 * Draws a large settings header with the back button above the title, on the rounded bar from
 * `headerBar`. The caller supplies the top inset, to which the bar adds its own 8, so an inset of
 * 47 gives a top padding of 55.
 */
import { StyleSheet, View } from 'react-native';
import { DuoSideColumn, GlassIconButton, useDuoLayout } from '../glass';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { headerBar } from './headerStyles';

interface SettingsGlassHeaderProps {
  topInset: number;
  title: string;
  onBack: () => void;
}

/** The header of a section's first screen. Its large title stands below the back button. */
export function SettingsGlassHeader({ topInset, title, onBack }: SettingsGlassHeaderProps) {
  const { colors } = useTheme();
  // When `strip` is set, the back button goes into `DuoSideColumn` instead of its own row; the
  // title stays in the bar either way.
  const { strip } = useDuoLayout();
  const backButton = <GlassIconButton icon="back" accessibilityLabel="Back" onPress={onBack} />;
  return (
    <View style={[headerBar(topInset), styles.bar, { backgroundColor: colors.bgSurface }]}>
      {strip ? <DuoSideColumn>{backButton}</DuoSideColumn> : <View style={styles.row}>{backButton}</View>}
      <Typography accessibilityRole="header" font="secondary" variant="title" weight="600">
        {title}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 12 },
  row: { flexDirection: 'row', justifyContent: 'flex-start' },
});
