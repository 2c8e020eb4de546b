/*
 * Draws two sparkles as outlines whose stroke is a gradient, radial in the dark theme and linear
 * in the light one. The gradient uses the coordinates of the drawing, so one sweep of colour runs
 * across both shapes instead of starting anew in each.
 */
import { useId } from 'react';
import { Defs, LinearGradient, Path, RadialGradient, Stop } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

const SPARKLES = [
  'M16.5 1c.5 2.9 1.6 4.2 4.5 4.74-2.9.53-4 1.83-4.5 4.73-.5-2.9-1.6-4.2-4.5-4.73 2.9-.54 4-1.84 4.5-4.74z',
  'M7.5 7.32c.72 4.2 2.3 6.06 6.5 6.84-4.2.78-5.78 2.64-6.5 6.84-.72-4.2-2.3-6.06-6.5-6.84 4.2-.78 5.78-2.64 6.5-6.84z',
];

interface SummarizeStarIconProps {
  /**
   * Scales the drawing of 22 units, stroke included: at 26, the line is 1.25 * 26 / 22, about 1.5
   * wide.
   */
  width?: number;
  height?: number;
}

export function SummarizeStarIcon({ width = 22, height = 22 }: SummarizeStarIconProps) {
  const { isDark } = useTheme();
  // Ids count for the whole document on the web. With a fixed one, several icons on a page would
  // refer to the same gradient.
  const gradient = useId();
  return (
    <Drawing
      width={width}
      height={height}
      viewBox="0 0 22 22"
      fill="none"
      stroke={`url(#${gradient})`}
      strokeWidth={1.25}
    >
      <Defs>
        {isDark ? (
          <RadialGradient
            id={gradient}
            gradientUnits="userSpaceOnUse"
            cx={0}
            cy={0}
            r={1}
            gradientTransform="translate(5.26786 2.41071) rotate(66.5339) scale(25.1126)"
          >
            <Stop offset={0.331731} stopColor="#68E562" />
            <Stop offset={0.692308} stopColor="#42D2FF" />
          </RadialGradient>
        ) : (
          <LinearGradient id={gradient} gradientUnits="userSpaceOnUse" x1={18} y1={0} x2={3} y2={21}>
            <Stop offset={0} stopColor="#A93AE6" />
            <Stop offset={1} stopColor="#2615DD" />
          </LinearGradient>
        )}
      </Defs>
      {SPARKLES.map((path) => (
        <Path key={path} d={path} />
      ))}
    </Drawing>
  );
}
