/*
 * Draws the chips on a row's lower line: a pressable one that copies a verification code, and a
 * clipped line of them for attached files. Both kinds share `styles.chip` and thereby
 * `CHIP_HEIGHT`, which the list adds to a row's height without measuring, so a chip must not grow
 * with its content.
 */
import { StyleSheet, View } from 'react-native';
import { ROW_PART } from '@/platform/listKeys';
import { Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { AttachmentIcon, Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { copyText, showCopyToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import type { EmailAttachment } from './emailListItem';
import { CHIP_HEIGHT } from './rowSize';

/**
 * Given as `hitSlop`: a chip 28 high takes touches over 28 + 2 × 4 = 36.
 */
const TOUCH_MARGIN = 4;

interface ChipsProps {
  /** A selected row has the chips' usual colour, so they take another one. */
  isSelected: boolean;
}

export function CopyCodeChip({ code, isSelected }: ChipsProps & { code: string }) {
  const { colors } = useTheme();
  const { triggerSuccess } = useHaptics();
  // Haptics and toast wait for `copyText` to report success, so a failed copy is never announced
  // as done.
  const copy = async () => {
    if (!(await copyText(code))) return;
    triggerSuccess();
    showCopyToast('Code copied');
  };
  return (
    <Touchable
      {...ROW_PART}
      accessibilityLabel={`Copy code ${code}`}
      hitSlop={TOUCH_MARGIN}
      onPress={copy}
      style={[styles.chip, { backgroundColor: isSelected ? colors.bgSurface : colors.attachBadgeBg }]}
    >
      <Icon name="smart-code" size={14} color={colors.attachBadgeText} />
      <Typography color={colors.attachBadgeText} style={[styles.chipText, styles.code]}>
        {code}
      </Typography>
      <Icon name="copy" size={14} color={colors.attachBadgeText} />
    </Touchable>
  );
}

/** One line of attachment chips. Those that don't fit are cut off. */
export function AttachmentChips({
  attachments,
  isSelected,
}: ChipsProps & { attachments: readonly EmailAttachment[] }) {
  const { colors } = useTheme();
  // One style object serves the whole line.
  const background = { backgroundColor: isSelected ? colors.bgSurface : colors.attachBadgeBg };
  return (
    <View style={styles.attachments}>
      {attachments.slice(0, MOST_CHIPS_IN_VIEW).map(({ id, fileName }) => (
        <View key={id} style={[styles.chip, background]}>
          <AttachmentIcon fileName={fileName} variant="compact" style={styles.icon} />
          <Typography color={colors.attachBadgeText} numberOfLines={1} style={styles.chipText}>
            {fileName || 'Attachment'}
          </Typography>
        </View>
      ))}
    </View>
  );
}

/** No window has room for more. */
const MOST_CHIPS_IN_VIEW = 12;

/**
 * Chips keep their width (`flexShrink: 0`), so a crowded line runs over and is cut at its end
 * instead of squeezing each chip. Inside a chip it is the text that shrinks, so a long file name
 * is shortened within the 200 limit while the icon stays whole.
 */
const styles = StyleSheet.create({
  attachments: { flex: 1, flexDirection: 'row', gap: 6, overflow: 'hidden' },
  chip: {
    height: CHIP_HEIGHT,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 8,
    borderRadius: 8,
    maxWidth: 200,
  },
  icon: { flexShrink: 0 },
  chipText: { fontSize: 13, lineHeight: 18, flexShrink: 1 },
  code: { fontFamily: 'monospace', letterSpacing: 1.5 },
});
