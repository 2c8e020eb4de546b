import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getNavBarClearance, Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface PadPageProps {
  /** Its top row. */
  corner?: ReactNode;
  pin: ReactNode;
  /** The pad, and what stands under it. */
  children: ReactNode;
}

/** The place of dots and pad on a page of their own. A low, wide window has them side by side. */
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
  // Brings the pad under the thumb.
  between: { flex: 0.4 },
  pad: { flexShrink: 1, alignItems: 'center' },
  halves: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  half: { flex: 1, maxHeight: '100%', alignItems: 'center' },
});
