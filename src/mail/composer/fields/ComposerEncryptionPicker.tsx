/*
 * Renders the composer's row for the encryption method: a caption, the icon, the label and a
 * chevron. It holds no state and takes the label as given; a press is handed to onPress. When
 * locked, the row can't be pressed, is dimmed and shows a lock after the label.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { EncryptionTypeLabel } from '@/mail/outbox/types';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EncryptionTypeIcon } from '../encryption/EncryptionTypeIcon';
import { useToolInk } from '../useToolInk';

interface ComposerEncryptionPickerProps {
  encryptionType: EncryptionTypeLabel;
  /**
   * Should stay the same function between renders, because memo compares it and a new one renders
   * the row again.
   */
  onPress: () => void;
  isLocked?: boolean;
}

/** Shows how the letter is encrypted. A press opens the other ways. */
export const ComposerEncryptionPicker = memo(function ComposerEncryptionPicker({
  encryptionType,
  onPress,
  isLocked = false,
}: ComposerEncryptionPickerProps) {
  const { colors } = useTheme();
  const ink = useToolInk();
  return (
    <Touchable
      accessibilityLabel={`Encrypt: ${encryptionType}`}
      disabled={isLocked}
      onPress={onPress}
      style={[
        styles.row,
        { backgroundColor: isLocked ? colors.bgSurfaceHovered : colors.bgSurface },
        isLocked && styles.locked,
      ]}
    >
      <Typography color={colors.textTertiary} style={styles.label}>
        Encrypt:
      </Typography>
      <EncryptionTypeIcon type={encryptionType} size={20} color={ink} />
      <Typography
        numberOfLines={1}
        color={isLocked ? colors.textTertiary : colors.textPrimary}
        style={styles.type}
      >
        {isLocked ? `${encryptionType} 🔒` : encryptionType}
      </Typography>
      <Glyph name="chevron-right" size={20} color={ink} />
    </Touchable>
  );
});

/**
 * The label takes the free width, so the chevron stands at the end of the row however short the
 * label is.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 52,
    paddingHorizontal: 16,
    borderRadius: 24,
  },
  locked: { opacity: 0.5 },
  label: { fontSize: 17, lineHeight: 23 },
  type: { flex: 1, fontSize: 16 },
});
