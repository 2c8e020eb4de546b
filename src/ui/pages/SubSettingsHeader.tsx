import { type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { DuoSideColumn, GLASS_BUTTON_SIZE, GlassIconButton, useDuoLayout } from '../glass';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { headerBar } from './headerStyles';

interface SubSettingsHeaderProps {
  title: string;
  onBack: () => void;
  /** The space above the header's row. By default the safe area's top inset. */
  paddingTop?: number;
  right?: ReactNode;
  rightWidth?: number;
}

/** The header of a settings screen. Both sides have the same width, so that the title stays centred. */
export function SubSettingsHeader({
  title,
  onBack,
  paddingTop,
  right,
  rightWidth = 0,
}: SubSettingsHeaderProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { strip } = useDuoLayout();
  const heading = useRef<Text>(null);
  const lastTitle = useRef(title);
  useEffect(() => {
    // A new title on an open page means its next step. The button that led there, and that had the focus, has
    // disappeared.
    if (lastTitle.current !== title) beginReadingAt(heading.current);
    lastTitle.current = title;
  }, [title]);
  const slot = { width: Math.max(GLASS_BUTTON_SIZE, rightWidth) };
  const backButton = <GlassIconButton icon="back" accessibilityLabel="Back" onPress={onBack} />;
  return (
    <View style={[headerBar(paddingTop ?? insets.top), { backgroundColor: colors.bgSurface }]}>
      <View style={styles.row}>
        <View style={[styles.left, slot]}>
          {strip ? <DuoSideColumn>{backButton}</DuoSideColumn> : backButton}
        </View>
        <Typography
          ref={heading}
          accessibilityRole="header"
          align="center"
          font="secondary"
          numberOfLines={1}
          style={styles.title}
          weight="600"
        >
          {title}
        </Typography>
        <View style={[styles.right, slot]}>{right}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: GLASS_BUTTON_SIZE },
  left: { alignItems: 'flex-start' },
  title: { flex: 1 },
  right: { alignItems: 'flex-end' },
});
