/*
 * Draws the buttons that come into view when a row moves aside, and ties their size and opacity to
 * the row's `translateX` on the animation thread. The outer component watches for selection mode
 * and keeps the buttons of a closed row out of reach, while the memoized inner one lays out a pill
 * at each edge and circles beside the right one. A press closes the row and then performs its
 * action. A full swipe performs nothing here: the pill only answers it with growth and a haptic
 * tick.
 */
import { memo, type ReactNode, useLayoutEffect, useRef } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { shieldTaps } from '@/ui/controls';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { getSwipeActionGeometry } from '@/ui/swipe/swipeMotion';
import { useTheme } from '@/ui/theme';
import type { RowAction } from './rowActions';
import { type RowSides, SWIPE_LAYOUT } from './rowSides';
import { type RowMotion, SPRING_CONFIG } from './useSwipeGestures';

const { edgeGap, optionGap, optionSize } = SWIPE_LAYOUT;
/**
 * The step from one button to the next, 56 + 10 = 66.
 */
const SLOT = optionSize + optionGap;
const ICON_SIZE = 30;
/**
 * Centers the icon in a button: (56 - 30) / 2 = 13 on each side.
 */
const ICON_GAP = (optionSize - ICON_SIZE) / 2;
const EXPAND_SNAP_DURATION = 180;
const ARMED_ICON_GROWTH = 0.14;

interface SwipeRowActionsProps {
  motion: RowMotion;
  selectionMode: SharedValue<boolean>;
  isOpen: boolean;
  sides: RowSides;
  left: RowAction;
  /** Ordered from the edge inwards. */
  right: readonly RowAction[];
  /** Called before an action is performed. */
  onClose: () => void;
  /** Called when the user begins to select rows. The row moves back by itself. */
  onSelectionStart: () => void;
}

/** The buttons below a row. They exist only once the user has touched the row. */
export function SwipeRowActions({
  motion,
  selectionMode,
  isOpen,
  onSelectionStart,
  ...actions
}: SwipeRowActionsProps) {
  const { translateX, isHeld } = motion;
  // `selectionMode` is shared by the rows of the screen, so each row with buttons reacts when it
  // changes and decides for itself whether it has to move back.
  useAnimatedReaction(
    () => selectionMode.value,
    (isSelecting, wasSelecting) => {
      // On the first run `wasSelecting` is null, so buttons that appear while selection is already
      // on don't count as its start. Only a change from false to true passes.
      if (!isSelecting || wasSelecting !== false) return;
      // A row at rest with no finger on it has nothing to undo, which spares React a call.
      if (translateX.value === 0 && !isHeld.value) return;
      // Cleared before the spring starts, because the pill gives its haptic tick only while the
      // row is held. Passing the threshold on the way back then stays silent.
      isHeld.value = false;
      translateX.value = withSpring(0, SPRING_CONFIG);
      // The reaction runs on the animation thread, and the callback changes React state, so it has
      // to be handed over.
      scheduleOnRN(onSelectionStart);
    },
    [selectionMode, translateX, isHeld, onSelectionStart],
  );

  // A closed row hides its actions from sight. The keyboard and screen readers must not reach them either.
  const layer = useRef<View>(null);
  // Runs once the layer is mounted, so `layer.current` is set, and again only when `isOpen`
  // changes.
  useLayoutEffect(() => setOutOfReach(layer.current, !isOpen), [isOpen]);
  return (
    <View ref={layer} aria-hidden={!isOpen} style={styles.layer}>
      <ActionButtons {...actions} translateX={translateX} isHeld={isHeld} />
    </View>
  );
}

type ActionButtonsProps = Pick<SwipeRowActionsProps, 'sides' | 'left' | 'right' | 'onClose'> &
  Pick<RowMotion, 'translateX' | 'isHeld'>;

/** The buttons follow the row on the animation thread. React draws them again only when an action changes. */
const ActionButtons = memo(function ActionButtons(props: ActionButtonsProps) {
  const { translateX, isHeld, sides, left, right, onClose } = props;
  const { triggerMedium } = useHaptics();
  const feelThreshold = useStableCallback(() => triggerMedium());
  const onPress = useStableCallback((action: RowAction) => {
    // The row closes or disappears, and a second tap must not press what appears in its place.
    shieldTaps();
    // Closing comes first, so that the row's state is settled before the action changes the
    // message or takes it away.
    onClose();
    action.perform();
  });
  // The first action lies at the edge. For an ordinary message that is trash, with star at place 1
  // and move at place 2; with a single action `others` is empty. The pill is drawn after the
  // circles so that it covers them as it widens.
  const [primary, ...others] = right;
  return (
    <>
      {sides.canRevealLeft && (
        <View style={[styles.side, styles.left, { width: sides.leftTravel }]}>
          <PrimaryPill
            translateX={translateX}
            isHeld={isHeld}
            onPress={onPress}
            direction={1}
            openWidth={sides.leftOpenWidth}
            arm={sides.canCommitLeft ? sides.leftArm : Number.POSITIVE_INFINITY}
            action={left}
            onArmedChange={feelThreshold}
          />
        </View>
      )}
      <View style={[styles.side, styles.right, { width: sides.rightTravel }]}>
        {others.map((action, index) => (
          <SecondaryCircle
            key={action.name}
            translateX={translateX}
            openWidth={sides.rightOpenWidth}
            place={index + 1}
            action={action}
            onPress={onPress}
          />
        ))}
        {primary && (
          <PrimaryPill
            translateX={translateX}
            isHeld={isHeld}
            onPress={onPress}
            direction={-1}
            openWidth={sides.rightOpenWidth}
            arm={sides.rightArm}
            action={primary}
            onArmedChange={feelThreshold}
          />
        )}
      </View>
    </>
  );
});

interface PrimaryPillProps extends Pick<RowMotion, 'translateX' | 'isHeld'> {
  /** The direction in which the row moves to show the button. */
  direction: 1 | -1;
  openWidth: number;
  /**
   * The distance from which the pill counts as armed. It is infinite for a left side that can be
   * opened but not fully swiped, so that pill never arms.
   */
  arm: number;
  action: RowAction;
  onPress: (action: RowAction) => void;
  /** Called when the finger crosses the threshold of the full swipe, in either direction. */
  onArmedChange: () => void;
}

/** The button whose action a full swipe performs. During that swipe it grows over the others. */
function PrimaryPill(props: PrimaryPillProps) {
  const { translateX, isHeld, direction, openWidth, arm, action, onPress, onArmedChange } = props;
  // Goes from 0 to 1 when armed and scales only the icon. The pill's width follows the finger
  // through `getSwipeActionGeometry`.
  const expanded = useSharedValue(0);
  useAnimatedReaction(
    () => translateX.value * direction >= arm,
    (isArmed, wasArmed) => {
      // The first run has no earlier value and counts as not armed, so a resting row starts
      // neither the animation nor the haptics.
      if (isArmed === (wasArmed ?? false)) return;
      expanded.value = withTiming(isArmed ? 1 : 0, { duration: EXPAND_SNAP_DURATION });
      // `releaseRow` clears `isHeld` before it animates the row, so only a crossing made by the
      // finger is felt.
      if (isHeld.value) scheduleOnRN(onArmedChange);
    },
  );

  const pill = useAnimatedStyle(() => {
    // Turns movement towards this side into a positive distance and the other way into 0. At
    // `translateX` -40 the right pill gets 40 and the left one 0.
    const reveal = Math.max(0, translateX.value * direction);
    // The pill appears while the row uncovers its place, from 12 to 68. At 40 `shown` is 0.5,
    // which gives a scale of 0.85.
    const shown = interpolate(reveal, [edgeGap, edgeGap + optionSize], [0, 1], Extrapolation.CLAMP);
    return {
      opacity: interpolate(shown, [0, 0.2, 1], [0, 0.85, 1]),
      transform: [{ scale: 0.7 + 0.3 * shown }],
      width: getSwipeActionGeometry(reveal, openWidth, optionSize, openWidth - 2 * edgeGap).primaryWidth,
    };
  });
  const icon = useAnimatedStyle(() => ({
    transform: [{ scale: 1 + ARMED_ICON_GROWTH * expanded.value }],
  }));
  const isLeft = direction === 1;
  return (
    <Animated.View style={[styles.action, isLeft ? styles.leftPill : styles.rightPill, pill]}>
      <ActionButton action={action} onPress={onPress}>
        <Animated.View style={[styles.icon, isLeft ? styles.leftIcon : styles.rightIcon, icon]}>
          <ActionIcon action={action} />
        </Animated.View>
      </ActionButton>
    </Animated.View>
  );
}

interface SecondaryCircleProps {
  translateX: SharedValue<number>;
  openWidth: number;
  /** The place counted from the edge. The primary action has place 0. */
  place: number;
  action: RowAction;
  onPress: (action: RowAction) => void;
}

function SecondaryCircle({ translateX, openWidth, place, action, onPress }: SecondaryCircleProps) {
  // Serves both as the offset from the right edge and as the distance at which the circle begins
  // to appear: 78 for place 1, 144 for place 2.
  const distance = edgeGap + SLOT * place;
  const circle = useAnimatedStyle(() => {
    // Circles exist only on the right, where `translateX` is negative.
    const reveal = Math.max(0, -translateX.value);
    const shown = interpolate(reveal, [distance, distance + optionSize], [0, 1], Extrapolation.CLAMP);
    // Taken from the same reveal and open width as the pill's width, so circles and pill stay in
    // step.
    const { secondaryOpacity, secondaryTranslation } = getSwipeActionGeometry(reveal, openWidth, optionSize);
    // While appearing, the circle slides outwards from 16 to 0 and grows from 0.4 to 1. Halfway it
    // is 8 away at a scale of 0.7. The shared geometry is applied on top of this.
    return {
      opacity: interpolate(shown, [0, 0.2, 1], [0, 0.6, 1]) * secondaryOpacity,
      transform: [{ translateX: (1 - shown) * 16 + secondaryTranslation }, { scale: 0.4 + 0.6 * shown }],
    };
  });
  return (
    <Animated.View style={[styles.action, styles.circle, { right: distance }, circle]}>
      <ActionButton action={action} onPress={onPress}>
        <View style={[styles.icon, styles.rightIcon]}>
          <ActionIcon action={action} />
        </View>
      </ActionButton>
    </Animated.View>
  );
}

interface ActionButtonProps {
  action: RowAction;
  onPress: (action: RowAction) => void;
  children: ReactNode;
}

/**
 * Fills its parent, whose clipping gives it the round shape. It hands the action to `onPress`
 * instead of calling `perform`, so that the row is closed first.
 */
function ActionButton({ action, onPress, children }: ActionButtonProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={action.label}
      onPress={() => onPress(action)}
      style={({ pressed }) => [
        StyleSheet.absoluteFill,
        { backgroundColor: colors[action.color] },
        pressed && styles.pressed,
      ]}
    >
      {children}
    </Pressable>
  );
}

function ActionIcon({ action }: { action: RowAction }) {
  const { colors } = useTheme();
  return <Glyph name={action.glyph} size={ICON_SIZE} color={colors.staticWhite} />;
}

/**
 * Buttons are centered vertically by `top: '50%'` and a margin of minus half their height, -28.
 * The layer and the sides use `box-none`, so that touches between the buttons pass through them.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  side: { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'box-none' },
  left: { left: 0 },
  right: { right: 0 },
  action: {
    position: 'absolute',
    top: '50%',
    height: optionSize,
    marginTop: -optionSize / 2,
    borderRadius: optionSize / 2,
    overflow: 'hidden',
  },
  leftPill: { left: edgeGap },
  rightPill: { right: edgeGap },
  circle: { width: optionSize },
  icon: { position: 'absolute', top: ICON_GAP, width: ICON_SIZE, height: ICON_SIZE, pointerEvents: 'none' },
  // At the button's inner end, so that the icon moves with the edge of the row.
  leftIcon: { right: ICON_GAP },
  rightIcon: { left: ICON_GAP },
  pressed: { opacity: 0.85 },
});
