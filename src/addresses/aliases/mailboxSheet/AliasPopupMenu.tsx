/*
 * Draws a small floating menu for one alias, which fades and slides in and out. A tap on an item
 * doesn't act at once: the choice is kept, the parent is asked to close, and the action runs when
 * the fade has ended. The parent therefore has to keep the menu mounted after `isOpen` turns
 * false, until `onClose` is called.
 */
import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { iconMenuFields } from '@/ui/icons';
import { Layer, useDialog, useIsCovered, usePresence } from '@/ui/layers';
import { type ContextMenuItem, MenuRow } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import type { AliasRecord } from '../../types';

export type AliasAction = 'copy' | 'rename' | 'deactivate';

const ITEMS: readonly (ContextMenuItem & { id: AliasAction })[] = [
  { id: 'copy', title: 'Copy', separatorAfter: true, ...iconMenuFields('copy') },
  { id: 'rename', title: 'Rename', separatorAfter: true, ...iconMenuFields('rename') },
  { id: 'deactivate', title: 'Deactivate', ...iconMenuFields('deactivate') },
];
const DURATIONS = { comeMs: 200, goMs: 150 };
const SLIDE = 10;

interface AliasPopupMenuProps {
  alias: AliasRecord;
  /**
   * The distance from the top of the parent, since the menu is positioned absolutely inside it.
   */
  top: number;
  isOpen: boolean;
  onRequestClose: () => void;
  onAction: (action: AliasAction, alias: AliasRecord) => void;
  /** Called after the menu has faded and the chosen action has run. */
  onClose: () => void;
}

/** The menu of one alias in the list. */
export function AliasPopupMenu({
  alias,
  top,
  isOpen,
  onRequestClose,
  onAction,
  onClose,
}: AliasPopupMenuProps) {
  const { colors } = useTheme();
  const isCovered = useIsCovered();
  // Keeps the tapped item until the fade is over. Nothing drawn depends on it, so a ref is enough
  // and no render is caused.
  const choice = useRef<AliasAction>(undefined);
  // A menu that is covered by another layer stops being the active dialog, although it may still
  // be open.
  const dialog = useDialog({ isActive: isOpen && !isCovered, onRequestClose, isInScreen: true });
  const presence = usePresence(
    isOpen,
    () => {
      // The action comes before `onClose`, which lets the parent drop the menu. Without a choice,
      // as after a tap elsewhere, only `onClose` runs.
      if (choice.current) onAction(choice.current, alias);
      onClose();
    },
    DURATIONS,
  );
  // At 0 the menu is invisible and 10 points too low, at 0.5 it is half opaque and 5 points too
  // low, and at 1 it is in place.
  const style = useAnimatedStyle(() => ({
    opacity: presence.value,
    transform: [{ translateY: SLIDE * (1 - presence.value) }],
  }));
  return (
    <Layer
      aria-label={alias.address}
      dialog={dialog}
      isCovered={isCovered}
      role="menu"
      style={[styles.place, { top }]}
    >
      <Animated.View style={[styles.menu, { backgroundColor: colors.bgElevated }, style]}>
        {ITEMS.map((item) => (
          <MenuRow
            key={item.id}
            item={item}
            onPress={() => {
              // Has to be stored before the request to close, because the callback at the end of
              // the fade reads it.
              choice.current = item.id;
              onRequestClose();
            }}
          />
        ))}
      </Animated.View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', right: 12, width: 200, zIndex: 1 },
  menu: {
    paddingVertical: 3,
    borderRadius: 16,
    overflow: 'hidden',
    boxShadow: '0 0 1px rgba(0, 0, 0, 0.25), 0 10px 36px rgba(0, 0, 0, 0.20)',
  },
});
