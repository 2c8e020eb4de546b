/*
 * Joins a mail row with its swipe gesture, the actions beneath it and a context menu. Folder flags
 * and width give the sides, the sides and the message's state give the actions, and the same
 * action objects then serve taps, full swipes, the menu and the child row. `useRowSwipe` supplies
 * `translateX`, which drives the card's position and shape, and `isOpen`, which decides whether
 * the actions below can be reached.
 */
import { cloneElement, useLayoutEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { interpolateColor, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { answerContextClick } from '@/platform/contextClick';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { useContentWidth, useHaptics, useStableCallback } from '@/ui/hooks';
import { iconMenuFields } from '@/ui/icons';
import { useContextMenu } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import type { RowAction, SwipeableRowProps } from '../types';
import { getRowActions } from './rowActions';
import { SwipeRowActions } from './SwipeRowActions';
import { getSwipeSides } from './swipeSides';
import { useRowSwipe } from './useRowSwipe';

const CARD_RADIUS = 26;
/** Of the way to the open row, after which the card has its full shape. */
const SHAPED_AT = 0.35;

/**
 * A single function for the whole module: a default written inline would be new on each render and
 * make the `actions` memo useless.
 */
const nothing = () => {};

/**
 * Lays a row on a card that can be dragged aside from its ends, over the actions that lie below. A long drag performs
 * the action at its end at once.
 */
export function SwipeableRow({
  children,
  onReadUnread,
  onStar,
  onMove,
  onTrash,
  onJunk = nothing,
  onRestore = nothing,
  isRead = true,
  isStarred = false,
  isTrashFolder = false,
  isDraftsFolder = false,
  isSuspicious = false,
  swipeEnabled = true,
  ...reports
}: SwipeableRowProps) {
  const { colors, isDark } = useTheme();
  const { triggerMedium } = useHaptics();
  const insets = useSafeAreaInsets();
  const width = useContentWidth();
  const menu = useContextMenu();

  // Kept between renders because `actions` and `allActions` depend on the identity of this object.
  const sides = useMemo(
    () => getSwipeSides({ isTrashFolder, isDraftsFolder, isSuspicious }, width),
    [isTrashFolder, isDraftsFolder, isSuspicious, width],
  );
  const actions = useMemo(
    () =>
      getRowActions(
        sides,
        { isRead, isStarred },
        { onReadUnread, onStar, onMove, onTrash, onJunk, onRestore },
      ),
    [sides, isRead, isStarred, onReadUnread, onStar, onMove, onTrash, onJunk, onRestore],
  );
  // The left action is listed only where a swipe can uncover it, so menu and child row offer no
  // more than the gesture does.
  const allActions = useMemo(
    () => (sides.canRevealLeft ? [actions.left, ...actions.right] : actions.right),
    [sides, actions],
  );

  const swipe = useRowSwipe({
    ...reports,
    sides,
    isEnabled: swipeEnabled,
    leftEdge: insets.left,
    rightEdge: insets.left + width,
    // `right[0]` is the folder's main action, such as trash; star and move are never performed by
    // a full swipe.
    onFullSwipe: (side) => (side === 'left' ? actions.left : actions.right[0])?.perform(),
  });
  const { translateX, isReleased, isOpen, hasActions, close, closeByTap } = swipe;

  // Closes before performing: an action such as starring may leave the row in the list, and
  // nothing else in this handler would cover the actions again.
  const pressAction = useStableCallback((action: RowAction) => {
    close();
    action.perform();
  });
  const feelThreshold = useStableCallback(() => triggerMedium());

  /** Everything under the row, for those who point or type. */
  const openMenu = useStableCallback(({ x, y }: { x: number; y: number }) => {
    // Selection mode is read at the moment of the click, not at render.
    if (!swipeEnabled || reports.selectionMode?.value) return;
    // The anchor has no size, so the menu belongs to the clicked point. Action names double as
    // item ids, so they must stay unique within `allActions`.
    menu.show({
      anchor: { x, y, width: 0, height: 0 },
      items: allActions.map(({ name, label, menuIcon }) => ({
        id: name,
        title: name === 'move' ? 'Move to folder' : label,
        ...iconMenuFields(menuIcon),
      })),
      onSelect: (id) => allActions.find(({ name }) => name === id)?.perform(),
    });
  });
  const contextClick = useMemo(() => answerContextClick(openMenu), [openMenu]);

  // A closed row covers its actions from sight; the keyboard and screen readers must not find them either.
  const below = useRef<View>(null);
  // Depends on `hasActions` too, since the view below is mounted only then and a newly mounted one
  // has to be put out of reach while the row is closed.
  useLayoutEffect(() => {
    if (hasActions) setOutOfReach(below.current, !isOpen);
  }, [hasActions, isOpen]);

  // Both colours differ only in alpha, so the border fades in without a change of hue.
  const solid = isDark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.14)';
  const transparent = isDark ? 'rgba(255,255,255,0)' : 'rgba(0,0,0,0)';
  const { leftOpenWidth, rightOpenWidth } = sides;
  // The shape grows from 0 to 1 over the first 35% of the way. With an open width of 200, x = -35
  // gives 35 / 200 / 0.35 = 0.5 and a radius of 13; from 70 on it stays at 26.
  const card = useAnimatedStyle(() => {
    const x = translateX.value;
    const shape = Math.min(1, Math.abs(x) / (x >= 0 ? leftOpenWidth : rightOpenWidth) / SHAPED_AT);
    return { borderRadius: CARD_RADIUS * shape, transform: [{ translateX: x }] };
  }, [translateX, leftOpenWidth, rightOpenWidth]);
  // Repeats the card's formula for the inner view, which clips the row and draws the border.
  // Change both together, or the two outlines no longer match.
  const edge = useAnimatedStyle(() => {
    const x = translateX.value;
    const shape = Math.min(1, Math.abs(x) / (x >= 0 ? leftOpenWidth : rightOpenWidth) / SHAPED_AT);
    return {
      borderRadius: CARD_RADIUS * shape,
      borderColor: interpolateColor(shape, [0, 1], [transparent, solid]),
    };
  }, [translateX, leftOpenWidth, rightOpenWidth, transparent, solid]);

  const surface = { backgroundColor: colors.bgSurface };
  return (
    <View {...contextClick} style={surface}>
      {hasActions && (
        <View ref={below} aria-hidden={!isOpen} style={styles.below}>
          <SwipeRowActions
            translateX={translateX}
            isReleased={isReleased}
            sides={sides}
            left={actions.left}
            right={actions.right}
            onPress={pressAction}
            onArmedChange={feelThreshold}
          />
        </View>
      )}
      <GestureDetector gesture={swipe.gesture} touchAction="pan-y">
        <Animated.View style={[surface, card]}>
          <Animated.View style={[styles.edge, surface, edge]}>
            {cloneElement(children, {
              isSwipeOpen: isOpen,
              onRequestCloseSwipe: closeByTap,
              swipeActions: allActions,
            } as object)}
          </Animated.View>
        </Animated.View>
      </GestureDetector>
    </View>
  );
}

/**
 * With `box-none` the layer itself takes no touches, but the buttons in it do.
 */
const styles = StyleSheet.create({
  below: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  edge: { overflow: 'hidden', borderWidth: StyleSheet.hairlineWidth },
});
