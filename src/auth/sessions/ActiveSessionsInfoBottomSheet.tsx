import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

const DETENTS = [0.5];

interface ActiveSessionsInfoBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  onRequestClose: () => void;
}

export function ActiveSessionsInfoBottomSheet({ ref, onRequestClose }: ActiveSessionsInfoBottomSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent ref={ref} detents={DETENTS} accessibilityLabel="Active sessions">
      <View style={styles.content}>
        <Typography accessibilityRole="header" variant="h3" font="secondary" weight="700">
          Active sessions
        </Typography>
        <Typography color={colors.textSecondary}>Review and manage your active sessions.</Typography>
        <Typography color={colors.textSecondary} style={styles.lastText}>
          For your security, sign out from any devices and locations you don't recognize
        </Typography>
        <Button title="Got it" fullWidth onPress={onRequestClose} />
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1, gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24 },
  lastText: { flex: 1 },
});
