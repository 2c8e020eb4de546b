/*
 * Draws one of three pictures as layered vector shapes over a disc, with size and disc colour
 * chosen by theme. All shapes share one pen and one grid of 120 units, so a picture is resized
 * through its entry in the size table and not by editing its paths.
 */
import { Circle, Path } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

/** Width and height in the dark and in the light theme. */
const SIZES = {
  filter: { dark: [168, 168], light: [168, 168] },
  trash: { dark: [150, 150], light: [150, 150] },
  mail: { dark: [150, 135], light: [120, 120] },
} as const;

/** Drawn on a grid of 120, above a disc in its middle. */
const DRAWINGS = {
  mail: {
    back: 'M34 50 L60 30 L86 50 V84 a6 6 0 0 1 -6 6 H40 a6 6 0 0 1 -6 -6 Z',
    sheet: 'M43 40 h34 a3 3 0 0 1 3 3 v30 L60 84 L40 73 V43 a3 3 0 0 1 3 -3 Z',
    lines: 'M49 51 h22 M49 59 h14',
    front: 'M34 52 L60 72 L86 52 V84 a6 6 0 0 1 -6 6 H40 a6 6 0 0 1 -6 -6 Z',
  },
  trash: {
    back: 'M38 46 h44 l-3.5 40 a6 6 0 0 1 -6 5.500 h-25 a6 6 0 0 1 -6 -5.500 Z',
    sheet: 'M33 37 h54 a4 4 0 0 1 4 4 v1 a4 4 0 0 1 -4 4 h-54 a4 4 0 0 1 -4 -4 v-1 a4 4 0 0 1 4 -4 Z',
    lines: 'M52 37 v-3 a4 4 0 0 1 4 -4 h8 a4 4 0 0 1 4 4 v3 M52 57 l1.500 23 M60 57 v23 M68 57 l-1.500 23',
    front: '',
  },
  filter: {
    back: 'M30 44 a6 6 0 0 1 6 -6 h40 a6 6 0 0 1 6 6 v26 a6 6 0 0 1 -6 6 H36 a6 6 0 0 1 -6 -6 Z',
    sheet: '',
    lines: 'M32 42 L56 60 L80 42 M82 84 L92 94',
    front: 'M72 54 a17 17 0 1 0 0.010 0 Z',
  },
} as const;

/** A drawing for an empty list, in the colours of the theme. */
export function EmptyPicture({ subject }: { subject: keyof typeof DRAWINGS }) {
  const { colors, isDark } = useTheme();
  const { back, sheet, lines, front } = DRAWINGS[subject];
  // The grid is scaled to this size: the filter picture at 168 is drawn at 168 / 120 = 1.4 times
  // its grid.
  const [width, height] = SIZES[subject][isDark ? 'dark' : 'light'];
  // The width is in grid units and scales with the picture: at 1.4 times, 2.5 becomes 3.5.
  const pen = { stroke: colors.textTertiary, strokeWidth: 2.5 };
  // Later shapes cover earlier ones, so the order matters: the filled front hides part of the
  // sheet, and the unfilled lines come last to stay visible. An empty path means that the picture
  // lacks this layer, as with the front of `trash` and the sheet of `filter`.
  return (
    <Drawing width={width} height={height} viewBox="0 0 120 120">
      <Circle cx={60} cy={60} r={52} fill={isDark ? colors.bgElevated : colors.bgSurfaceHovered} />
      <Path d={back} fill={colors.bgSurface} {...pen} />
      {sheet !== '' && <Path d={sheet} fill={colors.bgSurface} {...pen} />}
      {front !== '' && <Path d={front} fill={colors.bgSurface} {...pen} />}
      <Path d={lines} fill="none" {...pen} />
    </Drawing>
  );
}
