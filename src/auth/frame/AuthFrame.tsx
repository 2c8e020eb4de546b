/*
 * Stacks the header, an optional progress display and the current step in one column that fills
 * the screen. It keeps no state: the caller decides what going back means and may animate the
 * header. The system's insets are taken off here, above and below, so a step need not do it again
 * at the top.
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
  /** Without it there is no arrow. */
  onBack?: () => void;
  /**
   * Applied after the header's own style, so it can override the height too.
   */
  headerStyle?: StyleProp<AnimatedStyle<ViewStyle>>;
  /** How far the wizard has come. */
  progress?: ReactNode;
  /**
   * Has to stretch itself to fill the remaining room, as `StepPage` does with `flex: 1`.
   */
  children: ReactNode;
}

/** Logo and way back over the step that a wizard of the signed-out screens shows. */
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
 * The arrow is positioned absolutely, so the logo stays centred with or without it.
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
