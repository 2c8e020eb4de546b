import { StyleSheet, View } from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EmptyPicture } from './EmptyPicture';

interface EmptyStateProps {
  folderType: FolderType;
  hasAppliedFilter: boolean;
  contentBottomInset: number;
  onResetFilters: () => void;
}

/** A folder without mail, or a filter that no message passes. */
export function EmptyState({
  folderType,
  hasAppliedFilter,
  contentBottomInset,
  onResetFilters,
}: EmptyStateProps) {
  const { colors } = useTheme();
  if (!hasAppliedFilter) {
    return (
      <View style={[styles.middle, styles.untouched]}>
        <EmptyPicture subject={folderType === 'trash' ? 'trash' : 'mail'} />
        <Typography weight="600" align="center" color={colors.textTertiary} style={styles.text}>
          Messages will appear here
        </Typography>
      </View>
    );
  }
  return (
    <View style={[styles.middle, { paddingBottom: contentBottomInset }]}>
      <EmptyPicture subject="filter" />
      <Typography weight="600" align="center" color={colors.textIllustration} style={styles.text}>
        {"You don't have such emails\nChange filter criteria"}
      </Typography>
      <Button title="Reset filters" onPress={onResetFilters} fullWidth style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 16 },
  // The list beneath can still be pulled down.
  untouched: { pointerEvents: 'none' },
  text: { fontSize: 22, lineHeight: 28 },
  button: { minHeight: 56, marginTop: 24 },
});
