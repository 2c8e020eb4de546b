/*
 * Waits until the application is open, lets a short delay pass and then checks the phone's
 * permission before it shows the question. `Question` puts NotificationsStep into a layer above
 * everything else, and the answer comes back through `finish`. The stored mark keeps the question
 * from returning.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { getNotifPermissionAsked, setNotifPermissionAsked } from '@/accounts/pushRegistration';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { getNotificationPermissionStatus, isPushAvailable } from '@/platform/notifications';
import { useAppSelector } from '@/store/hooks';
import { Layer, useDialog } from '@/ui/layers';
import { NotificationsStep } from './NotificationsStep';

/**
 * Counted from the moment the application is open. Locking it sooner cancels the question, and
 * unlocking starts the delay afresh.
 */
const DELAY_MS = 1500;

/**
 * Asks for permission to show notifications. Appears once per installation, when a user is signed in and the
 * application is unlocked.
 */
export function NotificationsPermissionOverlay({ onAllowed }: { onAllowed: () => void }) {
  const isReady = useAppSelector(selectIsOpen);
  const [isShown, setShown] = useState(false);

  useEffect(() => {
    if (!isReady || !isPushAvailable() || getNotifPermissionAsked()) return;
    // Signing out or locking the application makes the answer void.
    let isOver = false;
    const timer = setTimeout(async () => {
      // A failed check counts as not granted, so the question still appears.
      const permission = await getNotificationPermissionStatus().catch(() => 'unknown');
      // `clearTimeout` can't stop a callback that is already waiting for the status, so the flag
      // is checked after the wait.
      if (isOver) return;
      // With the permission already granted there is nothing to ask, and the mark saves this check
      // next time.
      if (permission === 'granted') setNotifPermissionAsked(true);
      else setShown(true);
    }, DELAY_MS);
    // Hides an open question without setting the mark, so it appears again after the next
    // unlocking.
    return () => {
      isOver = true;
      clearTimeout(timer);
      setShown(false);
    };
  }, [isReady]);

  // Either answer sets the mark, so "Not now" is final for this overlay, too.
  const finish = (enabled: boolean) => {
    setNotifPermissionAsked(true);
    setShown(false);
    if (enabled) onAllowed();
  };
  return isShown ? <Question onDone={finish} /> : null;
}

function Question({ onDone }: { onDone: (enabled: boolean) => void }) {
  // The user must answer, so the back button does nothing.
  const dialog = useDialog({ isActive: true, onRequestClose: () => {} });
  return (
    <Layer dialog={dialog} isCovered={false} aria-label="Notifications" style={styles.layer}>
      <Animated.View entering={SlideInDown} style={styles.fill}>
        <NotificationsStep onDone={onDone} />
      </Animated.View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 9000, elevation: 9000 },
  fill: { flex: 1 },
});
