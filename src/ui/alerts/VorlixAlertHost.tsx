/*
 * Connects the alert queue to the dialogs on the screen. Each `AlertRow` shows the head of one
 * queue. An answer first only starts the fade, and once the dialog has gone, `finish` takes the
 * alert off the queue and runs its callbacks.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { onInterruption, useIsCovered } from '../layers';
import { AlertDialog } from './AlertDialog';
import {
  type AlertButton,
  dismissAlerts,
  getCurrentAlert,
  resolveAlert,
  subscribeToAlerts,
} from './alertQueue';

function AlertRow({ isAboveLock, isCovered }: { isAboveLock: boolean; isCovered: boolean }) {
  const alert = useSyncExternalStore(subscribeToAlerts, () => getCurrentAlert(isAboveLock));
  // An id instead of a flag: the next alert has another id, so it is visible without a reset.
  const [closingId, setClosingId] = useState<number>();
  // Keeps the answer until the fade has ended. Undefined when the alert was closed without a
  // button.
  const pressed = useRef<AlertButton>(undefined);

  const close = (button?: AlertButton) => {
    // A second press while the dialog fades out is ignored.
    if (!alert || closingId === alert.id) return;
    pressed.current = button;
    setClosingId(alert.id);
  };

  const finish = () => {
    // False when the alert has already been dismissed elsewhere. The pressed button's action must
    // not run then.
    if (!alert || !resolveAlert(alert.id)) return;
    pressed.current?.onPress?.();
    alert.onDismiss?.();
  };

  if (!alert) return null;
  return (
    <View style={[styles.layer, isAboveLock ? styles.aboveLock : styles.belowLock]}>
      <AlertDialog
        key={alert.id}
        alert={alert}
        isVisible={closingId !== alert.id}
        isCovered={isCovered}
        onPressButton={close}
        onRequestClose={() => alert.cancelable && close()}
        onDidDismiss={finish}
      />
    </View>
  );
}

/**
 * Draws the queued alerts over the whole window. Mounted once, beside the lock page, which would otherwise cover its
 * own alerts.
 */
export function VorlixAlertHost() {
  const isCovered = useIsCovered();
  // An interruption drops the waiting alerts too, not just the visible one.
  useEffect(() => onInterruption(dismissAlerts), []);
  return (
    <>
      <AlertRow isAboveLock={false} isCovered={isCovered} />
      <AlertRow isAboveLock isCovered={false} />
    </>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  belowLock: { zIndex: 2000, elevation: 2000 },
  aboveLock: { zIndex: 9999, elevation: 9999 },
});
