/*
 * Draws a sheet's header: a centred title with optional slots at the sides, over a blur that fades
 * in as the content scrolls. The scroll offset arrives in a shared value, which an animated style
 * turns into opacity without rendering the component again. As an overlay the header is positioned
 * absolutely and takes no space in the layout, so the content needs its own top padding.
 */
import type { ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EdgeBlur } from '../edgeFade';
import { useTheme } from '../theme';
import { getUncutSansFontName, Typography } from '../typography';

export const BOTTOM_SHEET_HEADER_HEIGHT = 60;
/** The top padding of content that scrolls below an "overlay" header. */
export const BOTTOM_SHEET_HEADER_CONTENT_TOP = 82;

/**
 * The bar ends at 16 + 44 = 60, which is the bottom edge of a native header without a top inset.
 */
const BAR_TOP = 16;
const BAR_HEIGHT = 44;
/**
 * Higher than the native header, so there the fade extends 116 - 60 = 56 beyond its bottom edge.
 */
const FADE_HEIGHT = 116;
const FADE_START = 8;
const WIDE_WINDOW = 600;

interface BottomSheetHeaderProps {
  title?: string;
  /**
   * Can't change the font family, which is set after it.
   */
  titleStyle?: StyleProp<TextStyle>;
  left?: ReactNode;
  right?: ReactNode;
  /** "overlay" covers the top of the content, "native" stands above it. */
  placement?: 'native' | 'overlay';
  /** The content's scroll offset. */
  scrollY: SharedValue<number>;
  /** The scroll offset at which the fade is complete. */
  threshold?: number;
  /**
   * Added to the header's height, the fade's height and the bar's top alike, so that they keep
   * their positions relative to each other.
   */
  topInset?: number;
  /** Whether the header keeps within the safe area at the sides. */
  clearSideInsets?: boolean;
  /**
   * Applied last, so it can override even the computed height.
   */
  style?: StyleProp<ViewStyle>;
}

export function BottomSheetHeader({
  title,
  titleStyle,
  left,
  right,
  placement = 'native',
  scrollY,
  threshold = 28,
  topInset = 0,
  clearSideInsets = true,
  style,
}: BottomSheetHeaderProps) {
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  // From a width of 600 the insets are ignored and the bar spans the whole header.
  const sides =
    clearSideInsets && width < WIDE_WINDOW ? { left: insets.left, right: insets.right } : undefined;
  // With the default threshold of 28 the fade is invisible up to offset 8, half visible at 18 and
  // complete from 28. Clamping keeps the opacity at 0 for negative offsets, when the content is
  // pulled down past its top. A threshold must be above 8 for the range to ascend.
  const fade = useAnimatedStyle(() => ({
    opacity: interpolate(scrollY.value, [FADE_START, threshold], [0, 1], Extrapolation.CLAMP),
  }));

  const isOverlay = placement === 'overlay';
  const height = (isOverlay ? FADE_HEIGHT : BOTTOM_SHEET_HEADER_HEIGHT) + topInset;
  return (
    <View style={[styles.header, isOverlay && styles.overlay, { height }, style]}>
      <Animated.View style={[styles.fade, { height: FADE_HEIGHT + topInset }, fade]}>
        <EdgeBlur edge="top" fallbackColor={colors.bgSurface} />
      </Animated.View>
      <View style={[styles.bar, { top: BAR_TOP + topInset }, sides]}>
        {title !== undefined && (
          <Typography
            accessibilityRole="header"
            numberOfLines={1}
            align="center"
            style={[styles.title, titleStyle, { fontFamily: getUncutSansFontName('600') }]}
          >
            {title}
          </Typography>
        )}
        {left && <View style={[styles.slot, styles.left]}>{left}</View>}
        {right && <View style={[styles.slot, styles.right]}>{right}</View>}
      </View>
    </View>
  );
}

/**
 * With `box-none` the empty parts of the header let touches through to the content below, while
 * the buttons in the slots still receive them.
 */
const styles = StyleSheet.create({
  header: { width: '100%', pointerEvents: 'box-none' },
  overlay: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10 },
  fade: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: BAR_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  // The buttons at the sides don't move the title, which stays centred.
  title: { fontSize: 17, lineHeight: 22, maxWidth: '64%' },
  slot: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center', pointerEvents: 'box-none' },
  left: { left: 16 },
  right: { right: 16 },
});
