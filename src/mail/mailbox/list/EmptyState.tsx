/*
 * Fills the place of the rows when a list has loaded and holds nothing. Without a filter it shows
 * a picture and a short text; with one it also offers a button that clears the filters through the
 * store, after which the list is chosen anew from the changed state.
 */
import { StyleSheet, View } from 'react-native';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import type { FolderType } from '@/mail/folders/types';
import { messageActions } from '@/mail/lists/messageSlice';
import { useAppDispatch } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EmptyPicture } from './EmptyPicture';

interface EmptyStateProps {
  folderType: FolderType;
  /**
   * The mailbox page sets this for a message filter and also for a selected alias.
   */
  hasAppliedFilter: boolean;
}

/** A folder without mail, or a filter that no message passes. */
export function EmptyState({ folderType, hasAppliedFilter }: EmptyStateProps) {
  const { colors } = useTheme();
  const dispatch = useAppDispatch();
  // Both must be cleared: if the alias stayed selected, the page would still count as filtered and
  // this button would remain.
  const resetFilters = () => {
    dispatch(messageActions.setFilter('all'));
    dispatch(aliasActions.setSelected(null));
  };
  if (!hasAppliedFilter) {
    // Only the trash has a picture of its own here; every other folder shows the envelope.
    return (
      <View style={styles.middle}>
        <EmptyPicture subject={folderType === 'trash' ? 'trash' : 'mail'} />
        <Typography weight="600" align="center" color={colors.textTertiary} style={styles.text}>
          Messages will appear here
        </Typography>
      </View>
    );
  }
  return (
    <View style={styles.middle}>
      <EmptyPicture subject="filter" />
      <Typography weight="600" align="center" color={colors.textIllustration} style={styles.text}>
        {"You don't have such emails\nChange filter criteria"}
      </Typography>
      <Button title="Reset filters" onPress={resetFilters} fullWidth style={styles.button} />
    </View>
  );
}

/**
 * `flexGrow` takes up the height left in the scrolling content, which is what centres the picture;
 * without it the block would sit at the top.
 */
const styles = StyleSheet.create({
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 16 },
  text: { fontSize: 22, lineHeight: 28 },
  button: { minHeight: 56, marginTop: 24 },
});
