import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useReducer } from 'react';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { AuthFrame } from '../frame/AuthFrame';
import { confirmLeaving } from '../session/confirmLeaving';
import { useSentKeys } from '../session/useSentKeys';
import { makeSeedPhrase } from '../session/walletCredentials';
import { InformationStep } from '../sharedSteps/InformationStep';
import { PasswordStep } from '../sharedSteps/PasswordStep';
import { SeedPhraseStep } from '../sharedSteps/SeedPhraseStep';
import { ACTIVATION_FAILED, type ActivationOutcome, activateAccount } from './activateAccount';
import { initialActivationState, reduceActivation } from './activationState';
import type { ActivationContext } from './checkInvitation';

export type ActivationEnd = 'cancelled' | Exclude<ActivationOutcome['kind'], 'unsettled' | 'refused'>;

interface MemberActivationProps {
  context: ActivationContext;
  onEnd: (end: ActivationEnd) => void;
}

/** A member chooses a password and gets a phrase, and the organisation a sealed copy of it. */
export function MemberActivation({ context, onEnd }: MemberActivationProps) {
  const dispatch = useAppDispatch();
  const haptics = useHaptics();
  const [{ step, password, confirmPassword, phrase }, send] = useReducer(
    reduceActivation,
    initialActivationState,
  );
  const { submit, complain, isPending, isHeld } = useSentKeys();

  const showPhrase = () => {
    const words = phrase || makeSeedPhrase();
    if (words) send({ type: 'phraseMade', phrase: words });
    else complain(ACTIVATION_FAILED);
  };
  const handleActivate = async () => {
    const outcome = await submit({
      phrase,
      password,
      failureText: ACTIVATION_FAILED,
      sendKeys: (keys, isUnsettled) =>
        dispatch(activateAccount({ context, phrase, password: password.trim(), keys }, isUnsettled)),
    });
    if (outcome?.kind === 'activated') haptics.triggerSuccess();
    else haptics.triggerError();
    if (outcome) onEnd(outcome.kind);
  };

  const handleBack = useStableCallback(() => {
    if (isPending) return true;
    if (isHeld) confirmLeaving(() => onEnd('cancelled'));
    else if (step === 'activate-password') onEnd('cancelled');
    else send({ type: 'wentBack' });
    return true;
  });
  useFocusEffect(useCallback(() => onBackButton(handleBack), [handleBack]));

  return (
    <AuthFrame onBack={isPending ? undefined : handleBack}>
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
      {step === 'activate-seed' && (
        <SeedPhraseStep
          email={context.email}
          seedPhrase={phrase.split(' ')}
          isCompleting={isPending}
          onComplete={handleActivate}
        />
      )}
    </AuthFrame>
  );
}
