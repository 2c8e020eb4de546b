/*
 * Draws a 40 by 40 vector mark in layers: a rounded tile, a soft glow, a shield with a steel
 * gradient and a stroked letter. Later shapes cover earlier ones, so their order matters. The dark
 * theme changes the colours of the tile and leaves out the glow.
 */
import { Defs, LinearGradient, Path, RadialGradient, Rect, Stop } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

/**
 * In view box units, the shield spans 9.5 to 30.5 across and 7.5 to 33 down.
 */
const SHIELD = 'M20 7.5l10.5 3.7v8.3c0 6.6-4.2 11.3-10.5 13.5-6.3-2.2-10.5-6.9-10.5-13.5v-8.3z';
/**
 * Stroked in the tile's fill colour, so the letter looks cut out of the shield.
 */
const LETTER = 'M15.5 15.8l4.5 9 4.5-9';

/** The other application's mark on its tile. */
export function VpnLogo() {
  const { isDark } = useTheme();
  return (
    <Drawing width={40} height={40} viewBox="0 0 40 40" fill="none">
      <Defs>
        <RadialGradient id="vpn-glow" cx="20%" cy="15%" r="75%">
          <Stop offset={0} stopColor="#9CC7FF" stopOpacity={0.45} />
          <Stop offset={1} stopColor="#9CC7FF" stopOpacity={0} />
        </RadialGradient>
        <LinearGradient id="vpn-steel" x1="0%" y1="0%" x2="100%" y2="100%">
          <Stop offset={0} stopColor="#FFFFFF" />
          <Stop offset={1} stopColor="#9AA6BD" />
        </LinearGradient>
      </Defs>
      <Rect
        x={0.5}
        y={0.5}
        width={39}
        height={39}
        rx={10.5}
        fill={isDark ? '#10131F' : '#1B213C'}
        stroke={isDark ? '#2E3448' : '#FFFFFF'}
      />
      {!isDark && <Rect x={1} y={1} width={38} height={38} rx={10} fill="url(#vpn-glow)" />}
      <Path d={SHIELD} fill="url(#vpn-steel)" />
      <Path d={LETTER} stroke={isDark ? '#10131F' : '#1B213C'} strokeWidth={2.6} />
    </Drawing>
  );
}
