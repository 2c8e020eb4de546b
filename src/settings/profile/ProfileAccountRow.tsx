/*
 * Draws one account as a card that slides left over a "Log Out" pill. The shared value translateX
 * drives it: the pan gesture writes it, the card and pill styles follow it, and a reaction watches
 * whether the swipe is long enough to commit. On release, settle lets the row rest closed or open,
 * and reports that to the owner on the React Native thread. The owner gets a close function with
 * each opening, so it can shut the row from outside.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  cancelAnimation,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { BusinessBadge } from '@/accounts';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import type { DeviceAccount } from '@/accounts/types';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { getSwipeCommitThreshold } from '@/ui/swipe/swipeMotion';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import {
  ACCOUNT_ARM_LABEL_SCALE,
  ACCOUNT_ARM_SNAP_DURATION,
  ACCOUNT_PILL_EDGE_GAP,
  ACCOUNT_SWIPE_OPEN_WIDTH,
  ACCOUNT_SWIPE_SPRING_CONFIG,
  followFinger,
  getPillLook,
  getReveal,
  settleRow,
} from './accountRowMotion';

export const ACCOUNT_ROW_HEIGHT = 52;

interface ProfileAccountRowProps {
  account: DeviceAccount;
  onPress: (userId: string) => void;
  onLogout: (account: DeviceAccount) => void;
  /**
   * Hands over the row's close function, which the owner can call later, for example when another
   * row opens.
   */
  onSwipeOpen: (userId: string, close: () => void) => void;
  onSwipeClose: (userId: string) => void;
}

/** Another account of this device. A swipe to the left shows "Log Out"; a long one asks to log out. */
export function ProfileAccountRow({
  account,
  onPress,
  onLogout,
  onSwipeOpen,
  onSwipeClose,
}: ProfileAccountRowProps) {
  const { userId } = account;
  const { colors } = useTheme();
  const { triggerLight, triggerMedium } = useHaptics();
  const { width } = useWindowDimensions();
  // Depends on the window's width, so it is worked out again after a rotation.
  const commitThreshold = getSwipeCommitThreshold(ACCOUNT_SWIPE_OPEN_WIDTH, width);

  const translateX = useSharedValue(0);
  const swipeStartX = useSharedValue(0);
  // False only between the start of a drag and its settling. It begins as true, so a gesture that
  // never started has nothing to settle.
  const didSettleGesture = useSharedValue(true);
  const armedProgress = useSharedValue(0);

  // Moves the card but doesn't call onSwipeClose; a caller that needs the report makes it
  // separately, as press does.
  const close = useStableCallback(() => {
    cancelAnimation(translateX);
    translateX.value = withSpring(0, ACCOUNT_SWIPE_SPRING_CONFIG);
  });
  const reportOpen = useStableCallback(() => onSwipeOpen(userId, close));
  const reportClosed = useStableCallback(() => onSwipeClose(userId));
  const askForLogout = useStableCallback(() => onLogout(account));
  // The effect does nothing on mount. It returns reportClosed as its cleanup, so the owner doesn't
  // keep an open row that has been unmounted.
  useEffect(() => reportClosed, [reportClosed]);

  // Runs on the UI thread, hence the 'worklet' mark, and reaches the owner's callbacks through
  // scheduleOnRN.
  const settle = (velocityX: number) => {
    'worklet';
    didSettleGesture.value = true;
    const decision = settleRow(swipeStartX.value, translateX.value, velocityX, commitThreshold);
    if (decision === 'close') {
      translateX.value = withSpring(0, ACCOUNT_SWIPE_SPRING_CONFIG);
      scheduleOnRN(reportClosed);
      return;
    }
    // Offsets to the left are negative. A committed swipe also comes to rest here, so the row
    // stays open while the logout is asked for.
    translateX.value = withSpring(-ACCOUNT_SWIPE_OPEN_WIDTH, ACCOUNT_SWIPE_SPRING_CONFIG);
    scheduleOnRN(reportOpen);
    if (decision === 'commit') scheduleOnRN(askForLogout);
  };
  // The pan takes over after 12 points sideways and gives up after 10 points up or down. That
  // leaves taps to the card and vertical scrolling to the list: 4 across and 11 down ends the pan.
  const pan = Gesture.Pan()
    .activeOffsetX([-12, 12])
    .failOffsetY([-10, 10])
    .onStart(() => {
      // A spring may still be running when the finger lands. It must stop first, or it would go on
      // writing translateX against the finger. The drag then continues from where the card stands,
      // say -30, not from 0.
      cancelAnimation(translateX);
      swipeStartX.value = translateX.value;
      didSettleGesture.value = false;
    })
    .onUpdate(({ translationX }) => {
      translateX.value = followFinger(swipeStartX.value, translationX, commitThreshold);
    })
    .onEnd(({ velocityX }) => settle(velocityX))
    .onFinalize(({ velocityX }) => {
      // Catches a drag that ended without onEnd, which would leave the card stuck halfway. After a
      // normal end the flag is already true, so the row doesn't settle twice.
      if (!didSettleGesture.value) settle(velocityX);
    });

  useAnimatedReaction(
    () => getReveal(translateX.value) >= commitThreshold,
    (isArmed, wasArmed) => {
      // On the first run wasArmed is null, and a row that has just appeared should neither animate
      // nor vibrate.
      if (wasArmed === null || isArmed === wasArmed) return;
      armedProgress.value = withTiming(isArmed ? 1 : 0, { duration: ACCOUNT_ARM_SNAP_DURATION });
      // Vibrates only under the finger. When the spring carries the card back over the threshold
      // after release, the label shrinks without a vibration.
      if (!didSettleGesture.value) scheduleOnRN(triggerMedium);
    },
    [commitThreshold, triggerMedium],
  );

  const cardStyle = useAnimatedStyle(() => ({ transform: [{ translateX: translateX.value }] }));
  const pillStyle = useAnimatedStyle(() => {
    const { scale, ...look } = getPillLook(getReveal(translateX.value));
    return { ...look, transform: [{ scale }] };
  });
  const labelStyle = useAnimatedStyle(() => ({
    transform: [{ scale: 1 + ACCOUNT_ARM_LABEL_SCALE * armedProgress.value }],
  }));

  const press = () => {
    // A reveal of up to 1 counts as closed, so the tail of a spring doesn't swallow a tap. On an
    // open row the tap closes it and doesn't choose the account.
    if (getReveal(translateX.value) <= 1) {
      onPress(userId);
      return;
    }
    close();
    onSwipeClose(userId);
  };
  // Leaves the row open; the owner decides what follows.
  const pressPill = () => {
    triggerLight();
    onLogout(account);
  };

  const { name, address } = getAccountDisplay(account);
  // Turned into a boolean because a count of 0 in front of && would be rendered as a bare number,
  // which React Native rejects outside a text.
  const hasUnread = !!account.unreadMessagesCount;
  const signs = [hasUnread && 'unread messages', account.isEnterpriseUser && 'Business'];
  return (
    <View style={styles.row}>
      <Animated.View
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        style={[styles.pill, pillStyle]}
      >
        <Pressable tabIndex={-1} onPress={pressPill} style={styles.pillTarget}>
          <Animated.View style={labelStyle}>
            <Typography variant="body2" weight="600" color="#FFFFFF" numberOfLines={1}>
              Log Out
            </Typography>
          </Animated.View>
        </Pressable>
      </Animated.View>
      <GestureDetector gesture={pan}>
        <Animated.View style={[styles.card, { backgroundColor: colors.bgSurface }, cardStyle]}>
          <Touchable
            accessibilityLabel={[name, address, ...signs].filter(Boolean).join(', ')}
            accessibilityActions={[{ name: 'logout', label: 'Log out' }]}
            onAccessibilityAction={({ nativeEvent }) => {
              // Screen readers can't reach the pill, which is hidden from them, so logging out is
              // offered as an action of the card.
              if (nativeEvent.actionName === 'logout') onLogout(account);
            }}
            onPress={press}
            style={styles.account}
          >
            <View>
              <Avatar name={name} size={32} />
              {hasUnread && <View style={[styles.unread, { borderColor: colors.bgSurface }]} />}
            </View>
            <View style={styles.texts}>
              <Typography font="secondary" weight="500" numberOfLines={1} style={styles.name}>
                {name}
              </Typography>
              <Typography variant="caption" color={colors.textTertiary} numberOfLines={1}>
                {address}
              </Typography>
            </View>
            {account.isEnterpriseUser && <BusinessBadge />}
          </Touchable>
        </Animated.View>
      </GestureDetector>
    </View>
  );
}

/**
 * The row clips its content, so the card disappears at the edge as it slides left.
 */
const styles = StyleSheet.create({
  row: { height: ACCOUNT_ROW_HEIGHT, justifyContent: 'center', overflow: 'hidden' },
  pill: {
    position: 'absolute',
    right: ACCOUNT_PILL_EDGE_GAP,
    height: 36,
    borderRadius: 18,
    backgroundColor: '#FF3C21',
  },
  pillTarget: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  card: { height: ACCOUNT_ROW_HEIGHT },
  account: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  unread: {
    position: 'absolute',
    top: -1,
    right: -1,
    width: 10,
    height: 10,
    borderRadius: 5,
    borderWidth: 1,
    backgroundColor: '#34C759',
  },
  texts: { flex: 1 },
  name: { fontSize: 16, lineHeight: 20 },
});
