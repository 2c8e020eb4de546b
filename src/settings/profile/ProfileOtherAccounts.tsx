/*
 * Lists the accounts other than the active one under a header that folds them away. The fold has
 * two values that change together: isExpanded switches labels, touch and focus at once, while
 * expansionProgress animates height, opacity and chevron. A ref remembers the row swiped open;
 * rows report opening and closing, and opening a second one closes the first. The parent can close
 * it as well, through the function placed in closeSwipesRef. The row for adding an account lies
 * outside the folding part and stays usable when folded.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import type { DeviceAccount } from '@/accounts/types';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { Touchable } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ACCOUNT_ROW_HEIGHT, ProfileAccountRow } from './ProfileAccountRow';
import { ProfileAddAccountRow } from './ProfileAddAccountRow';
import { ProfileCard } from './ProfileCard';

const FOLD = { duration: 220, easing: Easing.out(Easing.cubic) };

interface ProfileOtherAccountsProps {
  accounts: readonly DeviceAccount[];
  canAddAccount: boolean;
  /** This component sets it to a function that closes the row swiped open. */
  closeSwipesRef: RefObject<(() => void) | null>;
  onAddAccount: () => void;
  onLogoutAccount: (account: DeviceAccount) => void;
  onSwitchAccount: (userId: string) => void;
}

export function ProfileOtherAccounts({
  accounts,
  canAddAccount,
  closeSwipesRef,
  onAddAccount,
  onLogoutAccount,
  onSwitchAccount,
}: ProfileOtherAccountsProps) {
  const { colors } = useTheme();
  const [isExpanded, setExpanded] = useState(true);
  // 1 is unfolded and 0 is folded. It starts at 1 to agree with isExpanded, so nothing moves on
  // mount.
  const expansionProgress = useSharedValue(1);

  const openRow = useRef<{ userId: string; close: () => void }>(undefined);
  // The row may answer close() with noteClosed, at once or later. Both are harmless: the ref then
  // holds its own id, or nothing, or another row that noteClosed leaves alone.
  const closeAll = useStableCallback(() => {
    openRow.current?.close();
    openRow.current = undefined;
  });
  // With 'a' open, a report from 'b' closes 'a' and takes its place. A repeated report from the
  // same row only replaces its close function.
  const noteOpen = (userId: string, close: () => void) => {
    if (openRow.current?.userId !== userId) closeAll();
    openRow.current = { userId, close };
  };
  // The id is compared because a report can come late: once 'b' has replaced 'a', the end of
  // closing 'a' must not make the list forget 'b'.
  const noteClosed = (userId: string) => {
    if (openRow.current?.userId === userId) openRow.current = undefined;
  };
  // The parent renders this list only while there are other accounts, so the ref is emptied on
  // unmount and a later call from the parent does nothing.
  useEffect(() => {
    closeSwipesRef.current = closeAll;
    return () => {
      closeSwipesRef.current = null;
    };
  }, [closeSwipesRef, closeAll]);

  // The open row is closed first, so that it isn't still open when the list unfolds again. The
  // target uses isExpanded from before the change: true leads to 0.
  const fold = () => {
    closeAll();
    expansionProgress.value = withTiming(isExpanded ? 0 : 1, FOLD);
    setExpanded(!isExpanded);
  };

  const rows = useRef<View>(null);
  // Folded rows are clipped but still mounted, so height and opacity alone would not take them out
  // of keyboard focus. A layout effect applies this before the next paint.
  useLayoutEffect(() => setOutOfReach(rows.current, !isExpanded), [isExpanded]);
  // The height is calculated, not measured, so each account row must really be ACCOUNT_ROW_HEIGHT
  // tall. With three accounts and a progress of 0.5 the box is one and a half rows high and clips
  // the rest.
  const fullHeight = ACCOUNT_ROW_HEIGHT * accounts.length;
  const rowsStyle = useAnimatedStyle(
    () => ({ height: fullHeight * expansionProgress.value, opacity: expansionProgress.value }),
    [fullHeight],
  );
  // The icon points right; turned by 90 degrees it points down when folded, and by -90 it points
  // up when unfolded.
  const chevronStyle = useAnimatedStyle(() => ({
    transform: [{ rotate: `${interpolate(expansionProgress.value, [0, 1], [90, -90])}deg` }],
  }));

  return (
    <View>
      <Touchable
        accessibilityLabel={isExpanded ? 'Collapse other accounts' : 'Expand other accounts'}
        aria-expanded={isExpanded}
        onPress={fold}
        style={styles.header}
      >
        <Typography variant="caption" weight="500" color={colors.textTertiary}>
          OTHER ACCOUNTS
        </Typography>
        <Animated.View style={chevronStyle}>
          <Icon name="chevron-right" size={12} color={colors.textTertiary} />
        </Animated.View>
      </Touchable>
      <ProfileCard>
        <Animated.View style={[styles.rows, rowsStyle]}>
          <View
            ref={rows}
            importantForAccessibility={isExpanded ? 'auto' : 'no-hide-descendants'}
            style={!isExpanded && styles.folded}
          >
            {accounts.map((account) => (
              <ProfileAccountRow
                key={account.userId}
                account={account}
                onPress={onSwitchAccount}
                onLogout={onLogoutAccount}
                onSwipeOpen={noteOpen}
                onSwipeClose={noteClosed}
              />
            ))}
          </View>
        </Animated.View>
        {canAddAccount && <ProfileAddAccountRow onPress={onAddAccount} />}
      </ProfileCard>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  rows: { overflow: 'hidden' },
  folded: { pointerEvents: 'none' },
});
