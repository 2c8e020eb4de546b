/*
 * Draws how much of a limit is used, as a caption with a gradient bar below it. AliasProgressBar
 * passes its two counts on to UsageBar, which turns them into a width and also works alone, with a
 * limit that may be null. Neither keeps state: the numbers come from the caller.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SafeLinearGradient, Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface AliasProgressBarProps {
  /**
   * The caption shows this number as it is, while the bar stops at full: 11 with a limit of 10
   * reads "11/10 used".
   */
  currentCount: number;
  maxCount: number;
  onPress?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
}

/** Shows how many aliases the account has, out of how many. */
export function AliasProgressBar({ currentCount, maxCount, onPress, containerStyle }: AliasProgressBarProps) {
  const { colors } = useTheme();
  const content = (
    <>
      <View style={styles.header}>
        <Typography variant="body2" weight="500">
          Your aliases
        </Typography>
        <Glyph name="info-circle" size={16} color={colors.iconSecondary} />
        <Typography align="right" color={colors.textTertiary} style={styles.count} variant="body2">
          {`${currentCount}/${maxCount} used`}
        </Typography>
      </View>
      <UsageBar currentCount={currentCount} maxCount={maxCount} />
    </>
  );
  // Without a handler the bar is a plain view, so it doesn't react to touch.
  if (!onPress) return <View style={[styles.bar, containerStyle]}>{content}</View>;
  return (
    <Touchable onPress={onPress} style={[styles.bar, containerStyle]}>
      {content}
    </Touchable>
  );
}

/** Stays empty if there is no limit. */
export function UsageBar({ currentCount, maxCount }: { currentCount: number; maxCount: number | null }) {
  const { colors } = useTheme();
  // Null and 0 both give 0 percent, which avoids a division by zero. 3 of 10 give 30, and 15 of 10
  // are held at 100.
  const percent = maxCount ? Math.min((currentCount / maxCount) * 100, 100) : 0;
  return (
    <View style={[styles.track, { backgroundColor: colors.aiOptionFalseBg }]}>
      <SafeLinearGradient
        colors={['#5BC8FF', '#767BED']}
        end={{ x: 1, y: 0 }}
        start={{ x: 0, y: 0 }}
        style={[styles.fill, { width: `${percent}%` }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  count: { flex: 1 },
  track: { height: 5, borderRadius: 2.5, overflow: 'hidden' },
  fill: { height: 5, borderRadius: 2.5 },
});
