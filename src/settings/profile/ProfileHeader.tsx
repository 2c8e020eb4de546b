/*
 * Shows who is signed in and lets the user copy the address. A long press on the address asks the
 * parent to show a floating button, and pressing that button copies. The parent owns the
 * visibility, so that scrolling can hide the button too; this component reports wishes through
 * onCopyHintChange and animates what comes back. Screen readers also get a copy action on the
 * address itself, which skips the floating button.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import type { DomainRole } from '@/accounts/types';
import { Avatar } from '@/ui/avatar';
import { useHaptics } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { copyText, showCopyToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { RoleBadge } from '@/workspace/kit';

/**
 * One text for the visible button and for the screen reader's action, so that the two stay the
 * same.
 */
const COPY = 'Copy email address';
const LONG_PRESS_MS = 300;
/**
 * The hint arrives in 150 ms, slowing towards the end, and leaves faster, in 100 ms, gathering
 * speed.
 */
const COME = { duration: 150, easing: Easing.out(Easing.cubic) };
const GO = { duration: 100, easing: Easing.in(Easing.cubic) };

interface ProfileHeaderProps {
  name: string;
  address: string;
  role: DomainRole | null;
  isCopyHintShown: boolean;
  onCopyHintChange: (isShown: boolean) => void;
}

export function ProfileHeader({
  name,
  address,
  role,
  isCopyHintShown,
  onCopyHintChange,
}: ProfileHeaderProps) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  // The hint is hidden before the copying is awaited, so it goes at once. The haptic and the toast
  // confirm a copy and therefore run only when copyText reports success.
  const copy = async () => {
    onCopyHintChange(false);
    if (!(await copyText(address))) return;
    triggerLight();
    showCopyToast();
  };
  // Opacity of the hint, from 0 to 1. If the visibility changes in the middle of a fade, the new
  // timing starts from the value reached so far, so there is no jump.
  const presence = useSharedValue(0);
  useEffect(() => {
    presence.value = isCopyHintShown ? withTiming(1, COME) : withTiming(0, GO);
  }, [isCopyHintShown, presence]);
  const hintStyle = useAnimatedStyle(() => ({ opacity: presence.value }));

  // The hint stays mounted while hidden, so that it can fade out. During that time `gone` lets
  // touches through to the cards below, `disabled` stops its press, and the two accessibility
  // props keep it from screen readers; all of them must follow isCopyHintShown together.
  return (
    <View style={styles.header}>
      <Avatar name={name} size={56} />
      <View style={styles.texts}>
        <View style={styles.nameRow}>
          <Typography weight="600" numberOfLines={1} ellipsizeMode="tail" style={styles.name}>
            {name}
          </Typography>
          <RoleBadge role={role} style={{ backgroundColor: colors.bgSurface }} />
        </View>
        <Pressable
          accessibilityLabel={`Email address ${address}`}
          accessibilityHint="Long press to show the copy action"
          accessibilityActions={[{ name: 'copy', label: COPY }]}
          onAccessibilityAction={copy}
          delayLongPress={LONG_PRESS_MS}
          disabled={address === ''}
          hitSlop={12}
          onLongPress={() => {
            triggerLight();
            onCopyHintChange(true);
          }}
        >
          <Typography
            variant="body2"
            color={colors.textTertiary}
            numberOfLines={1}
            ellipsizeMode="tail"
            selectable={false}
          >
            {address}
          </Typography>
        </Pressable>
        <Animated.View
          aria-hidden={!isCopyHintShown}
          importantForAccessibility={isCopyHintShown ? 'auto' : 'no-hide-descendants'}
          style={[styles.hint, hintStyle, !isCopyHintShown && styles.gone]}
        >
          <Pressable
            accessibilityRole="button"
            disabled={!isCopyHintShown}
            hitSlop={8}
            onPress={copy}
            style={styles.bubble}
          >
            <Typography variant="body2" weight="500" color="#FFFFFF">
              {COPY}
            </Typography>
          </Pressable>
        </Animated.View>
      </View>
    </View>
  );
}

/**
 * The hint hangs below the texts by `top: '100%'` and is positioned absolutely, so showing it
 * moves nothing else.
 */
const styles = StyleSheet.create({
  // The hint covers the cards below.
  header: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 4, zIndex: 1 },
  texts: { flex: 1, gap: 2 },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, fontSize: 20, lineHeight: 26 },
  hint: { position: 'absolute', top: '100%', left: 0, marginTop: 6 },
  gone: { pointerEvents: 'none' },
  bubble: {
    height: 36,
    justifyContent: 'center',
    borderRadius: 12,
    paddingHorizontal: 14,
    backgroundColor: '#2C2C2E',
  },
});
