/*
 * Draws a decorative, full-bleed SVG: a green glow that fades outwards, an outlined envelope over
 * it and a badge with an exclamation mark at the envelope's upper right corner.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { useContentWidth } from '@/ui/hooks';

/**
 * Height divided by width of the view box below, so both must change together. At a width of 786
 * the height becomes 1114, exactly twice the drawing's 557, and nothing is letterboxed.
 */
const RATIO = 557 / 393;

/** An envelope with a notification. */
export function NotifyPicture() {
  const width = useContentWidth();
  return (
    <View aria-hidden style={styles.place}>
      <Svg width={width} height={width * RATIO} viewBox="0 0 393 557">
        <Defs>
          <RadialGradient id="glow" cx="196" cy="170" r="196" gradientUnits="userSpaceOnUse">
            <Stop offset="0" stopColor="#0DF189" stopOpacity="0.45" />
            <Stop offset="1" stopColor="#0DF189" stopOpacity="0" />
          </RadialGradient>
        </Defs>
        <Rect width="393" height="557" fill="url(#glow)" />
        <Rect
          x="96"
          y="100"
          width="200"
          height="136"
          rx="24"
          fill="#161A18"
          stroke="#0DF189"
          strokeWidth="3"
        />
        <Path
          d="M104 120 L196 184 L288 120"
          stroke="#0DF189"
          strokeWidth="3"
          fill="none"
          strokeLinejoin="round"
        />
        <Circle cx="292" cy="100" r="24" fill="#0DF189" />
        <Path d="M292 88 V104 M292 110 V111" stroke="#000000" strokeWidth="5" strokeLinecap="round" />
      </Svg>
    </View>
  );
}

/**
 * Taken out of the layout, so the picture pushes no sibling aside.
 */
const styles = StyleSheet.create({ place: { ...StyleSheet.absoluteFill, alignItems: 'center' } });
