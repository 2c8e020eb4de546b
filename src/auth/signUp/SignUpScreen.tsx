/*
 * Draws the sign-up wizard one step at a time, inside a frame with a back arrow, a progress bar
 * and a captcha gate. The state comes from `useSignUp`, and `CurrentStep` picks the component for
 * the step in `state.page`. What the user does in a step goes back either as an action for `send`
 * or as a call to a function of `useSignUp`. A step can also ask for a compact layout, which folds
 * the header away through one shared value.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { CaptchaGate } from '@/api/captcha';
import type { RouteParams } from '@/navigation/paths';
import { InformationStep } from '../sharedSteps/InformationStep';
import { OwnSeedPhraseStep } from '../sharedSteps/OwnSeedPhraseStep';
import { PasswordStep } from '../sharedSteps/PasswordStep';
import { SeedPhraseStep } from '../sharedSteps/SeedPhraseStep';
import { AuthFrame } from '../wizard/AuthFrame';
import { FOLD_MS } from '../wizard/useFoldingIntro';
import { Confetti } from './confetti/Confetti';
import { ProgressBar } from './ProgressBar';
import { RecoveryEmailOffer } from './RecoveryEmailOffer';
import { getPhrase, getProgress, SignUpStep } from './signUpState';
import { EmailStep } from './steps/EmailStep';
import { PersonalInfoStep } from './steps/PersonalInfoStep';
import { SuccessStep } from './steps/SuccessStep';
import { useSignUp } from './useSignUp';

/**
 * Translates the offer's own names for its two screens into wizard steps, so the progress bar
 * moves with them: 'email' shows 7/9 and 'code' 8/9.
 */
const OFFER_STEPS = { email: SignUpStep.RecoveryEmail, code: SignUpStep.RecoveryVerify } as const;

/**
 * This is the height limit even when nothing is folded: the style hides overflow, so a header that
 * needs more than 72 would be cut off.
 */
const HEADER_HEIGHT = 72;
const HEADER_RISE = 48;

/** Creates an account, also when the device already has some. */
export function SignUp(props: NativeStackScreenProps<RouteParams, 'SignUp'>) {
  const signUp = useSignUp(props);
  // Kept here and not in the step, because the header that folds belongs to the frame around the
  // step.
  const [isCompact, setCompact] = useState(false);
  const signUpChromeProgress = useSharedValue(0);
  useEffect(() => {
    signUpChromeProgress.value = withTiming(isCompact ? 1 : 0, { duration: FOLD_MS });
  }, [isCompact, signUpChromeProgress]);
  // Halfway through the fold, at 0.5, the header is at most 36 high, half transparent and moved up
  // by 24.
  const headerStyle = useAnimatedStyle(() => {
    const folded = signUpChromeProgress.value;
    return {
      overflow: 'hidden',
      maxHeight: HEADER_HEIGHT * (1 - folded),
      opacity: 1 - folded,
      transform: [{ translateY: -HEADER_RISE * folded }],
    };
  });
  // The confetti comes after the frame, so it is painted over it. Its shower starts when it
  // mounts, which is when the page becomes `Success`.
  return (
    <>
      <AuthFrame
        onBack={signUp.hasBackArrow ? signUp.handleBack : undefined}
        headerStyle={headerStyle}
        progress={<ProgressBar progress={getProgress(signUp.state)} />}
      >
        <CurrentStep signUp={signUp} onCompactModeChange={setCompact} />
        <CaptchaGate {...signUp.captchaGateProps} />
      </AuthFrame>
      {signUp.state.page.step === SignUpStep.Success && <Confetti />}
    </>
  );
}

interface CurrentStepProps {
  signUp: ReturnType<typeof useSignUp>;
  onCompactModeChange: (isCompact: boolean) => void;
}

function CurrentStep({ signUp, onCompactModeChange }: CurrentStepProps) {
  const { state, send } = signUp;
  const { page, firstName, email, password, confirmPassword } = state;
  switch (page.step) {
    case SignUpStep.PersonalInfo:
      return <PersonalInfoStep firstName={firstName} onNext={signUp.giveName} onSignIn={signUp.goToSignIn} />;
    case SignUpStep.Email:
      // Each change is stored in the wizard's state, so the typed name is still there when the
      // user comes back. `emailGiven` then replaces it with the complete address.
      return (
        <EmailStep
          email={email}
          onEmailChange={(username) => send({ type: 'emailChanged', email: username })}
          onNext={(address) => send({ type: 'emailGiven', email: address })}
        />
      );
    case SignUpStep.Password:
      // Both passwords live in the wizard's state for the same reason. `email` is already complete
      // here, since this step is first reached through `emailGiven`.
      return (
        <PasswordStep
          password={password}
          confirmPassword={confirmPassword}
          onPasswordChange={(text) => send({ type: 'passwordChanged', password: text })}
          onConfirmPasswordChange={(text) => send({ type: 'confirmPasswordChanged', confirmPassword: text })}
          onNext={() => send({ type: 'passwordGiven' })}
          username={normalizeLoginInput(email)}
        />
      );
    case SignUpStep.Information:
      return <InformationStep onNext={signUp.showPhrase} />;
    case SignUpStep.SeedPhrase:
      // `getPhrase` prefers an own phrase to the generated one, so after `ownPhraseGiven` this
      // step shows the user's words.
      return (
        <SeedPhraseStep
          email={email}
          seedPhrase={getPhrase(state).split(' ')}
          isCompleting={signUp.isPending}
          onComplete={signUp.handleComplete}
          // The service may already have created the account with the phrase that was sent. A different one would not
          // open it.
          onUseOwnSeedPhrase={signUp.isPending ? undefined : () => send({ type: 'ownPhraseWanted' })}
        />
      );
    case SignUpStep.OwnSeedPhrase:
      return (
        <OwnSeedPhraseStep
          onNext={(phrase) => send({ type: 'ownPhraseGiven', phrase })}
          onBack={() => send({ type: 'wentBack' })}
          onCompactModeChange={onCompactModeChange}
        />
      );
    // Both steps render the same element in the same place, so React keeps the offer's state when
    // `onStep` moves between them. A registration without an account goes straight to `Success`,
    // so the check for null mainly satisfies the type.
    case SignUpStep.RecoveryEmail:
    case SignUpStep.RecoveryVerify:
      return (
        page.registration.account && (
          <RecoveryEmailOffer
            account={page.registration.account}
            email={email}
            password={password}
            onStep={(step) => send({ type: 'stepped', step: OFFER_STEPS[step] })}
            onDone={() => send({ type: 'stepped', step: SignUpStep.Success })}
          />
        )
      );
    case SignUpStep.Success:
      return <SuccessStep onSignIn={signUp.handleSignIn} />;
  }
}
