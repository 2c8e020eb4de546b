/*
 * Puts the PIN entry on a layer of its own, for the lock as well as for other PIN checks.
 * `usePinCheck` holds the typed digits and the biometric state; the pad's keys and a hardware
 * keyboard feed the same two functions of it, and the dots show the resulting entry. A block
 * outside of a verification replaces the pad with `BlockedPage`, while a verification keeps the
 * pad on screen with disabled keys.
 */
import { useEffect } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { Touchable } from '@/ui/controls';
import { Layer, useDialog, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useLogout } from '../../signOut/useLogout';
import { CornerButton, PadPage } from '../pad/PadPage';
import { Pin } from '../pad/Pin';
import { PinKeyboard } from '../pad/PinKeyboard';
import { getSlots } from '../pad/pinEntry';
import { usePadKeys } from '../pad/usePadKeys';
import { BLOCKED_TITLE, BlockedPage } from './BlockedPage';
import { ExitButton } from './ExitButton';
import { type PinCheckOptions, usePinCheck } from './usePinCheck';

/**
 * Whatever `PinLayer` doesn't take out by name goes to `usePinCheck` unchanged, so a new option of
 * the check needs no change here.
 */
export interface PinLayerProps extends PinCheckOptions {
  title: string;
  /** Called by the "Close" button, which is left out without it. */
  onCancel?: () => void;
  /**
   * Its link is hidden without this function and during a block.
   */
  onForgotPassword?: () => void;
  /** True for the lock: it is drawn above everything else in the window. */
  useViewOverlay: boolean;
  /** Says how long too many wrong PINs block the entry; '' without a block. */
  blockMessage: string;
}

/**
 * The corner holds "Close" if there is an `onCancel`, otherwise the exit button. A verification
 * without `onCancel` gets neither, since logging out is offered only outside of one.
 */
export function PinLayer({
  title,
  onCancel,
  onForgotPassword,
  useViewOverlay,
  blockMessage,
  ...options
}: PinLayerProps) {
  const { isVerification } = options;
  const { colors } = useTheme();
  const { isLeaving, confirmLogout } = useLogout();
  const check = usePinCheck(options);
  // The lock covers all other layers, so none of them covers it.
  const isCovered = useIsCovered() && !useViewOverlay;
  // Without `onCancel` a request to close does nothing, so the lock can't be dismissed this way.
  const dialog = useDialog({ isActive: !isCovered, onRequestClose: () => onCancel?.() });
  // The layer's ref doubles as the page on which hardware keys are taken.
  usePadKeys(dialog, check.typeDigit, check.eraseDigit);
  // A keyboard left open by a text field would cover the pad, so it is closed once when the layer
  // appears.
  useEffect(() => Keyboard.dismiss(), []);

  // The confirmation has to know about the lock, which would otherwise be drawn over it.
  const logOut = () => confirmLogout({ isAboveLock: useViewOverlay });
  const isBlocked = blockMessage !== '';
  // A verification stays open during a block, so its "Close" button remains within reach.
  const isClosed = isBlocked && !isVerification;
  // The block message goes before the error of the last attempt, as it says how long the user has
  // to wait.
  const error = blockMessage || check.entry.error;
  // Takes the place of the error below the dots, on the pad and on the blocked page alike.
  const progressMessage = isLeaving ? 'Logging out…' : undefined;
  return (
    <Layer
      dialog={dialog}
      isCovered={isCovered}
      aria-label={isClosed ? BLOCKED_TITLE : title}
      style={useViewOverlay ? styles.overAll : styles.overScreens}
    >
      <Animated.View entering={useViewOverlay || isVerification ? undefined : FadeIn} style={styles.fill}>
        {isClosed ? (
          <BlockedPage message={blockMessage} progressMessage={progressMessage} onLogout={logOut} />
        ) : (
          <PadPage
            corner={
              onCancel ? (
                <CornerButton title="Close" onPress={onCancel} />
              ) : (
                !isVerification && <ExitButton onPress={logOut} />
              )
            }
            pin={
              <Pin
                pin={getSlots(check.entry)}
                title={title}
                isError={error !== ''}
                errorMessage={error}
                progressMessage={progressMessage}
              />
            }
          >
            <PinKeyboard
              onChange={check.typeDigit}
              onDelete={check.eraseDigit}
              onBiometryPress={check.showFinger}
              biometryType={check.biometryType}
              isBiometryAvailable={check.canShowFinger}
              disabled={isBlocked}
            />
            {onForgotPassword && !isBlocked && (
              <Touchable onPress={onForgotPassword} style={styles.forgot}>
                <Typography color={colors.textLink}>Forgot password?</Typography>
              </Touchable>
            )}
          </PadPage>
        )}
      </Animated.View>
    </Layer>
  );
}

/**
 * The two layer styles differ only in height: 9998 puts the lock above layers at 500. `elevation`
 * repeats `zIndex` because Android also orders views by it.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  overAll: { ...StyleSheet.absoluteFill, zIndex: 9998, elevation: 9998 },
  overScreens: { ...StyleSheet.absoluteFill, zIndex: 500, elevation: 500 },
  forgot: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16, marginTop: 8 },
});
