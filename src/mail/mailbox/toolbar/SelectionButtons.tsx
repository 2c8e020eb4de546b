import { StyleSheet, View } from 'react-native';
import { ICON_REGISTRY } from '@/ui/icons';
import type { BottomToolbarProps } from '../types';
import { ToolbarControl } from './ToolbarControl';
import { CONTROL_GAP } from './toolbarGeometry';

const ICON_SIZE = 26;

type SelectionButtonsProps = Pick<
  BottomToolbarProps,
  | 'isTrashFolder'
  | 'isDraftsFolder'
  | 'hasUnreadEmails'
  | 'hasStarredEmails'
  | 'onUnreadPress'
  | 'onStarPress'
  | 'onMoveToPress'
  | 'onTrashPress'
>;

/** What can be done with the selected rows. */
export function SelectionButtons({
  isTrashFolder = false,
  isDraftsFolder = false,
  hasUnreadEmails,
  hasStarredEmails,
  onUnreadPress,
  onStarPress,
  onMoveToPress,
  onTrashPress,
}: SelectionButtonsProps) {
  if (isDraftsFolder) {
    return (
      <View style={styles.middle}>
        <ToolbarControl icon="eraser" label="Discard draft" size={ICON_SIZE} onPress={onTrashPress} />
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
          onPress={onUnreadPress}
        />
        <ToolbarControl
          icon={hasStarredEmails ? 'star-filled' : 'star'}
          label={hasStarredEmails ? 'Remove star' : 'Star'}
          color={hasStarredEmails ? ICON_REGISTRY['remove-star'].tint : undefined}
          size={ICON_SIZE}
          onPress={onStarPress}
        />
      </View>
      <View style={styles.group}>
        <ToolbarControl icon="folder-move" label="Move to" size={ICON_SIZE} onPress={onMoveToPress} />
        <ToolbarControl
          icon="bin"
          label={isTrashFolder ? 'Delete forever' : 'Trash'}
          size={ICON_SIZE}
          onPress={onTrashPress}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', pointerEvents: 'box-none' },
  group: { flexDirection: 'row', gap: CONTROL_GAP },
});
