/*
 * Renders the encryption types as a radio group in a sheet, with a help link fixed in the footer.
 * It holds no state: the chosen label and the lock arrive as props, and a press merely reports a
 * label through `onSelect`. The highlight therefore moves when the parent passes a new
 * `selectedType`, not at the press itself. Opening and closing is left to whoever owns `sheetRef`.
 */
import { memo, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { EncryptionTypeLabel } from '@/mail/outbox/types';
import { getNavBarClearance, Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useToolInk } from '../useToolInk';
import { EncryptionTypeIcon } from './EncryptionTypeIcon';
import { ENCRYPTION_TYPES } from './encryptionTypes';

/**
 * Kept outside the component so that every render passes the same array.
 */
const DETENTS = [0.9];

interface ComposerEncryptionBottomSheetProps {
  sheetRef: RefObject<BottomSheetHandle | null>;
  selectedType: EncryptionTypeLabel;
  /**
   * Disables the rows but not the help link, so a locked choice can still be looked up.
   */
  isLocked?: boolean;
  onSelect: (label: EncryptionTypeLabel) => void;
  onOpenInfo: () => void;
}

/** Lists the ways to encrypt a letter. */
export const ComposerEncryptionBottomSheet = memo(function ComposerEncryptionBottomSheet({
  sheetRef,
  selectedType,
  isLocked = false,
  onSelect,
  onOpenInfo,
}: ComposerEncryptionBottomSheetProps) {
  const { colors } = useTheme();
  const ink = useToolInk();
  const insets = useSafeAreaInsets();
  // The footer and the list share this value, so the last row can scroll clear of the footer. With
  // a clearance of 34 it is 50: the footer takes 40 + 50 = 90, and the list ends with the same 90
  // of padding.
  const bottom = 16 + getNavBarClearance(insets.bottom);
  const info = (
    <Touchable onPress={onOpenInfo} style={styles.info}>
      <Glyph name="info-circle" size={20} color={colors.textLink} />
      <Typography color={colors.textLink} style={styles.question}>
        Which encryption type to choose?
      </Typography>
    </Touchable>
  );
  return (
    <BottomSheetComponent
      ref={sheetRef}
      detents={DETENTS}
      accessibilityLabel="Choose encryption type"
      footer={info}
      footerStyle={{ paddingBottom: bottom }}
    >
      <SheetScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + INFO_HEIGHT }]}>
        <Typography accessibilityRole="header" variant="title" font="secondary" weight="700">
          Choose encryption type
        </Typography>
        <View role="radiogroup" aria-label="Choose encryption type" style={styles.rows}>
          {ENCRYPTION_TYPES.map((label) => {
            // Selection changes colours only. The unselected row keeps a transparent border of the
            // same width, so its content doesn't shift when it is selected.
            const isSelected = label === selectedType;
            return (
              <Touchable
                key={label}
                accessibilityRole="radio"
                aria-checked={isSelected}
                disabled={isLocked}
                onPress={() => onSelect(label)}
                style={[
                  styles.row,
                  { backgroundColor: colors.bgSearchMobile, borderColor: 'transparent' },
                  isSelected && {
                    backgroundColor: colors.staticVioletTransparent2,
                    borderColor: colors.borderDividerStroke,
                  },
                ]}
              >
                <EncryptionTypeIcon type={label} color={ink} />
                <Typography style={styles.label}>{label}</Typography>
                <Glyph name="chevron-right" size={20} color={colors.iconSecondary} />
              </Touchable>
            );
          })}
        </View>
      </SheetScrollView>
    </BottomSheetComponent>
  );
});

/**
 * Sets both the height of the footer's link and the space the list keeps for it. The component may
 * read it although it is declared further down, because rendering happens after the module has
 * run. `styles` reads it at once, so it must stay above that.
 */
const INFO_HEIGHT = 40;

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 6, gap: 20 },
  rows: { gap: 12 },
  row: {
    minHeight: 54,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 12,
    borderWidth: 1,
  },
  label: { flex: 1 },
  question: { flexShrink: 1 },
  info: {
    height: INFO_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
});
