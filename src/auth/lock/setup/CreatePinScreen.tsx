/*
 * Leads the user through choosing a PIN: type it, repeat it, then hand it to the caller. The state
 * lives in the reducer of pinCreation; keys, the back button and timers only send events to it,
 * and the page is drawn from the stage and entry that come back. A full entry locks the pad until
 * the timed step judges it. Once the two entries match, a last timer reports the PIN through
 * `onComplete`.
 */
import { useEffect, useReducer, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue, withSequence, withTiming } from 'react-native-reanimated';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { CornerButton, PadPage } from '../pad/PadPage';
import { Pin } from '../pad/Pin';
import { PinKeyboard } from '../pad/PinKeyboard';
import { getSlots } from '../pad/pinEntry';
import { usePadKeys } from '../pad/usePadKeys';
import { securityActions } from '../securitySlice';
import {
  type CreatePinStage,
  getNextStepDelay,
  isAwaitingJudgement,
  reducePinCreation,
  startPinCreation,
} from './pinCreation';

const COMPLETE_AFTER_MS = 800;

const TITLES: Record<CreatePinStage, string> = {
  create: 'Create a PIN code to access the app',
  confirm: 'Enter a PIN code one more time',
  created: 'PIN code created!',
};

interface CreatePinScreenProps {
  /**
   * Gets the four digits as typed, not a verifier made from them.
   */
  onComplete: (pin: string) => void;
  onSkip?: () => void;
  isOptional?: boolean;
}

export function CreatePinScreen({ onComplete, onSkip, isOptional = true }: CreatePinScreenProps) {
  const dispatch = useAppDispatch();
  const { triggerError } = useHaptics();
  const [creation, send] = useReducer(reducePinCreation, startPinCreation);
  const { stage, entry } = creation;
  const isLocked = isAwaitingJudgement(creation);

  useEffect(() => {
    dispatch(securityActions.setInSetupProcess(true));
  }, [dispatch]);

  // Each new state replaces the timer, so typing over a refused entry cancels its pending
  // clearing. Keys pressed while the pad is locked return the same state object, which keeps the
  // 400 ms wait from starting again.
  useEffect(() => {
    const delay = getNextStepDelay(creation);
    if (delay === null) return;
    const timer = setTimeout(() => send({ type: 'next' }), delay);
    return () => clearTimeout(timer);
  }, [creation]);

  const complete = useStableCallback(() => onComplete(entry.digits));
  useEffect(() => {
    if (stage === 'create') return;
    if (stage === 'confirm')
      return onBackButton(() => {
        // Returns to the very start: the first PIN is dropped along with the digits typed so far.
        send({ type: 'back' });
        return true;
      });
    // The page says that the PIN is set. The back button is ignored until the next screen opens.
    const stopListening = onBackButton(() => true);
    const timer = setTimeout(complete, COMPLETE_AFTER_MS);
    return () => {
      stopListening();
      clearTimeout(timer);
    };
  }, [stage, complete]);

  // Depends on the flag rather than on the entry, so one refusal gives one signal.
  useEffect(() => {
    if (entry.isRefused) triggerError();
  }, [entry.isRefused, triggerError]);

  const scale = useSharedValue(1);
  // The steps take 150 + 100 + 100 = 350 ms, so the pulse is over before the entry is judged at
  // 400 ms. It ends at 1, the normal size.
  useEffect(() => {
    if (!isLocked) return;
    scale.value = withSequence(
      withTiming(1.2, { duration: 150 }),
      withTiming(0.9, { duration: 100 }),
      withTiming(1, { duration: 100 }),
    );
  }, [isLocked, scale]);

  const page = useRef<View>(null);
  const typeDigit = (digit: string) => send({ type: 'digit', digit });
  const eraseDigit = () => send({ type: 'delete' });
  usePadKeys(page, typeDigit, eraseDigit);

  return (
    <View ref={page} style={styles.page}>
      <PadPage
        corner={
          isOptional &&
          onSkip &&
          stage === 'create' && <CornerButton title="Remind me later" onPress={onSkip} />
        }
        pin={
          <Pin
            pin={getSlots(entry)}
            title={TITLES[stage]}
            isError={entry.error !== ''}
            errorMessage={entry.error}
            successMessage={stage === 'created' ? 'PIN code confirmed!' : undefined}
            scale={scale}
          />
        }
      >
        <PinKeyboard onChange={typeDigit} onDelete={eraseDigit} disabled={isLocked} />
      </PadPage>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
