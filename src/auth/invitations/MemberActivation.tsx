/*
 * Leads a member through three steps, password, information and phrase, and reports to onEnd how
 * it ended. The reducer holds the step and the inputs; useSentKeys sends the keys and says whether
 * a request is pending or its outcome unknown, which decides what going back does. The button of
 * the last step runs handleActivate: a success or an obstacle ends the wizard, while other
 * failures leave the member on the phrase step with a message.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useReducer } from 'react';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { useSentKeys } from '../credentials/useSentKeys';
import { InformationStep } from '../sharedSteps/InformationStep';
import { PasswordStep } from '../sharedSteps/PasswordStep';
import { SeedPhraseStep } from '../sharedSteps/SeedPhraseStep';
import { AuthFrame } from '../wizard/AuthFrame';
import { confirmLeaving } from '../wizard/confirmLeaving';
import {
  ACTIVATION_FAILED,
  type ActivationObstacle,
  activateAccount,
  describeActivationFailure,
  findObstacle,
} from './activateAccount';
import { initialActivationState, reduceActivation } from './activationState';
import type { ActivationContext } from './checkInvitation';
import { getMemberPhrase, type MemberPhrase } from './memberPhrase';

const NEW_WORDS = 'These words are new: any that you wrote down before won’t open your account.';

export type ActivationEnd = 'cancelled' | 'activated' | ActivationObstacle;

interface MemberActivationProps {
  context: ActivationContext;
  onEnd: (end: ActivationEnd) => void;
}

/**
 * An organisation's new member chooses a password and gets a phrase. The organisation gets an encrypted copy of the
 * phrase.
 */
export function MemberActivation({ context, onEnd }: MemberActivationProps) {
  const dispatch = useAppDispatch();
  const haptics = useHaptics();
  const [{ step, password, confirmPassword, phrase }, send] = useReducer(
    reduceActivation,
    initialActivationState,
  );
  const { submit, complain, isPending, isUnknown } = useSentKeys();

  const showPhrase = () => {
    // Words already in the state are reused. With an empty address getMemberPhrase would make new
    // ones on each call, and a member who went back and forth would see different words.
    const made = phrase ?? getMemberPhrase(context.email);
    if (made) send({ type: 'phraseMade', phrase: made });
    else complain(ACTIVATION_FAILED);
  };
  const handleActivate = async ({ words }: MemberPhrase) => {
    const end = await submit({
      phrase: words,
      password,
      failureText: ACTIVATION_FAILED,
      whether: 'your account was activated',
      sendKeys: (keys, wizard) =>
        dispatch(activateAccount({ context, phrase: words, password: password.trim(), keys }, wizard)),
    });
    if (end?.kind === 'left') return;
    if (end?.kind === 'done') {
      haptics.triggerSuccess();
      return onEnd('activated');
    }
    haptics.triggerError();
    // submit can also resolve without an end; the error haptics are then the sole reaction here.
    // An obstacle goes before a message, because trying again would not help.
    const obstacle = end && findObstacle(end.error, context);
    if (obstacle) onEnd(obstacle);
    else if (end) complain(describeActivationFailure(end.error));
  };

  const handleBack = useStableCallback(() => {
    // The unknown outcome is checked before the pending one, since the two can overlap: the member
    // may then leave after confirming, whereas a plain pending request swallows the press. The
    // frame's onBack below follows the same condition.
    if (isUnknown) confirmLeaving(() => onEnd('cancelled'));
    else if (isPending) return true;
    else if (step === 'activate-password') onEnd('cancelled');
    else send({ type: 'wentBack' });
    return true;
  });
  // Bound while the screen has the focus. handleBack must keep its identity, or the listener would
  // be removed and added again after a render.
  useFocusEffect(useCallback(() => onBackButton(handleBack), [handleBack]));

  return (
    <AuthFrame onBack={isPending && !isUnknown ? undefined : handleBack}>
      {step === 'activate-password' && (
        <PasswordStep
          username={context.email}
          password={password}
          confirmPassword={confirmPassword}
          onPasswordChange={(text) => send({ type: 'passwordChanged', password: text })}
          onConfirmPasswordChange={(text) => send({ type: 'confirmPasswordChanged', confirmPassword: text })}
          onNext={() => send({ type: 'passwordGiven' })}
        />
      )}
      {step === 'activate-info' && <InformationStep onNext={showPhrase} />}
      {step === 'activate-seed' && phrase && (
        <SeedPhraseStep
          email={context.email}
          seedPhrase={phrase.words.split(' ')}
          notice={phrase.isReplacement ? NEW_WORDS : undefined}
          isCompleting={isPending}
          onComplete={() => void handleActivate(phrase)}
        />
      )}
    </AuthFrame>
  );
}
