/*
 * Lists what a strong password must contain in a bottom sheet. It has no open state of its own:
 * the ref goes straight to the sheet, and its holder presents it.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { Typography } from '@/ui/typography';

/**
 * Each text is also the React key of its line, so no two may be equal.
 */
const CONTENTS = ['8 symbols', 'letter', 'number', 'special symbol or uppercase'];

export function PasswordTip({ ref }: { ref: Ref<BottomSheetHandle> }) {
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel="Password tip" detents={AS_HIGH_AS_CONTENT}>
      <View style={styles.tip}>
        <Typography accessibilityRole="header" variant="h3" font="secondary" weight="700">
          Password tip
        </Typography>
        <Typography>Strong password must contain:</Typography>
        <View>
          {CONTENTS.map((content) => (
            <Typography key={content}>{`• ${content}`}</Typography>
          ))}
        </View>
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({ tip: { gap: 12, padding: 24, paddingBottom: 32 } });
