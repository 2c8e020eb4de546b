/*
 * Shows a card as a row with a text area and a button, using the content that `describeRow`
 * chooses for its kind. A press on the text copies the row's value if it has one. The button opens
 * the link and copies only if there is none. An expired code changes its look but can still be
 * copied.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFittingText } from '@/ui/controls';
import { useAsOfNow } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SmartPressable } from '../SmartPressable';
import { TypeLabel } from '../TypeLabel';
import type { SmartCard } from '../types';
import { useCopy } from '../useCopy';
import { describeRow } from './rowContent';

interface SmartCardRowProps {
  card: SmartCard;
  /** `texts` is what the card shows about the link. The sender chose it, so it is checked against the address. */
  onOpenUrl: (url: string, texts: readonly string[]) => void;
}

/**
 * Shared by the style and `useFittingText`, so that the fitting starts from the size that the
 * title really has.
 */
const LARGE_SIZE = 34;

/** The card of a code, a parcel, an order or a request, with one button. */
export const SmartCardRow = memo(function SmartCardRow({ card, onOpenUrl }: SmartCardRowProps) {
  const { colors } = useTheme();
  const copyValueOf = useCopy();
  /** A long code shrinks instead of being cut off. */
  const fitting = useFittingText(LARGE_SIZE, 0.5);
  // A card without `expiresAt` never expires here, and a code is still valid in the very
  // millisecond of `expiresAt`.
  const isExpired = useAsOfNow(
    () => card.kind === 'otp' && card.expiresAt !== undefined && card.expiresAt < Date.now(),
  );
  const row = describeRow(card);
  // This return has to stay below the hooks, because React needs the same hooks in each render,
  // even if a new card has no row. An order with neither a number nor a merchant ends here.
  if (!row) return null;

  const { typeLabel, title, largeTitle, copyValue, actionLabel, url } = row;
  // Replaces nothing, because `describeRow` gives a code no subtitle of its own.
  const subtitle = isExpired ? 'Probably expired' : row.subtitle;
  // The value and the name in the toast can differ: for the order 'A-77' the clipboard gets
  // 'A-77', and the toast says '#A-77 copied'. A code is left out of its toast.
  const copy = () => {
    if (copyValue) copyValueOf(copyValue, card.kind === 'otp' ? 'Code copied' : `${title} copied`);
  };
  // The title goes along with the link because it can be the sender's own text, as the label of a
  // request is. It also completes the button's spoken label: 'Track' and the number 'A1' become
  // 'Track A1'.
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurfaceHovered }]}>
      <SmartPressable
        accessibilityRole={copyValue ? 'button' : 'text'}
        accessibilityHint={copyValue ? 'Copies to the clipboard' : undefined}
        disabled={!copyValue}
        pressedScale={1}
        pressedOpacity={0.6}
        onPress={copy}
        style={styles.text}
      >
        {typeLabel && <TypeLabel {...typeLabel} />}
        <View style={styles.titles}>
          <Typography
            {...(largeTitle && fitting)}
            selectable={Boolean(copyValue)}
            weight="600"
            font={largeTitle ? 'secondary' : 'primary'}
            color={isExpired ? colors.textTertiary : undefined}
            numberOfLines={largeTitle ? 1 : 2}
            style={[largeTitle ? styles.largeTitle : styles.title, isExpired && styles.expired]}
          >
            {title}
          </Typography>
          {subtitle && (
            <Typography variant="body2" color={colors.textTertiary} numberOfLines={1} style={styles.subtitle}>
              {subtitle}
            </Typography>
          )}
        </View>
      </SmartPressable>
      {actionLabel && (
        <SmartPressable
          accessibilityRole="button"
          accessibilityLabel={`${actionLabel} ${title}`}
          onPress={() => (url ? onOpenUrl(url, [title]) : copy())}
          style={[styles.button, { backgroundColor: colors.buttonPrimary }]}
        >
          <Typography
            font="secondary"
            weight="500"
            color={colors.buttonPrimaryText}
            style={styles.buttonLabel}
          >
            {actionLabel}
          </Typography>
        </SmartPressable>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, borderRadius: 16, padding: 16 },
  text: { flex: 1, minWidth: 0, gap: 8 },
  titles: { gap: 2 },
  largeTitle: { fontSize: LARGE_SIZE, lineHeight: LARGE_SIZE, letterSpacing: -0.68 },
  title: { lineHeight: 20.4 },
  expired: { textDecorationLine: 'line-through' },
  subtitle: { lineHeight: 19.6 },
  button: { borderRadius: 100, paddingHorizontal: 20, paddingVertical: 10 },
  buttonLabel: { fontSize: 16, lineHeight: 21.6, letterSpacing: -0.16 },
});
