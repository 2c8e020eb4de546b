/*
 * Draws an envelope with the name beside it, in the theme's colours. The fold is stroked in the
 * background colour, so it looks cut out of the envelope.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function ProductLogo() {
  const { colors } = useTheme();
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Vorlix Mail" style={styles.logo}>
      <Svg width={36} height={25} viewBox="0 0 36 25" fill="none">
        <Rect width={36} height={25} rx={5} fill={colors.primary} />
        <Path
          d="M4.2 5.2 18 15.8 31.8 5.2"
          stroke={colors.bgApp}
          strokeWidth={3.6}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
      <Typography font="secondary" weight="700" style={styles.name}>
        Vorlix Mail
      </Typography>
    </View>
  );
}

/**
 * The width is fixed: 197 less 36 for the drawing and 10 for the gap leaves 151 for the name.
 */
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
