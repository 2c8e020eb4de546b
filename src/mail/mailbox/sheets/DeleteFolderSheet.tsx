/*
 * Asks which folder takes the mail of a folder that is to be deleted, starts the deletion and
 * shows how it ends. The parent owns the target and does the work in onDelete, and this component
 * keeps only whether a deletion is running and whether the last one failed. A failure appears in
 * the sheet while it is open, and as a toast after it was closed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FolderIcon } from '@/mail/folders';
import { getMailboxName, isMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { Button, Touchable } from '@/ui/controls';
import { useIsOpen } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';

const FAILED = 'Failed to delete folder. Please try again.';

interface DeleteFolderSheetProps {
  /** The folder that takes the mail. */
  target: MailboxRecord | null;
  /**
   * The new choice has to come back through target, because the sheet stores none itself.
   */
  onChooseTarget: () => void;
  /** Must reject when the folder was not deleted. */
  onDelete: (targetId: string) => Promise<void>;
  onClose: () => void;
}

/** Content of the sheet that deletes a folder which still holds mail. */
export function DeleteFolderSheet({ target, onChooseTarget, onDelete, onClose }: DeleteFolderSheetProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [isDeleting, setIsDeleting] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  // A function and not a value: it is asked after the wait, when a boolean from the render that
  // started the deletion would be out of date.
  const isOpen = useIsOpen();

  const deleteFolder = async () => {
    if (!target) return;
    // A second attempt starts without the message of the first.
    setHasFailed(false);
    setIsDeleting(true);
    try {
      // A rejection is the only sign of failure here. If onDelete caught its own error and
      // resolved, the sheet would close as if the folder were gone.
      await onDelete(target.id);
      // After a long wait the user may have closed this question, and opened another.
      if (isOpen()) onClose();
    } catch {
      if (isOpen()) setHasFailed(true);
      else showErrorToast(FAILED);
    }
    // Reached after success and failure alike, because the catch block doesn't throw again.
    // Without it the button would go on loading after a failure, and the target couldn't be
    // changed.
    setIsDeleting(false);
  };

  // Serves as both the visible text and the accessibility label of the row. While it is the
  // prompt, the delete button is disabled.
  const title = target ? getMailboxName(target) : 'Move emails to...';
  return (
    <View style={[styles.sheet, { paddingBottom: bottom + 24 }]}>
      <Typography accessibilityRole="header" variant="h2" weight="700" font="secondary" style={styles.title}>
        Delete folder
      </Typography>
      <Typography color={colors.textSecondary}>Choose what to do with emails inside</Typography>
      <Touchable
        accessibilityLabel={title}
        disabled={isDeleting}
        onPress={onChooseTarget}
        style={[styles.target, { borderColor: colors.borderInactiveStroke }]}
      >
        <FolderIcon folder={isMailboxType(target, 'inbox') ? 'inbox' : undefined} size={22} />
        <Typography numberOfLines={1} style={styles.targetName}>
          {title}
        </Typography>
        <Glyph name="chevron-right" size={18} color={colors.iconSecondary} />
      </Touchable>
      {hasFailed && (
        <Typography
          accessibilityRole="alert"
          variant="body2"
          align="center"
          color={colors.statusErrorMessage}
        >
          {FAILED}
        </Typography>
      )}
      <Button
        title="Delete folder"
        fullWidth
        disabled={!target}
        loading={isDeleting}
        onPress={deleteFolder}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 8, paddingTop: 8, paddingHorizontal: 16 },
  title: { letterSpacing: 0 },
  target: {
    height: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 12,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 16,
  },
  targetName: { flex: 1 },
  button: { marginTop: 12 },
});
