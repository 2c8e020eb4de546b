import type { LinearGradientProps } from 'expo-linear-gradient';
import { memo, useMemo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { LinearGradient } from '@/platform/gradient';
import { useTheme } from '../theme';
import { type FadeEdge, getFadeStops } from './fadeStops';

interface EdgeBlurProps {
  /** The edge of the window at which the content is fully covered. */
  edge: FadeEdge;
  /** The colour of the page behind, as "#" and six hexadecimal digits. */
  fallbackColor?: string;
  visible?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Only for platforms that can blur. The fade ignores these properties. */
  intensity?: number;
  startOffset?: number;
  tintColor?: string;
}

/** Lets content fade out as it scrolls below fixed controls. */
export const EdgeBlur = memo(function EdgeBlur({
  edge,
  fallbackColor,
  visible = true,
  style,
}: EdgeBlurProps) {
  const { colors } = useTheme();
  const color = fallbackColor ?? colors.bgSurface;
  const gradient = useMemo(() => {
    const stops = getFadeStops(color, edge);
    return {
      colors: stops.map((stop) => stop.color),
      locations: stops.map((stop) => stop.location),
    } as unknown as Pick<LinearGradientProps, 'colors' | 'locations'>;
  }, [color, edge]);
  if (!visible) return null;
  return <LinearGradient {...gradient} style={[styles.band, style]} />;
});

const styles = StyleSheet.create({
  band: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
