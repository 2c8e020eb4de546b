/*
 * Renders a read-only list with the icon, name and description of each encryption type. Names and
 * texts come from the same table that feeds the sheet where a type is chosen, so both show the
 * same types in the same order. Nothing here changes the choice: the back button hands control to
 * `onBack`, and the owner of `sheetRef` decides what is shown next.
 */
import { memo, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EncryptionTypeIcon } from './EncryptionTypeIcon';
import { ENCRYPTION_TYPES, getEncryptionTypeConfig } from './encryptionTypes';
import { SheetBackButton } from './SheetBackButton';

/**
 * A constant, so that the sheet gets the same array at every render.
 */
const DETENTS = [0.95];

interface ComposerEncryptionInfoBottomSheetProps {
  sheetRef: RefObject<BottomSheetHandle | null>;
  /**
   * Called by the button at the top of the list, which scrolls away with the text.
   */
  onBack: () => void;
}

/** Explains each way to encrypt a letter. */
export const ComposerEncryptionInfoBottomSheet = memo(function ComposerEncryptionInfoBottomSheet({
  sheetRef,
  onBack,
}: ComposerEncryptionInfoBottomSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent ref={sheetRef} detents={DETENTS} accessibilityLabel="Encryption types">
      <SheetScrollView contentContainerStyle={styles.content}>
        <SheetBackButton onPress={onBack} />
        {ENCRYPTION_TYPES.map((label) => (
          <View key={label} style={styles.type}>
            <View style={styles.heading}>
              <EncryptionTypeIcon type={label} size={24} color={colors.iconPrimary} />
              <Typography accessibilityRole="header" weight="600" style={styles.label}>
                {label}
              </Typography>
            </View>
            <Typography color={colors.textSecondary} style={styles.description}>
              {getEncryptionTypeConfig(label).description}
            </Typography>
          </View>
        ))}
      </SheetScrollView>
    </BottomSheetComponent>
  );
});

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 6, paddingBottom: 32, gap: 24 },
  type: { gap: 8 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { fontSize: 17 },
  description: { fontSize: 15, lineHeight: 21 },
});
