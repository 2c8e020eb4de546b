import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useTheme } from '../theme';

const TRACK = { width: 50, height: 30 };
const THUMB = 26;
const TRAVEL = TRACK.width - TRACK.height;

interface SwitchProps {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  trackColor?: { false?: string; true?: string };
  thumbColor?: string;
  /** The colour behind the track, on platforms where it is visible. */
  ios_backgroundColor?: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function Switch({
  value = false,
  onValueChange,
  disabled = false,
  trackColor,
  thumbColor,
  accessibilityLabel,
  style,
  testID,
}: SwitchProps) {
  const { colors, isDark } = useTheme();
  const track = value
    ? (trackColor?.true ?? colors.staticViolet)
    : (trackColor?.false ?? colors.aiOptionFalseBg);
  const thumb = thumbColor ?? (isDark ? colors.bgElevatedHoveredSolid : colors.staticWhite);
  // In the dark theme the thumb has the same colour as the track of a switch that is off. The rim makes it visible.
  const rim = isDark ? colors.iconSecondary : 'transparent';
  return (
    <Pressable
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="switch"
      aria-checked={value}
      disabled={disabled}
      onPress={() => onValueChange?.(!value)}
      style={styles.box}
      testID={testID}
    >
      <Animated.View style={[trackLook, { backgroundColor: track }, disabled && styles.disabled, style]}>
        <Animated.View style={[travel, { transform: [{ translateX: value ? TRAVEL : 0 }] }]}>
          <View style={[styles.thumb, { backgroundColor: thumb, borderColor: rim }]} />
        </Animated.View>
      </Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // The touch area is higher than the visible switch, which alone counts for the row's layout.
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    height: 44,
    marginVertical: (TRACK.height - 44) / 2,
  },
  thumb: {
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    borderWidth: 1,
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.25)',
  },
  disabled: { opacity: 0.5 },
});

const movement = { transitionDuration: 160, transitionTimingFunction: 'ease-out' } as const;

const trackLook = {
  ...TRACK,
  borderRadius: TRACK.height / 2,
  padding: (TRACK.height - THUMB) / 2,
  transitionProperty: 'backgroundColor',
  ...movement,
} as const;

const travel = { transitionProperty: 'transform', ...movement } as const;
