import { StyleSheet } from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { Svg } from '@/platform/svg';

/**
 * The SVG element of every drawing, with round line ends. Screen readers skip it, because the control around it has the
 * label.
 */
export function Drawing({ style, ...sheet }: SvgProps) {
  return (
    <Svg aria-hidden strokeLinecap="round" strokeLinejoin="round" {...sheet} style={[styles.sheet, style]} />
  );
}

const styles = StyleSheet.create({
  /**
   * The defaults of every view on the phone. Without them a browser would draw the picture below a neighbouring
   * background, and a long text would squeeze it.
   */
  sheet: { position: 'relative', flexShrink: 0 },
});
