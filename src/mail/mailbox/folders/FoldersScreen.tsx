/*
 * Shows the folders from the store as rows of a scrolling card, beneath a header that reads the
 * same scroll position. Selecting a folder changes the store and goes back, while a row's menu
 * leads to the rename sheet or to the deletion steps. One header button switches reordering on and
 * off: the list hands a changed order to useFolderOrder, and switching off asks that hook to save
 * it. The sheets are part of the screen's tree from the start and are opened by name, so a sheet's
 * content depends on state held here.
 */
import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import type { MailboxRecord } from '@/mail/folders/types';
import { messageActions } from '@/mail/lists/messageSlice';
import { moveFocus } from '@/platform/keyboardFocus';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { Touchable } from '@/ui/controls';
import { GlassIconButton } from '@/ui/glass';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { iconMenuFields } from '@/ui/icons';
import { type ContextMenuItem, type MenuAnchor, useContextMenu } from '@/ui/menu';
import { BottomSheetComponent, dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ReorderableList } from '../reorder/ReorderableList';
import type { ReorderableRowState } from '../reorder/types';
import { useSurroundingScroll } from '../reorder/useSurroundingScroll';
import { CreateFolderBottomSheet, FULL_HEIGHT } from '../sheets/CreateFolderBottomSheet';
import type { FolderNameFormHandle } from '../sheets/FolderNameForm';
import { RenameFolderSheet } from '../sheets/RenameFolderSheet';
import { COLLAPSIBLE_HEADER_HEIGHT, CollapsibleBlurHeader } from './CollapsibleBlurHeader';
import { FolderDeletionSheets } from './FolderDeletionSheets';
import { FolderIconTile } from './FolderIconTile';
import { FOLDER_ROW_HEIGHT, FolderRow } from './FolderRow';
import { ReorderAction } from './ReorderAction';
import { useFolderDeletionSheets } from './useFolderDeletionSheets';
import { useFolderOrder } from './useFolderOrder';

/**
 * openMenu branches on these ids, so changing one here means changing it there too.
 */
const MENU: ContextMenuItem[] = [
  { id: 'rename', title: 'Rename folder', separatorAfter: true, ...iconMenuFields('rename') },
  { id: 'delete', title: 'Delete folder', destructive: true, ...iconMenuFields('trash') },
];

/** Lists all folders. The user opens one, renames, deletes or creates folders, and changes their order. */
export function Folders() {
  const navigation = useNavigation();
  const dispatch = useAppDispatch();
  const insets = useSafeAreaInsets();
  const { colors, isDark } = useTheme();
  const { triggerLight } = useHaptics();
  const menu = useContextMenu();
  const folders = useAppSelector((state) => state.mailbox.data);
  // Only the id is read, so a change to another field of the selected folder doesn't by itself
  // render the screen again.
  const selectedId = useAppSelector((state) => state.mailbox.selected?.id);
  const [isReordering, setIsReordering] = useState(false);
  // Follows the list's active state. While it is true the page can't scroll, and the card stops
  // clipping its rows.
  const [isDragging, setIsDragging] = useState(false);
  // Closing the sheet leaves this set; it changes when the user picks another folder to rename.
  const [renamedId, setRenamedId] = useState<string>();
  // Looked up on each render instead of stored, so the sheet gets the folder's current record. It
  // is undefined before the first rename and after the folder has left the list.
  const renamed = folders.find(({ id }) => id === renamedId);
  const renameForm = useRef<FolderNameFormHandle>(null);
  // The card outlives its rows, so it can take the focus after a deletion.
  const list = useRef<View>(null);
  const order = useFolderOrder();
  // `renamed` is undefined in two cases: nothing was chosen yet, or the chosen folder has gone.
  // Only the second has an id, and only then must the sheet close.
  const isRenamedGone = renamedId !== undefined && !renamed;
  // Another device may delete the folder while the user types its new name.
  useEffect(() => {
    if (isRenamedGone) void dismissSheet(SheetName.FolderScreenRename);
  }, [isRenamedGone]);
  // One object serves both ends of a deletion: the menu starts it through deleteFolder, and
  // FolderDeletionSheets receives the same object as its steps.
  const deletion = useFolderDeletionSheets();

  // Lets the header reach 13 points into the top inset, but never gives a negative value: an inset
  // of 47 becomes 34, and an inset of 0 stays 0.
  const topInset = Math.max(0, insets.top - 13);
  // The event handlers go to the ScrollView, while `scroll` is shared by the header and the
  // reorderable list. The argument is the height that the header covers at the top, the same sum
  // that begins the content's top padding.
  const { scroll, ...scrollEvents } = useSurroundingScroll(topInset + COLLAPSIBLE_HEADER_HEIGHT);

  // The filter returns to "all" before the folder changes, so the new folder is never selected
  // under the filter of the former one.
  const select = useStableCallback((folder: MailboxRecord) => {
    dispatch(messageActions.setFilter('all'));
    dispatch(mailboxActions.setSelected(folder));
    navigation.goBack();
  });
  const openMenu = useStableCallback((folder: MailboxRecord, anchor: MenuAnchor) =>
    menu.show({
      anchor,
      items: MENU,
      onSelect: (id) => {
        // Every id other than "delete" ends in the rename branch, so a further menu item needs a
        // branch of its own.
        if (id === 'delete') {
          // The button that had the focus disappears with its folder.
          void deletion.deleteFolder(folder.id).then(() => moveFocus(list.current, 'whenFree'));
        } else {
          // The id is set before the sheet is presented because the form is rendered only when
          // `renamed` has a folder. Focusing the form waits for onDidPresent, and the optional
          // call there covers a form that isn't mounted.
          setRenamedId(folder.id);
          void presentSheet(SheetName.FolderScreenRename);
        }
      },
    }),
  );
  const toggleReordering = () => {
    triggerLight();
    // Here isReordering is still the old value: true means that the user is finishing, so this is
    // the moment to save. The save isn't awaited, and the mode ends at once.
    if (isReordering) void order.save();
    setIsReordering(!isReordering);
  };

  // The callback gets a new identity when the folder count, the mode or the selection changes. A
  // value used in the row but left out of the dependencies would stay stale.
  const renderRow = useCallback(
    (row: ReorderableRowState<MailboxRecord>) => (
      <FolderRow
        {...row}
        count={folders.length}
        isReordering={isReordering}
        isSelected={!isReordering && row.item.id === selectedId}
        onSelect={select}
        onOpenMenu={openMenu}
      />
    ),
    [folders.length, isReordering, selectedId, select, openMenu],
  );
  const background = isDark ? colors.bgApp : '#F2F2F7';
  // This is an array that gets nested in other style arrays. React Native flattens them and the
  // last value wins, so underDraggedRow can override the card's overflow.
  const card = [styles.card, { backgroundColor: colors.bgSurface }];
  return (
    <View style={[styles.screen, { backgroundColor: background }]}>
      <CollapsibleBlurHeader
        scrollY={scroll.y}
        topInset={topInset}
        left={<GlassIconButton icon="back" accessibilityLabel="Back" onPress={() => navigation.goBack()} />}
        right={<ReorderAction isReordering={isReordering} onPress={toggleReordering} />}
      />
      <Animated.ScrollView
        ref={scroll.ref}
        {...scrollEvents}
        scrollEnabled={!isDragging}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          { paddingTop: topInset + COLLAPSIBLE_HEADER_HEIGHT + 24, paddingBottom: insets.bottom + 32 },
        ]}
      >
        <View ref={list} style={[card, isDragging && styles.underDraggedRow]}>
          <View style={[styles.intro, { borderColor: colors.borderDividerStroke }]}>
            <FolderIconTile name="own-folder" size={54} />
            <Typography accessibilityRole="header" variant="h3" weight="600" font="secondary">
              Folders
            </Typography>
            <Typography variant="body2" align="center" color={colors.textSecondary}>
              Create, manage, and reorder folders to keep your email workspaces organized.
            </Typography>
          </View>
          <ReorderableList
            items={folders}
            rowHeight={FOLDER_ROW_HEIGHT}
            isReorderable={isReordering}
            renderRow={renderRow}
            onOrderChange={order.setOrder}
            onActiveChange={(isActive) => {
              // Runs at both the start and the end of a drag, but the haptic marks only the start.
              setIsDragging(isActive);
              if (isActive) triggerLight();
            }}
            orderResetToken={order.orderResetToken}
            scroll={scroll}
          />
        </View>
        <Touchable
          onPress={() => void presentSheet(SheetName.FolderScreenCreate)}
          style={[card, styles.create]}
        >
          <Typography color="#0088FF">Create a new folder</Typography>
        </Touchable>
      </Animated.ScrollView>
      <CreateFolderBottomSheet name={SheetName.FolderScreenCreate} backgroundColor={background} />
      <BottomSheetComponent
        name={SheetName.FolderScreenRename}
        detents={FULL_HEIGHT}
        cornerRadius={24}
        grabber={false}
        backgroundColor={background}
        accessibilityLabel="Rename folder"
        onDidPresent={() => renameForm.current?.focus()}
      >
        {renamed && (
          <RenameFolderSheet
            ref={renameForm}
            folder={renamed}
            onClose={() => void dismissSheet(SheetName.FolderScreenRename)}
          />
        )}
      </BottomSheetComponent>
      <FolderDeletionSheets steps={deletion} />
    </View>
  );
}

/**
 * The card clips its rows to the rounded corners. During a drag, underDraggedRow lifts that
 * clipping and raises the card above the create button that follows it, so a row can be seen past
 * the card's edge.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { gap: 24, paddingHorizontal: 16 },
  card: { borderRadius: 22, overflow: 'hidden' },
  underDraggedRow: { overflow: 'visible', zIndex: 1 },
  intro: { alignItems: 'center', gap: 8, padding: 20, borderBottomWidth: StyleSheet.hairlineWidth },
  create: { height: 48, justifyContent: 'center', paddingHorizontal: 16 },
});
