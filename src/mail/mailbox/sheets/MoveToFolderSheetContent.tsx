/*
 * Draws the folders as tappable rows under a header that lies over them, with an optional row for
 * a new folder. It keeps no choice of its own: a tap hands the whole record to onSelectFolder, and
 * closing is left to the caller. An empty list draws no block, so only the row for a new folder
 * can remain.
 */
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FolderIcon } from '@/mail/folders';
import { getMailboxName, resolveMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { GlassIconButton } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import { BottomSheetHeader, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { getMoveToFolderSheetBackgroundColor } from './moveTargets';
import { BlockRow, RowBlock } from './RowBlock';

const CREATE_COLOR = '#0088FF';
const ICON_SIZE = 17;

interface MoveToFolderSheetContentProps {
  /**
   * Drawn in the order given. The ids are the keys of the rows, so they must be unique.
   */
  folders: readonly MailboxRecord[];
  onClose: () => void;
  onSelectFolder: (folder: MailboxRecord) => void;
  /**
   * Without it the row is left out, and the limit for bouncing changes too.
   */
  onCreateFolder?: () => void;
}

export function MoveToFolderSheetContent({
  folders,
  onClose,
  onSelectFolder,
  onCreateFolder,
}: MoveToFolderSheetContentProps) {
  const { colors, isDark } = useTheme();
  // Added to the space below the last row, so an inset of 34 gives 66 and the row can scroll clear
  // of the screen's edge.
  const { bottom } = useSafeAreaInsets();
  // Shared by the header and the scroll view. A shared value changes without React drawing the
  // component again.
  const scrollY = useSharedValue(0);
  // The list bounces from seven rows on, whichever they are: six folders with the row for a new
  // one, or seven folders without it.
  return (
    // Without this background the list would show through the title.
    <View
      style={[styles.content, { backgroundColor: getMoveToFolderSheetBackgroundColor(isDark, colors.bgApp) }]}
    >
      <BottomSheetHeader
        placement="overlay"
        title="Move to"
        titleStyle={styles.title}
        topInset={4}
        scrollY={scrollY}
        right={<GlassIconButton icon="close" accessibilityLabel="Close move to folder" onPress={onClose} />}
      />
      <SheetScrollView
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
        bounces={folders.length > (onCreateFolder ? 5 : 6)}
        contentContainerStyle={[styles.rows, { paddingBottom: bottom + 32 }]}
      >
        {folders.length > 0 && (
          <RowBlock>
            {folders.map((folder) => (
              <BlockRow
                key={folder.id}
                icon={
                  <FolderIcon
                    folder={resolveMailboxType(folder)}
                    size={ICON_SIZE}
                    color={colors.textPrimary}
                  />
                }
                title={getMailboxName(folder)}
                onPress={() => onSelectFolder(folder)}
              />
            ))}
          </RowBlock>
        )}
        {onCreateFolder && (
          <RowBlock>
            <BlockRow
              icon={<Icon name="add-folder" size={ICON_SIZE} color={CREATE_COLOR} />}
              title="Create a new folder"
              color={CREATE_COLOR}
              onPress={onCreateFolder}
            />
          </RowBlock>
        )}
      </SheetScrollView>
    </View>
  );
}

/**
 * The header is an overlay, so paddingTop of the rows has to keep the first one below it. A taller
 * header needs a larger value.
 */
const styles = StyleSheet.create({
  content: { flex: 1 },
  rows: { gap: 24, paddingTop: 92, paddingHorizontal: 16 },
  title: { fontSize: 22, lineHeight: 28 },
});
