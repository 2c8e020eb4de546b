/*
 * Draws one menu beside its anchor and shows a submenu in place of the entries it belongs to. The
 * number of rows gives the height, from which the position is worked out, while the presence value
 * fades and scales the result. Choices and requests to close only go to the owner, which answers
 * by setting `isVisible` to false. The owner must keep the menu mounted until `onDidDismiss`, or
 * the closing animation is cut off and that call doesn't come.
 */
import { useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, type View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { Touchable } from '../controls';
import { Glyph } from '../icons';
import { Layer, useDialog, useIsCovered, usePresence } from '../layers';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { MenuRow, ROW_HEIGHT, SEPARATOR_HEIGHT } from './MenuRow';
import { MARGIN, MENU_WIDTH, placeMenu } from './menuPlacement';
import type { ContextMenuItem, MenuAnchor } from './types';

const PADDING = 6;
/**
 * An empty rectangle in the window's corner. The placement then moves the menu inside the margins
 * and the safe area.
 */
const NO_ANCHOR: MenuAnchor = { x: 0, y: 0, width: 0, height: 0 };

interface ContextMenuProps {
  anchor?: MenuAnchor;
  items: readonly ContextMenuItem[];
  isVisible: boolean;
  onSelectItem: (id: string) => void;
  onRequestClose: () => void;
  /** Called once each time the menu has disappeared. */
  onDidDismiss: () => void;
}

export function ContextMenu({
  anchor = NO_ANCHOR,
  items,
  isVisible,
  onSelectItem,
  onRequestClose,
  onDidDismiss,
}: ContextMenuProps) {
  const { colors } = useTheme();
  const window = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const isCovered = useIsCovered();
  // The item whose children are shown, or undefined at the top level. Only one is held, so going
  // back leads straight to the top-level entries.
  const [parent, setParent] = useState<ContextMenuItem>();
  // Escape and the back button leave a submenu first and close the menu only from the top level. A
  // tap beside the menu skips this and asks to close at once.
  const leave = () => (parent ? setParent(undefined) : onRequestClose());
  const dialog = useDialog({ isActive: isVisible && !isCovered, onRequestClose: leave });
  const menu = useRef<View>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a submenu replaces the row that was pressed
  useEffect(() => beginReadingAt(menu.current), [parent]);

  const presence = usePresence(isVisible, onDidDismiss);
  // Halfway through, at 0.5, the menu is half opaque and has a scale of 0.86 + 0.07 = 0.93.
  const style = useAnimatedStyle(() => ({
    opacity: presence.value,
    transform: [{ scale: 0.86 + 0.14 * presence.value }],
  }));

  const shown = parent?.children ?? items;
  const separators = shown.filter(({ separatorAfter }) => separatorAfter).length;
  // Computed rather than measured, because the position is needed before the layout. Three entries
  // with one separator take 12 + 3 × 46 + 9 = 159; in a submenu the row that leads back adds 46,
  // making 205. If the place limits the height, the rows scroll.
  const height = 2 * PADDING + (shown.length + (parent ? 1 : 0)) * ROW_HEIGHT + separators * SEPARATOR_HEIGHT;
  const { transformOrigin, ...place } = placeMenu(anchor, height, { ...window, top, bottom });

  return (
    <Layer dialog={dialog} isCovered={isCovered} role="none" style={styles.layer}>
      <Pressable tabIndex={-1} accessible={false} onPress={onRequestClose} style={StyleSheet.absoluteFill} />
      <Animated.View
        ref={menu}
        role="menu"
        aria-label={parent?.title}
        style={[
          styles.menu,
          place,
          { maxWidth: window.width - 2 * MARGIN, transformOrigin, backgroundColor: colors.bgElevated },
          style,
        ]}
      >
        <ScrollView contentContainerStyle={styles.items} alwaysBounceVertical={false}>
          {parent && (
            <Touchable
              accessibilityRole="menuitem"
              accessibilityLabel="Back"
              onPress={() => setParent(undefined)}
              style={styles.parent}
            >
              <Glyph name="chevron-left" size={16} color={colors.iconSecondary} />
              <Typography
                weight="600"
                color={colors.textSecondary}
                numberOfLines={1}
                style={styles.parentTitle}
              >
                {parent.title}
              </Typography>
            </Touchable>
          )}
          {shown.map((item) => (
            <MenuRow
              key={item.id}
              item={item}
              onPress={() => (item.children ? setParent(item) : onSelectItem(item.id))}
            />
          ))}
        </ScrollView>
      </Animated.View>
    </Layer>
  );
}

/**
 * The padding and the height of the row that leads back use the same constants as the computed
 * height, and must change together with it.
 */
const styles = StyleSheet.create({
  // Above the sheets, which have menus, too, and above the toasts, which would cover the menu's rows.
  layer: { ...StyleSheet.absoluteFill, zIndex: 1100, elevation: 1100 },
  menu: {
    position: 'absolute',
    width: MENU_WIDTH,
    borderRadius: 16,
    overflow: 'hidden',
    boxShadow: '0 0 1px rgba(0, 0, 0, 0.25), 0 10px 36px rgba(0, 0, 0, 0.20)',
  },
  items: { paddingVertical: PADDING },
  parent: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
  parentTitle: { flex: 1, fontSize: 14 },
});
