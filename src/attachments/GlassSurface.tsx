import { type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, type ViewProps, type ViewStyle } from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { GLASS_SHADOW, glassBorder } from '@/ui/glass';
import { useTheme } from '@/ui/theme';

interface GlassSurfaceProps {
  /** The content, cut off at the rounded corners. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  cornerRadius?: number;
  /** A hidden surface fades out and keeps its place. */
  isVisible?: boolean;
  pointerEvents?: ViewProps['pointerEvents'];
  /** For a surface whose background is always dark or always light. */
  forceColorScheme?: 'dark' | 'light';
}

/** Also fades for users who have switched animations off, because nothing moves. */
const FADE = { duration: 220, reduceMotion: ReduceMotion.Never };

/** The rounded card under the list of files and under the pills of the viewers. */
export function GlassSurface({
  children,
  style,
  cornerRadius = 26,
  isVisible = true,
  pointerEvents,
  forceColorScheme,
}: GlassSurfaceProps) {
  const theme = useTheme();
  const isDark = forceColorScheme ? forceColorScheme === 'dark' : theme.isDark;
  const target = isVisible ? 1 : 0;
  const visibility = useSharedValue(target);
  useEffect(() => {
    visibility.value = withTiming(target, FADE);
  }, [target, visibility]);
  const fade = useAnimatedStyle(() => ({ opacity: visibility.value }));
  return (
    <Animated.View
      pointerEvents={pointerEvents}
      style={[
        styles.card,
        isDark ? styles.dark : styles.light,
        glassBorder(isDark),
        { borderRadius: cornerRadius },
        style,
        fade,
      ]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden', ...GLASS_SHADOW },
  dark: { backgroundColor: '#2C2C2E' },
  light: { backgroundColor: '#FFFFFF' },
});
