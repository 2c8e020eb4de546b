/*
 * Shows a sheet about alias slots, with one text for enterprise accounts and another for the rest.
 * The caller opens it through `ref` and supplies the limit; the account kind comes from the store.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface AliasesInfoBottomSheetProps {
  ref?: Ref<BottomSheetHandle>;
  /**
   * Appears in the text only: the sheet neither counts aliases nor enforces the limit.
   */
  maxCount: number;
  /**
   * Runs when the button is pressed. The button doesn't dismiss the sheet by itself, so the
   * callback has to do it, or the sheet stays open.
   */
  onClose: () => void;
}

/** Explains how many aliases the account may have. */
export function AliasesInfoBottomSheet({ ref, maxCount, onClose }: AliasesInfoBottomSheetProps) {
  const { colors } = useTheme();
  // Picks the wording: only the enterprise text points to an administrator, while both say that
  // deleted aliases keep their slots.
  const isEnterprise = useAppSelector(userSelectors.isEnterprise);
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel="Alias slots" detents={AS_HIGH_AS_CONTENT}>
      <View style={styles.content}>
        <Typography accessibilityRole="header" font="secondary" variant="h3" weight="700">
          Alias slots
        </Typography>
        <Typography color={colors.textSecondary} style={styles.text}>
          {isEnterprise
            ? `Your workspace plan includes ${maxCount} alias slots. Aliases that were created and then deleted still count as used slots. Contact your workspace administrator if you need more.`
            : `On the Vorlix Mail Plus plan, you have ${maxCount} alias slots in total. Aliases that were created and then deleted still count as used slots.`}
        </Typography>
        <Button fullWidth onPress={onClose} title="Got it" />
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  text: { marginBottom: 16 },
});
