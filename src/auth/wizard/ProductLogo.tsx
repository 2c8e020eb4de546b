/*
 * Draws the logo as vector shapes in the theme's colours, next to the name as text. Screen readers
 * get both as a single image with one label, so the name isn't read twice.
 */
import { StyleSheet, View } from 'react-native';
import { Circle, Path, Rect } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** The logo from the start animation, beside the product's name. */
export function ProductLogo() {
  const { colors } = useTheme();
  // The frame's stroke reaches 1.2 beyond its rectangle: from 0.3 to 33.7 across and 0.3 to 25.7
  // down, just inside the 34 by 26 view box.
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Vorlix Mail" style={styles.logo}>
      <Drawing
        width={34}
        height={26}
        viewBox="0 0 34 26"
        fill="none"
        stroke={colors.textPrimary}
        strokeWidth={2.4}
      >
        <Rect x={1.5} y={1.5} width={31} height={23} rx={6.2} />
        <Path d="M7.4 7.7 17 16.4l9.6-8.7" />
        <Circle cx={17} cy={16.4} r={3} fill={colors.staticVioletToNeon} stroke="none" />
      </Drawing>
      <Typography font="secondary" weight="700" style={styles.name}>
        Vorlix Mail
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  logo: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    width: 197,
    height: 32,
  },
  name: { fontSize: 24, lineHeight: 32, letterSpacing: -0.6 },
});
