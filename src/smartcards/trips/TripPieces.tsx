/*
 * Draws the parts that make up a trip's card: its two ends, its labelled details and a row of link
 * buttons. The props take the shapes declared in `./tripContent`, so texts arrive ready to show
 * and only layout, fitting and presses are settled here. Large texts and button labels shrink to
 * fit, while details keep their size and stay on one line. Copying a value is handled inside
 * `Detail`, but opening a link is handed to the caller through `onOpenUrl`.
 */
import { StyleSheet, View } from 'react-native';
import { useFittingText } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SmartPressable } from '../SmartPressable';
import { useCopy } from '../useCopy';
import type { DetailContent, EndpointContent, TripContent } from './tripContent';

interface Aligned {
  align?: 'start' | 'end';
}

const toText = { start: 'left', end: 'right' } as const;

/**
 * Used both for fitting and in `styles.big`, so the two start from the same size. With the share
 * below, 34 shrinks to 17 at the least.
 */
const BIG_SIZE = 34;
/**
 * With a large system font two dates don't fit beside each other. They shrink down to this share of their size instead
 * of being cut off.
 */
const SMALLEST_SHARE = 0.5;

/**
 * Shared with `styles.buttonLabel` in the same way; 16 goes down to 12 at the least.
 */
const LABEL_SIZE = 16;
/** Two buttons share the width, and the sender chooses their labels. Long ones shrink down to this share. */
const SMALLEST_LABEL_SHARE = 0.75;

/** The start or the end of a trip. */
export function Endpoint({ big, small, align = 'start' }: EndpointContent & Aligned) {
  const { colors } = useTheme();
  const fitting = useFittingText(BIG_SIZE, SMALLEST_SHARE);
  return (
    <View style={styles.endpoint}>
      <Typography
        {...fitting}
        font="secondary"
        weight="600"
        align={toText[align]}
        numberOfLines={1}
        style={styles.big}
      >
        {big}
      </Typography>
      {small && (
        <Typography
          variant="body2"
          color={colors.textSecondary}
          align={toText[align]}
          numberOfLines={1}
          style={styles.small}
        >
          {small}
        </Typography>
      )}
    </View>
  );
}

/**
 * One pressable serves both kinds of detail. Without `isCopyable` it is disabled and announced as
 * text, so `onPress` matters for copyable values alone. The accessibility label joins label and
 * value, because they belong together when read aloud.
 */
export function Detail({ label, value, isCopyable = false, align = 'start' }: DetailContent & Aligned) {
  const { colors } = useTheme();
  const copy = useCopy();
  // The order of the styles counts: `whole` comes after `detail` and overrides its `flexShrink:
  // 1`.
  return (
    <SmartPressable
      accessibilityRole={isCopyable ? 'button' : 'text'}
      accessibilityLabel={`${label}: ${value}`}
      accessibilityHint={isCopyable ? 'Copies to the clipboard' : undefined}
      disabled={!isCopyable}
      pressedScale={1}
      pressedOpacity={0.6}
      onPress={() => copy(value, `${label} copied`)}
      style={[styles.detail, isCopyable && styles.whole, align === 'end' && styles.atEnd]}
    >
      <Typography color={colors.textTertiary} numberOfLines={1} style={styles.detailLabel}>
        {label}
      </Typography>
      <View style={styles.detailValue}>
        <Typography variant="description" numberOfLines={1} style={styles.shrinking}>
          {value}
        </Typography>
        {isCopyable && <Icon name="copy" size={14} color={colors.textTertiary} style={styles.icon} />}
      </View>
    </SmartPressable>
  );
}

interface ButtonsProps extends Pick<TripContent, 'buttons'> {
  onOpenUrl: (url: string) => void;
}

/**
 * A component of its own because `useFittingText` is a hook: called inside the `map` of `Buttons`,
 * it would run a varying number of times per render.
 */
function LinkButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors } = useTheme();
  const fitting = useFittingText(LABEL_SIZE, SMALLEST_LABEL_SHARE);
  return (
    <SmartPressable
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.button, { backgroundColor: colors.buttonPrimary }]}
    >
      <Typography
        {...fitting}
        font="secondary"
        weight="500"
        align="center"
        color={colors.buttonPrimaryText}
        numberOfLines={1}
        style={styles.buttonLabel}
      >
        {label}
      </Typography>
    </SmartPressable>
  );
}

export function Buttons({ buttons, onOpenUrl }: ButtonsProps) {
  // An empty row would still be a child of its parent and could take up a gap there.
  if (buttons.length === 0) return null;
  // The key joins label and URL, since two links may share one of them.
  return (
    <View style={styles.buttons}>
      {buttons.map(({ label, url }) => (
        <LinkButton key={`${label} ${url}`} label={label} onPress={() => onOpenUrl(url)} />
      ))}
    </View>
  );
}

/**
 * In `detailValue` the text gives way and the icon doesn't, so a long value can't squeeze the
 * icon. `flex: 1` on `button` splits the row evenly, and a single button fills it.
 */
const styles = StyleSheet.create({
  endpoint: { flexShrink: 1 },
  big: { fontSize: BIG_SIZE, lineHeight: BIG_SIZE, letterSpacing: -0.68 },
  small: { lineHeight: 19.6 },
  detail: { flexShrink: 1, gap: 2 },
  // A booking reference is never shortened; a long place beside it is.
  whole: { flexShrink: 0, maxWidth: '48%' },
  atEnd: { alignItems: 'flex-end' },
  detailLabel: { fontSize: 13, lineHeight: 18 },
  detailValue: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  shrinking: { flexShrink: 1 },
  icon: { flexShrink: 0 },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1, borderRadius: 100, paddingHorizontal: 8, paddingVertical: 10 },
  buttonLabel: { fontSize: LABEL_SIZE, lineHeight: 21.6, letterSpacing: -0.16 },
});
