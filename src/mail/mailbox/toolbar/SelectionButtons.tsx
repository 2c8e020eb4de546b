/*
 * Offers what can be done with the selected messages, as round buttons that call the list's
 * actions. The open folder decides the set: Drafts gets a single discard button, other folders get
 * read, star, move and trash. Icons and labels are derived from the selection in each render, so
 * they follow it without state of their own.
 */
import { StyleSheet, View } from 'react-native';
import { getMailboxFlags } from '@/mail/folders/folderModel';
import { useAppSelector } from '@/store/hooks';
import { ICON_REGISTRY } from '@/ui/icons';
import type { ListActions } from '../actions/listActions';
import type { EmailListItem } from '../rows/emailListItem';
import { ToolbarControl } from './ToolbarControl';
import { CONTROL_GAP } from './toolbarGeometry';

const ICON_SIZE = 26;

interface SelectionButtonsProps {
  selected: readonly EmailListItem[];
  actions: ListActions;
}

/** The actions for the selected rows. */
export function SelectionButtons({ selected, actions }: SelectionButtonsProps) {
  const folder = useAppSelector((state) => state.mailbox.selected);
  const { isTrashFolder, isDraftsFolder } = getMailboxFlags(folder);
  // One unread message is enough to offer "Mark read": with two read and one unread selected the
  // button says so, and "Mark unread" appears only if all are read.
  const hasUnreadEmails = selected.some(({ isRead }) => !isRead);
  // The star works the same way: a single starred message turns the button into "Remove star".
  const hasStarredEmails = selected.some(({ isStarred }) => isStarred);
  // Discarding a draft goes through the same trashSelection as the bin does in other folders.
  if (isDraftsFolder) {
    return (
      <View style={styles.middle}>
        <ToolbarControl
          icon="eraser"
          label="Discard draft"
          size={ICON_SIZE}
          onPress={actions.trashSelection}
        />
      </View>
    );
  }
  return (
    <>
      <View style={styles.group}>
        <ToolbarControl
          icon={hasUnreadEmails ? 'envelope-open' : 'envelope-unread'}
          label={hasUnreadEmails ? 'Mark read' : 'Mark unread'}
          size={ICON_SIZE}
          onPress={actions.readSelection}
        />
        <ToolbarControl
          icon={hasStarredEmails ? 'star-filled' : 'star'}
          label={hasStarredEmails ? 'Remove star' : 'Star'}
          color={hasStarredEmails ? ICON_REGISTRY['remove-star'].tint : undefined}
          size={ICON_SIZE}
          onPress={actions.starSelection}
        />
      </View>
      <View style={styles.group}>
        <ToolbarControl
          icon="folder-move"
          label="Move to"
          size={ICON_SIZE}
          onPress={actions.openMoveToFolder}
        />
        <ToolbarControl
          icon="bin"
          label={isTrashFolder ? 'Delete forever' : 'Trash'}
          size={ICON_SIZE}
          onPress={actions.trashSelection}
        />
      </View>
    </>
  );
}

/**
 * The middle box fills the whole row to centre its button, so it lets touches beside the button
 * pass through.
 */
const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', pointerEvents: 'box-none' },
  group: { flexDirection: 'row', gap: CONTROL_GAP },
});
