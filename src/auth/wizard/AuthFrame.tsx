/*
 * Lays out a signed-out screen from top to bottom: a header with the logo, the progress bar if
 * there is one, then the step itself. It alone pads for the status bar and the navigation bar.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getNavBarClearance, Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { ProductLogo } from './ProductLogo';

interface AuthFrameProps {
  /** Without it the back arrow is left out. */
  onBack?: () => void;
  /**
   * Applied after the fixed header style, so it can override the height. It may be an animated
   * style, which is why the header is an `Animated.View`.
   */
  headerStyle?: StyleProp<AnimatedStyle<ViewStyle>>;
  /** The progress bar. */
  progress?: ReactNode;
  children: ReactNode;
}

/** The logo and back arrow above each step of the signed-out screens. */
export function AuthFrame({ onBack, headerStyle, progress, children }: AuthFrameProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.screen,
        {
          backgroundColor: colors.bgApp,
          paddingTop: insets.top,
          paddingBottom: getNavBarClearance(insets.bottom),
        },
      ]}
    >
      <Animated.View style={[styles.header, headerStyle]}>
        {onBack && (
          <Touchable accessibilityLabel="Back" onPress={onBack} style={styles.back}>
            <Glyph name="chevron-left" />
          </Touchable>
        )}
        <ProductLogo />
      </Animated.View>
      {progress}
      {children}
    </View>
  );
}

/**
 * The arrow is positioned absolutely, so the logo stays centred with or without it. Its 48-point
 * touch area sits in the middle of the 56-point header, with 4 points above and below, the same as
 * on its left.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: { height: 56, alignItems: 'center', justifyContent: 'center' },
  back: {
    position: 'absolute',
    left: 4,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
