import { StyleSheet } from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { Svg } from '@/platform/svg';

/**
 * The sheet that every drawing is on: it has a round pen, and screen readers pass over it, since the control around it
 * bears the label.
 */
export function Drawing({ style, ...sheet }: SvgProps) {
  return (
    <Svg aria-hidden strokeLinecap="round" strokeLinejoin="round" {...sheet} style={[styles.sheet, style]} />
  );
}

const styles = StyleSheet.create({
  /**
   * As every view has it on the phone: in a page a drawing would else lie under the background beside it, and be squeezed
   * by a long text.
   */
  sheet: { position: 'relative', flexShrink: 0 },
});
