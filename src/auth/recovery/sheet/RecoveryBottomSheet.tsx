/*
 * Runs account recovery in a bottom sheet, from the choice of a method to the new password.
 * `recoverySheetState` decides which step shows, and this component does the rest: it sends the
 * recovery request, reports failures and moves to the recovery screen if the user chose e-mail.
 * Every way of closing ends in `finish`, which resets the state. The opening number taken at
 * submission ties an answer to the sheet that asked for it.
 */
import { type Ref, useEffect, useImperativeHandle, useReducer, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { userSelectors } from '@/accounts/userSelectors';
import { waitForEnd } from '@/api/changes';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { PASSWORD_CHANGED } from '../../credentials/newPassword';
import { ASK_FOR_PHRASE } from '../../sharedSteps/TypedPhraseStep';
import { useComplaint } from '../../wizard/useComplaint';
import { describeRecoveryFailure, isPhraseWrong, recoverWithPhrase } from '../recoverWithPhrase';
import { InternalMethodStep } from './InternalMethodStep';
import { InternalNewPasswordStep } from './InternalNewPasswordStep';
import { InternalSeedPhraseStep } from './InternalSeedPhraseStep';
import { InternalSuccessStep } from './InternalSuccessStep';
import { reduceRecoverySheet, startRecovery } from './recoverySheetState';

const DETENTS = [0.62];

/**
 * Keyed by step. `success` has no entry, so the header must not be rendered for it.
 */
const HEADERS = {
  method: ['Account recovery', 'Choose recovery method'],
  phrase: ['Account recovery', ASK_FOR_PHRASE],
  password: ['Create a new password', 'Use a mix of letters, numbers and symbols'],
} as const;

export interface RecoveryBottomSheetHandle {
  open: () => void;
  close: () => void;
}

interface RecoveryBottomSheetProps {
  /** The account's user name or address. */
  username: string;
  /**
   * Called after every dismissal, also when the user goes on to recovery by e-mail.
   */
  onClose: () => void;
  /**
   * Called when the user presses the button of the success step, not when the sheet is dismissed
   * in another way.
   */
  onSuccess?: () => void;
  /** Called before the recovery screen opens. */
  onBeforeEmailRecovery?: () => void;
  ref?: Ref<RecoveryBottomSheetHandle>;
}

/** Lets a signed-in user who forgot the password set a new one without leaving the screen. */
export function RecoveryBottomSheet({
  username,
  onClose,
  onSuccess,
  onBeforeEmailRecovery,
  ref,
}: RecoveryBottomSheetProps) {
  const dispatch = useAppDispatch();
  const sheet = useRef<BottomSheetHandle>(null);
  // Carries the choice from `chooseMethod` to `finish`, which runs once the sheet is dismissed.
  // Nothing rendered depends on it, so it is a ref.
  const isEmailChosen = useRef(false);
  const { complain, takeBack } = useComplaint();
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  // Until the profile has loaded, the user chooses, as when signed out.
  const hasRecoveryEmail = useAppSelector((state) => {
    // A missing profile counts as having a recovery address, so the method step is shown.
    const profile = userSelectors.getUserData(state);
    return profile === null || profile.recoveryEmailStatus === 'verified';
  });
  // The initial value is used for the first render only. That is why `started` brings the present
  // `hasRecoveryEmail` along each time.
  const [{ page, phrase, opening }, send] = useReducer(
    reduceRecoverySheet,
    { hasRecoveryEmail },
    startRecovery,
  );

  // Without a dependency list the handle is renewed after each render, so `open` uses the latest
  // `hasRecoveryEmail`.
  useImperativeHandle(ref, () => ({
    open: () => {
      // Sent before the sheet is presented, so that it comes up at its first step with an empty
      // phrase.
      send({ type: 'started', hasRecoveryEmail });
      void sheet.current?.present();
    },
    close: () => void sheet.current?.dismiss(),
  }));

  // The flag is read and cleared first; otherwise the next plain dismissal would navigate as well.
  // `started` then wipes the typed phrase and raises the opening number. If a password was
  // submitted at opening 1, closing makes it 2, and the answer for 1 no longer changes the sheet.
  const finish = () => {
    const goesToEmail = isEmailChosen.current;
    isEmailChosen.current = false;
    send({ type: 'started', hasRecoveryEmail });
    if (goesToEmail) onBeforeEmailRecovery?.();
    onClose();
    // Checked after the callbacks, which run whether or not the recovery screen can be opened.
    if (!goesToEmail || !canNavigateTo(Paths.Recovery)) return;
    navigationRef.navigate(Paths.Recovery, {
      username: normalizeLoginInput(username),
      method: 'email',
      ...(activeUserId && { userId: activeUserId }),
    });
  };

  // Recovery by phrase goes on within the sheet. For e-mail the sheet is dismissed first, and
  // `finish` navigates afterwards.
  const chooseMethod = () => {
    if (page.step === 'method' && page.selected === 'phrase') return send({ type: 'phraseChosen' });
    isEmailChosen.current = true;
    void sheet.current?.dismiss();
  };

  // Sends the recovery and follows it until its outcome is known. `opening` keeps the value it had
  // at submission through both waits, which lets the reducer recognise an answer that comes too
  // late.
  const setPassword = async (newPassword: string) => {
    takeBack();
    send({ type: 'submitted' });
    // The state keeps the phrase as typed, so it is trimmed here.
    const end = await dispatch(recoverWithPhrase({ username, phrase: phrase.trim(), newPassword }));
    // An `unknown` end is followed further, with a message to the user meanwhile; the result is a
    // known end.
    const known = await waitForEnd(end, (say) => complain(say('your password was changed')));
    send({ type: 'answered', opening, end: known });
    // A wrong phrase is left out because the reducer returns to the phrase step and shows the
    // error at the field.
    if (known.kind === 'failed' && !isPhraseWrong(known.error)) {
      complain(describeRecoveryFailure(known.error));
    }
    // After a long wait the user may have closed the sheet, so a toast reports the success.
    if (known.kind === 'done' && end.kind === 'unknown') showSuccessToast(PASSWORD_CHANGED);
  };

  // `onSuccess` comes before `onClose`, which follows from the dismissal through `finish`.
  const finishSuccess = () => {
    onSuccess?.();
    void sheet.current?.dismiss();
  };

  return (
    <BottomSheetComponent
      ref={sheet}
      detents={DETENTS}
      accessibilityLabel="Account recovery"
      onDismiss={finish}
    >
      <SheetScrollView contentContainerStyle={styles.content}>
        {page.step !== 'success' && <StepHeader key={page.step} texts={HEADERS[page.step]} />}
        {page.step === 'method' && (
          <InternalMethodStep
            selectedMethod={page.selected}
            onMethodSelect={(method) => send({ type: 'methodSelected', method })}
            onSubmit={chooseMethod}
          />
        )}
        {page.step === 'phrase' && (
          <InternalSeedPhraseStep
            phrase={phrase}
            error={page.error}
            onPhraseChange={(text) => send({ type: 'phraseChanged', phrase: text })}
            onRefuse={(error) => send({ type: 'phraseRefused', error })}
            onSubmit={() => send({ type: 'phraseAccepted' })}
          />
        )}
        {page.step === 'password' && (
          <InternalNewPasswordStep username={username} isLoading={page.isPending} onSubmit={setPassword} />
        )}
        {page.step === 'success' && <InternalSuccessStep onDone={finishSuccess} />}
      </SheetScrollView>
    </BottomSheetComponent>
  );
}

/**
 * Rendered with the step as its key, so each step mounts a new header and the effect below runs
 * again.
 */
function StepHeader({ texts: [title, description] }: { texts: readonly [string, string] }) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  // The pressed button is gone and with it the focus, so a screen reader begins at the heading.
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <View style={styles.header}>
      <Typography ref={heading} accessibilityRole="header" variant="h3" font="secondary" weight="700">
        {title}
      </Typography>
      <Typography variant="description" color={colors.textSecondary}>
        {description}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24 },
  header: { gap: 4 },
});
