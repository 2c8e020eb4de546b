import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getNavBarClearance, Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface PadPageProps {
  /** The buttons in the top row. */
  corner?: ReactNode;
  pin: ReactNode;
  /** The number pad, and the buttons below it. */
  children: ReactNode;
}

/** A full page with the dots above the number pad, or beside it in a low, wide window. */
export function PadPage({ corner, pin, children }: PadPageProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { width, height } = useWindowDimensions();
  const isWide = width > height && height < 600;
  return (
    <View
      style={[
        styles.page,
        { backgroundColor: colors.bgSurface, paddingTop: insets.top },
        { paddingBottom: getNavBarClearance(insets.bottom) },
      ]}
    >
      <View style={isWide ? styles.cornerAbove : styles.corner}>{corner}</View>
      {isWide ? (
        <View style={styles.halves}>
          <View style={styles.half}>{pin}</View>
          <View style={styles.half}>{children}</View>
        </View>
      ) : (
        <>
          <View style={styles.above} />
          {pin}
          <View style={styles.between} />
          <View style={styles.pad}>{children}</View>
        </>
      )}
    </View>
  );
}

interface CornerButtonProps {
  title: string;
  onPress: () => void;
}

/** At the top right. */
export function CornerButton({ title, onPress }: CornerButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable accessibilityLabel={title} onPress={onPress} style={styles.cornerButton}>
      <Typography weight="500" color={colors.textLink}>
        {title}
      </Typography>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  corner: { height: 48, flexDirection: 'row', paddingHorizontal: 4 },
  cornerAbove: { position: 'absolute', zIndex: 1 },
  cornerButton: { marginLeft: 'auto', height: 48, justifyContent: 'center', paddingHorizontal: 12 },
  above: { flex: 0.3 },
  // Moves the pad down, within reach of the thumb.
  between: { flex: 0.4 },
  pad: { flexShrink: 1, alignItems: 'center' },
  halves: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  half: { flex: 1, maxHeight: '100%', alignItems: 'center' },
});
