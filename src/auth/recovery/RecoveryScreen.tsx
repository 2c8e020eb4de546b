/*
 * Draws the page of the account recovery that the state asks for. useRecovery holds the state and
 * the handlers; Recovery puts the frame with the back arrow around it, and CurrentStep maps
 * page.step to a component. Steps report back either by sending an action or by calling a handler
 * of the hook, and the changed state then selects the next page. The path by phrase and the path
 * by mail share this one switch.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { resolveLoginIdentity } from '@/accounts/loginIdentity';
import type { RouteParams } from '@/navigation/paths';
import { OwnSeedPhraseStep } from '../sharedSteps/OwnSeedPhraseStep';
import { SeedPhraseStep as NewSeedPhraseStep } from '../sharedSteps/SeedPhraseStep';
import { AuthFrame } from '../wizard/AuthFrame';
import { getNewPhrase } from './recoveryState';
import { EmailCodeStep } from './steps/EmailCodeStep';
import { EmailWarningStep } from './steps/EmailWarningStep';
import { MethodStep } from './steps/MethodStep';
import { NewPasswordStep } from './steps/NewPasswordStep';
import { SeedPhraseStep } from './steps/SeedPhraseStep';
import { SuccessStep } from './steps/SuccessStep';
import { TwoFactorStep } from './steps/TwoFactorStep';
import { useRecovery } from './useRecovery';

/** Lets a user who forgot the password set a new one, with the seed phrase or a mailed code. */
export function Recovery(props: NativeStackScreenProps<RouteParams, 'Recovery'>) {
  const recovery = useRecovery(props);
  return (
    <AuthFrame onBack={recovery.hasBackArrow ? recovery.handleBack : undefined}>
      <CurrentStep recovery={recovery} />
    </AuthFrame>
  );
}

/**
 * Gets the whole result of the hook from Recovery instead of calling useRecovery again, which
 * would create a second, separate recovery. page is narrowed by its step, so page.error is read
 * only in the cases whose page has one.
 */
function CurrentStep({ recovery }: { recovery: ReturnType<typeof useRecovery> }) {
  const { state, send, login, isPending, cooldown } = recovery;
  const { page, selectedMethod, phrase, code, request } = state;
  // Shared by the mailed code and the authenticator's code, which use the same field of the state.
  const changeCode = (text: string) => send({ type: 'codeChanged', code: text });
  switch (page.step) {
    case 'method':
      return (
        <MethodStep
          selectedMethod={selectedMethod}
          onMethodSelect={(method) => send({ type: 'methodSelected', method })}
          onSubmit={recovery.handleMethodSubmit}
        />
      );
    // The phrase is kept in the state rather than in the step, so the text doesn't depend on this
    // component staying mounted.
    case 'phrase':
      return (
        <SeedPhraseStep
          phrase={phrase}
          error={page.error}
          onPhraseChange={(text) => send({ type: 'phraseChanged', phrase: text })}
          onSubmit={() => send({ type: 'phraseAccepted' })}
        />
      );
    // Submitting here starts the recovery at once, so the form shows isPending.
    case 'password':
      return (
        <NewPasswordStep
          username={login}
          isLoading={isPending}
          validatePassword={recovery.validatePassword}
          onSubmit={recovery.submitRecoveryForm}
        />
      );
    // Only the sending of a code makes this page busy, hence the test for 'send' and not for any
    // request.
    case 'email-warning':
      return (
        <EmailWarningStep
          isEnterprise={resolveLoginIdentity(login).isEnterprise}
          isLoading={request === 'send'}
          onContinue={recovery.handleConfirmEmailRecovery}
          onUseSeedPhrase={recovery.preferPhrase}
        />
      );
    // Two requests can run from this page. 'verify' marks the code as being checked and 'send'
    // marks the resend, so each shows its own progress. The cooldown supplies separate seconds for
    // the freeze and for the next resend.
    case 'email-code':
      return (
        <EmailCodeStep
          code={code}
          email={recovery.recoveryAddress}
          errorMessage={page.error}
          frozenSecondsLeft={cooldown.frozenSecondsLeft}
          isVerifying={request === 'verify'}
          isResending={request === 'send'}
          resendSecondsLeft={cooldown.secondsLeft}
          onCodeChange={changeCode}
          onCodeComplete={recovery.handleCodeComplete}
          onResend={recovery.handleResendCode}
          onUseSeedPhrase={recovery.preferPhrase}
        />
      );
    case 'email-two-factor':
      return (
        <TwoFactorStep
          code={code}
          errorMessage={page.error}
          isVerifying={request === 'verify'}
          onCodeChange={changeCode}
          onCodeComplete={recovery.handleCodeComplete}
          onUseSeedPhrase={recovery.preferPhrase}
        />
      );
    // The password is only chosen here and nothing is awaited, so there is no isLoading. The wait
    // comes on the page with the new phrase.
    case 'email-password':
      return (
        <NewPasswordStep
          username={login}
          validatePassword={recovery.validatePassword}
          onSubmit={recovery.choosePassword}
        />
      );
    // The phrase is one string with single spaces and the step wants the words: 'made here'
    // becomes ['made', 'here'].
    case 'email-seed-phrase':
      return (
        <NewSeedPhraseStep
          email={recovery.address}
          seedPhrase={getNewPhrase(state).split(' ')}
          isCompleting={isPending}
          onComplete={recovery.handleEmailReset}
          // The service may already have stored the phrase that was sent. A different one would not open the account.
          onUseOwnSeedPhrase={isPending ? undefined : () => send({ type: 'ownPhraseWanted' })}
        />
      );
    // Going back is an action of its own here, so the step can leave for the former page without
    // the frame's arrow.
    case 'email-own-seed-phrase':
      return (
        <OwnSeedPhraseStep
          onNext={(text) => send({ type: 'ownPhraseGiven', phrase: text })}
          onBack={() => send({ type: 'wentBack' })}
        />
      );
    case 'success':
      return <SuccessStep onSignIn={recovery.handleSignIn} />;
  }
}
