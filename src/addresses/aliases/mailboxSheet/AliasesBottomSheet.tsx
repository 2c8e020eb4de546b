/*
 * Lists the account's own address and its aliases, and lets the user choose whose mail the mailbox
 * shows. A choice is written to the store and closes the sheet. Each alias has a menu, positioned
 * from measurements of its button, whose actions copy the address or lead to the edit screen.
 * While the menu is open, the rows and the background close it instead of doing their usual work.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Paths } from '@/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import { SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { copyText, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../../types';
import { aliasActions } from '../aliasSlice';
import { refetchAddresses } from '../refetchAddresses';
import { getVisibleAliases } from '../visibleAliases';
import { type AliasAction, AliasPopupMenu } from './AliasPopupMenu';
import { AliasRow, FilterRow } from './AliasRow';
import { getMenuTop } from './menuTop';
import { OwnAddress } from './OwnAddress';

const FIRST_STEP_MS = 100;

interface AliasesBottomSheetProps {
  onClose: () => void;
  onProfilePress: () => void;
  onCreatePress: () => void;
  /** Opens the form for a new address at once. */
  beginsWithCreation: boolean;
}

interface OpenMenu {
  alias: AliasRecord;
  top: number;
}

/** The list in the mailbox's sheet of addresses: a tap shows the mail of one address, a menu changes it. */
export function AliasesBottomSheet({
  onClose,
  onProfilePress,
  onCreatePress,
  beginsWithCreation,
}: AliasesBottomSheetProps) {
  const dispatch = useAppDispatch();
  const navigation = useNavigation();
  const { bottom } = useSafeAreaInsets();
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const aliases = useAppSelector(({ alias }) => alias.data);
  const selectedId = useAppSelector(({ alias }) => alias.selected?.id);
  const content = useRef<View>(null);
  // Which alias the menu belongs to and where it stands. This is separate from `isMenuOpen`
  // because the menu must stay mounted while it fades out; it is cleared when the menu reports
  // that it has closed.
  const [menu, setMenu] = useState<OpenMenu>();
  const [isMenuOpen, setMenuOpen] = useState(false);
  useEffect(() => void dispatch(refetchAddresses()), [dispatch]);

  // The parent may pass a new function on each render. The stable one keeps the effect below from
  // restarting its timer each time.
  const create = useStableCallback(onCreatePress);
  const hasKey = useAppSelector(({ user }) => !!user.xpub);
  // The form opens by itself only when it was asked for and the key is in the store. If the key
  // arrives later, the effect runs again and starts the timer then. The cleanup cancels a waiting
  // timer when the sheet unmounts or a condition changes.
  useEffect(() => {
    if (!beginsWithCreation || !hasKey) return;
    const timer = setTimeout(create, FIRST_STEP_MS);
    return () => clearTimeout(timer);
  }, [beginsWithCreation, hasKey, create]);

  const hideMenu = () => setMenuOpen(false);
  /** While a menu is open, a tap elsewhere only closes it. */
  const press = (act: () => void) => () => (isMenuOpen ? hideMenu() : act());
  // A second press on the same button closes the menu. A press on another alias's button moves it
  // there, and the changed key gives that menu a fresh state.
  const toggleMenu = (alias: AliasRecord, button: View | null) => {
    if (isMenuOpen && menu?.alias.id === alias.id) return hideMenu();
    // Both positions are measured in the window, so they can be compared, and `getMenuTop` gets
    // the button and the list's container in the same coordinates. Measuring answers through
    // callbacks, so the menu opens only after the second one, when its place is known. Without a
    // button nothing happens.
    button?.measureInWindow((_x, buttonTop, _width, buttonHeight) =>
      content.current?.measureInWindow((_left, top, _across, height) => {
        setMenu({ alias, top: getMenuTop({ top: buttonTop, height: buttonHeight }, { top, height }) });
        setMenuOpen(true);
      }),
    );
  };

  // Null removes the filter. The rows below pass it when the selected alias is tapped again, so a
  // second tap goes back to all aliases.
  const show = (alias: AliasRecord | null) => {
    dispatch(aliasActions.setSelected(alias));
    onClose();
  };
  const copy = async ({ address }: AliasRecord) => {
    if (!(await copyText(address))) return;
    triggerLight();
    showSuccessToast('Alias copied to clipboard');
  };
  // Copying leaves the sheet open. Renaming and deactivating both close it and open the same edit
  // screen; only deactivating adds an intent, since spreading `false` adds no field.
  const act = (action: AliasAction, alias: AliasRecord) => {
    if (action === 'copy') return void copy(alias);
    onClose();
    navigation.navigate(Paths.EditAlias, {
      alias,
      ...(action === 'deactivate' && { initialIntent: 'deactivate' }),
    });
  };

  // The container claims a touch only while a menu is open and no row or button below the finger
  // has taken it. Otherwise it stays out of the way of its children.
  return (
    <View
      ref={content}
      onResponderRelease={hideMenu}
      onStartShouldSetResponder={() => isMenuOpen}
      style={styles.content}
    >
      <OwnAddress onPress={press(onProfilePress)} />
      <SheetScrollView
        contentContainerStyle={[styles.list, { paddingBottom: bottom + 24 }]}
        onScrollBeginDrag={() => setMenu(undefined)}
      >
        <Typography
          accessibilityRole="header"
          color={colors.textTertiary}
          style={styles.section}
          variant="caption"
          weight="500"
        >
          ALIASES
        </Typography>
        <View accessibilityLabel="Aliases" accessibilityRole="radiogroup">
          <FilterRow
            icon={<Icon name="aliases" />}
            isMarked={selectedId === undefined}
            isSelected={selectedId === undefined}
            onPress={press(() => show(null))}
            title="All aliases enabled"
          />
          {getVisibleAliases(aliases).map((alias, place) => (
            <AliasRow
              key={alias.id}
              alias={alias}
              isSelected={alias.id === selectedId}
              onLongPress={() => void copy(alias)}
              onMorePress={(button) => toggleMenu(alias, button)}
              onPress={press(() => show(alias.id === selectedId ? null : alias))}
              place={place}
            />
          ))}
        </View>
        <FilterRow
          icon={<Icon name="add-account-circle" />}
          onPress={press(onCreatePress)}
          title="Create alias"
        />
      </SheetScrollView>
      {menu && (
        <AliasPopupMenu
          key={menu.alias.id}
          {...menu}
          isOpen={isMenuOpen}
          onAction={act}
          onClose={() => setMenu(undefined)}
          onRequestClose={hideMenu}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  list: { paddingHorizontal: 8 },
  section: { paddingHorizontal: 8, paddingVertical: 8 },
});
