/*
 * Shows a sheet with fixed ways to rework the text that is there already. A tap first closes the
 * sheet through the ref that the caller owns, and then hands over the option's key with a complete
 * prompt. The component keeps no state of its own and sends nothing itself, so the caller decides
 * what becomes of the prompt.
 */
import type { RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

type RefineOption = 'formal' | 'friendly' | 'shorter';

/**
 * The order here is the order of the rows. `title` is shown to the user, while only `instruction`
 * becomes part of the prompt. `key` also identifies the row for React, so it must stay unique.
 */
const OPTIONS: readonly { key: RefineOption; title: string; instruction: string; icon: GlyphName }[] = [
  { key: 'formal', title: 'Make more formal', instruction: 'Make this message more formal:', icon: 'tie' },
  { key: 'friendly', title: 'Make more friendly', instruction: 'Make this more friendly:', icon: 'smile' },
  { key: 'shorter', title: 'Shorten the text', instruction: 'Make this message shorten:', icon: 'shorten' },
];

interface WritingAssistantRefineBottomSheetProps {
  sheetRef: RefObject<BottomSheetHandle | null>;
  /** `instruction` is the prompt for the assistant. */
  onSelect: (key: RefineOption, instruction: string) => void;
  currentText: string;
}

/** Offers ready-made instructions for another version of the text. */
export function WritingAssistantRefineBottomSheet({
  sheetRef,
  onSelect,
  currentText,
}: WritingAssistantRefineBottomSheetProps) {
  const { colors, isDark } = useTheme();
  return (
    <BottomSheetComponent ref={sheetRef} detents={AS_HIGH_AS_CONTENT} accessibilityLabel="Refine prompt">
      <View style={styles.content}>
        <Typography accessibilityRole="header" color={colors.iconSecondary} style={styles.title}>
          REFINE PROMPT
        </Typography>
        {OPTIONS.map(({ key, title, instruction, icon }) => (
          <Touchable
            key={key}
            onPress={async () => {
              // The option is passed on only once the sheet has been dismissed; if that fails,
              // `onSelect` isn't called. With an empty ref there is nothing to wait for, and the
              // option is still passed on.
              await sheetRef.current?.dismiss();
              // For "Hi Bob" the first option gives "Make this message more formal:", a line break
              // and "Hi Bob".
              onSelect(key, `${instruction}\n${currentText}`);
            }}
            style={styles.row}
          >
            <Glyph name={icon} size={24} color={isDark ? colors.staticWhite : colors.iconPrimary} />
            <Typography style={styles.text}>{title}</Typography>
          </Touchable>
        ))}
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 16 },
  title: { fontSize: 15, lineHeight: 18, marginBottom: 8 },
  row: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { lineHeight: 24 },
});
