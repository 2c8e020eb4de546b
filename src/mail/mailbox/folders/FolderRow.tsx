/*
 * Draws one folder of the list in two modes. Normally a press selects the folder, and a custom
 * folder also has a menu button. While reordering, selecting is disabled and each row shows a drag
 * handle instead. The row keeps no state of its own: it reports through callbacks, and the parent
 * supplies the position, the selection and the gesture.
 */
import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PanGesture } from 'react-native-gesture-handler';
import { FOLDER_CONFIG, getMailboxName, resolveMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import type { MenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { DragHandle } from './DragHandle';
import { FolderIconTile } from './FolderIconTile';

/**
 * The row's style uses this value, so changing it changes the drawn height.
 */
export const FOLDER_ROW_HEIGHT = 48;

interface FolderRowProps {
  item: MailboxRecord;
  /**
   * Counts from 0; the drag handle announces it as position + 1.
   */
  position: number;
  count: number;
  isReordering: boolean;
  isSelected: boolean;
  /** The user is dragging this row, which lies above the others. */
  isActive: boolean;
  dragGesture: PanGesture;
  onSelect: (folder: MailboxRecord) => void;
  onOpenMenu: (folder: MailboxRecord, anchor: MenuAnchor) => void;
  /**
   * Negative slots move the row up: the handle sends -1 for the up arrow and 1 for the down arrow.
   */
  onStep: (id: string, slots: number) => void;
}

/**
 * `memo` skips a render only if every prop keeps its identity, so callbacks and gesture should be
 * stable. The callbacks receive the folder or its id, which lets one function serve all rows.
 */
export const FolderRow = memo(function FolderRow({
  item,
  position,
  count,
  isReordering,
  isSelected,
  isActive,
  dragGesture,
  onSelect,
  onOpenMenu,
  onStep,
}: FolderRowProps) {
  const { colors, isDark } = useTheme();
  // Measured at the moment of the press, because scrolling changes where the button lies in the
  // window.
  const menuButton = useRef<View>(null);
  const { type, showsUnreadBadge } = FOLDER_CONFIG[resolveMailboxType(item)];
  const name = getMailboxName(item);
  // Is 0 for folders without a badge and during reordering. Both the badge and the spoken label
  // test this number, so they agree: 5 gives a badge and "name, 5 unread", 0 gives neither.
  const unseen = showsUnreadBadge && !isReordering ? item.unseen : 0;
  const selectedColor = isDark ? colors.bgSurfaceHovered : '#E6E6FF';
  // Dragging wins over selection, so a selected row loses its highlight while it is dragged. Other
  // rows have no background of their own.
  const backgroundColor = isActive ? colors.bgSurface : isSelected ? selectedColor : undefined;
  // The handle and the menu button are both 56 wide, so a custom folder's name keeps its room when
  // reordering starts.
  return (
    <View style={[styles.row, { backgroundColor }]}>
      <Touchable
        accessibilityLabel={unseen > 0 ? `${name}, ${unseen} unread` : name}
        // A browser reads `aria-current`. A phone has no such state and calls the folder selected.
        accessibilityState={{ selected: isSelected }}
        aria-current={isSelected || undefined}
        disabled={isReordering}
        onPress={() => onSelect(item)}
        style={styles.folder}
      >
        <FolderIconTile name={type} />
        <Typography
          weight={isSelected ? '600' : '400'}
          numberOfLines={1}
          ellipsizeMode="tail"
          style={styles.name}
        >
          {name}
        </Typography>
        {unseen > 0 && (
          <View style={[styles.badge, { backgroundColor: colors.bgMinorElement }]}>
            <Typography variant="caption" weight="500" color={colors.staticWhite}>
              {unseen}
            </Typography>
          </View>
        )}
      </Touchable>
      {isReordering && (
        <DragHandle
          name={name}
          position={position}
          count={count}
          gesture={dragGesture}
          onStep={(slots) => onStep(item.id, slots)}
        />
      )}
      {!isReordering && type === 'custom' && (
        <Touchable
          ref={menuButton}
          accessibilityLabel={`Change ${name}`}
          onPress={() =>
            menuButton.current?.measureInWindow((x, y, width, height) =>
              onOpenMenu(item, { x, y, width, height }),
            )
          }
          style={styles.menu}
        >
          <Icon name="ellipsis" size={22} color={colors.iconSecondary} />
        </Touchable>
      )}
    </View>
  );
});

/**
 * `minWidth: 0` lets the folder part shrink below its content's width, so a long name is cut with
 * an ellipsis and does not push the control at the end out of the row.
 */
const styles = StyleSheet.create({
  row: { height: FOLDER_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  folder: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  name: { flex: 1 },
  badge: { minWidth: 24, borderRadius: 12, paddingHorizontal: 8, paddingVertical: 3, alignItems: 'center' },
  menu: { width: 56, height: '100%', alignItems: 'center', justifyContent: 'center' },
});
