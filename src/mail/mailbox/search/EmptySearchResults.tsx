/*
 * Fills the screen with a drawing, a title and a line of advice when a search has no rows to show.
 * `hasFailed` picks the pair of texts, while the drawing stays the same in both cases and takes
 * only its colours from the theme. The caller's bottom inset becomes a margin below the whole
 * block.
 */
import { StyleSheet } from 'react-native';
import { KeyboardRoom } from '@/platform/keyboardRoom';
import { Circle, Path, Rect } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface EmptySearchResultsProps {
  /** The service didn't answer, so it is unknown whether there are results. */
  hasFailed?: boolean;
  /**
   * Height to keep free at the bottom, in layout units. With 80, the content is centred in what
   * remains and so sits about 40 higher.
   */
  contentBottomInset?: number;
}

/**
 * Both pairs are read by position: the title first, then the advice.
 */
const NOTHING_FOUND = ['Nothing found', 'Try to change search criteria or check spelling'];
const FAILED = ['Search failed', 'Check your connection and try again'];

/** Stays visible above the keyboard. */
export function EmptySearchResults({ hasFailed = false, contentBottomInset = 0 }: EmptySearchResultsProps) {
  const { colors } = useTheme();
  const [title, advice] = hasFailed ? FAILED : NOTHING_FOUND;
  return (
    <KeyboardRoom style={[styles.place, { marginBottom: contentBottomInset }]}>
      <Picture />
      <Typography weight="600" align="center">
        {title}
      </Typography>
      <Typography variant="body2" align="center" color={colors.textSecondary}>
        {advice}
      </Typography>
    </KeyboardRoom>
  );
}

/**
 * Both palettes need the same four keys, because `Picture` reads them from whichever one is
 * chosen.
 */
const LIGHT = { ground: '#F2F2F7', paper: '#FFFFFF', line: '#D8D8E2', glass: '#767BED' };
const DARK = { ground: '#2B2B2D', paper: '#3A3A3D', line: '#56565B', glass: '#8F94F5' };

/** An envelope below an empty magnifying glass. */
function Picture() {
  // Later shapes are painted over earlier ones, so the lens must follow the envelope. Its fill is
  // slightly transparent and lets the envelope shimmer through.
  const { ground, paper, line, glass } = useTheme().isDark ? DARK : LIGHT;
  return (
    <Drawing width={157} height={157} viewBox="0 0 157 157" fill="none">
      <Circle cx={78.5} cy={78.5} r={66} fill={ground} />
      <Rect x={36} y={48} width={74} height={54} rx={9} fill={paper} stroke={line} strokeWidth={2.5} />
      <Path d="M38 54l29.5 22.5a9 9 0 0 0 11 0L108 54" stroke={line} strokeWidth={2.5} />
      <Circle cx={98} cy={92} r={20} fill={ground} fillOpacity={0.86} stroke={glass} strokeWidth={5} />
      <Path d="M113 107l14 14" stroke={glass} strokeWidth={8} />
      <Path d="M90 92h16" stroke={glass} strokeWidth={4} />
    </Drawing>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, paddingHorizontal: 32 },
});
