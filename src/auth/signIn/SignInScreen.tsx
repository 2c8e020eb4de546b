/*
 * Draws the sign-in flow from the state of useSignIn, which also supplies the handlers. The
 * current page decides what is shown: a member's activation takes the whole screen, and the other
 * steps appear inside a common frame. The steps report input through those handlers, and the
 * changed state then picks the next page. Nothing in these components stores flow state, so a new
 * step needs its page type and a case in the switch.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ActivityIndicator, StyleSheet } from 'react-native';
import type { RouteParams } from '@/navigation/paths';
import { useTheme } from '@/ui/theme';
import { MemberActivation } from '../invitations/MemberActivation';
import { InvitationExpiredStep } from '../sharedSteps/InvitationExpiredStep';
import { AuthFrame } from '../wizard/AuthFrame';
import type { SignInPage } from './signInState';
import { AccountStep } from './steps/AccountStep';
import { BackupCodeStep } from './steps/BackupCodeStep';
import { CodeStep } from './steps/CodeStep';
import { EmailStep } from './steps/EmailStep';
import { LockedStep } from './steps/LockedStep';
import { MethodStep } from './steps/MethodStep';
import { PasswordStep } from './steps/PasswordStep';
import { SeedPhraseStep } from './steps/SeedPhraseStep';
import { useSignIn } from './useSignIn';

/** The first screen on a device without accounts. A user who is signed in adds a further account here. */
export function SignIn(props: NativeStackScreenProps<RouteParams, 'SignIn'>) {
  const signIn = useSignIn(props);
  const { page } = signIn.state;
  if (page.step === 'activation') {
    // Held in a constant, so that the end is reported with the same context that this activation
    // was drawn with.
    const { context } = page;
    // The key ties the component's state to one invitation: with another token React mounts it
    // anew instead of carrying over what was entered. The access token stands in when there is no
    // invite token.
    return (
      <MemberActivation
        key={context.inviteToken ?? context.accessToken}
        context={context}
        onEnd={(end) => signIn.endActivation(context, end)}
      />
    );
  }
  // Where the state allows no way back, the frame gets undefined instead of a handler.
  return (
    <AuthFrame onBack={signIn.hasBackArrow ? signIn.handleBack : undefined}>
      <CurrentStep page={page} signIn={signIn} />
    </AuthFrame>
  );
}

interface CurrentStepProps {
  /**
   * SignIn has already dealt with the activation, so the type rules it out and the switch needs no
   * case for it.
   */
  page: Exclude<SignInPage, { step: 'activation' }>;
  /**
   * Taken from the hook itself, so a renamed or changed handler shows up here as a type error.
   */
  signIn: ReturnType<typeof useSignIn>;
}

/**
 * Each case narrows the page to one step, which is why page.error, page.selected and page.address
 * can be read only where that step has them.
 */
function CurrentStep({ page, signIn }: CurrentStepProps) {
  const { colors } = useTheme();
  // These values lie beside the page in the state, so they don't depend on which step is shown.
  const { username, password, passwordError, methods, lockout, pending } = signIn.state;
  switch (page.step) {
    case 'account':
      return (
        <AccountStep
          accounts={signIn.accounts}
          canAddAccount={signIn.canAddAccount}
          onSelectAccount={signIn.selectAccount}
          onAnotherAccount={signIn.chooseAnotherAccount}
        />
      );
    case 'email':
      return (
        <EmailStep
          username={username}
          error={page.error}
          onUsernameChange={signIn.changeUsername}
          onSubmit={signIn.submitUsername}
          onSignUp={signIn.signUp}
        />
      );
    // The error comes from the state and not from the page, unlike in the email, code and phrase
    // steps.
    case 'password':
      return (
        <PasswordStep
          username={username}
          password={password}
          error={passwordError}
          isLoading={pending === 'password'}
          onOtherAccount={signIn.fillInAccount}
          onPasswordChange={signIn.changePassword}
          onSubmit={signIn.submitPassword}
          onForgotPassword={signIn.recoverAccount}
        />
      );
    case 'method':
      return (
        <MethodStep
          methods={methods}
          selectedMethod={page.selected}
          onMethodSelect={signIn.selectMethod}
          onSubmit={signIn.handleMethodSubmit}
        />
      );
    // Waits on the same pending value as the password step: signInWithPassword takes the second
    // factor along with the name and password.
    case 'code':
      return (
        <CodeStep
          error={page.error}
          isLoading={pending === 'password'}
          onEdit={signIn.editFactor}
          onSubmit={signIn.submitCode}
          onBack={signIn.handleBack}
        />
      );
    case 'backup-code':
      return (
        <BackupCodeStep
          error={page.error}
          isLoading={pending === 'password'}
          onEdit={signIn.editFactor}
          onSubmit={signIn.submitBackupCode}
          onBack={signIn.handleBack}
        />
      );
    // The phrase has a pending value of its own, so a running password request doesn't show this
    // step as loading.
    case 'phrase':
      return (
        <SeedPhraseStep
          error={page.error}
          isLoading={pending === 'phrase'}
          onEdit={signIn.editFactor}
          onSubmit={signIn.onSubmitWithSeed}
          onBack={signIn.handleBack}
        />
      );
    case 'locked':
      return <LockedStep lockout={lockout} onTryAgain={signIn.tryAgain} />;
    // A page for waiting only: it offers no action of its own, and the label tells screen readers
    // what the spinner stands for.
    case 'invitation':
      return (
        <ActivityIndicator
          accessibilityLabel="Checking the invitation"
          color={colors.textSecondary}
          style={styles.wait}
        />
      );
    // The page's address goes along to the email step when the user has a temporary password.
    // Signing up gets no address from here.
    case 'invite-expired':
      return (
        <InvitationExpiredStep
          onCreatePrivateEmail={signIn.signUp}
          onHaveTemporaryPassword={() => signIn.showEmailStep(page.address)}
        />
      );
  }
}

/**
 * Lets the spinner take the free height, so that it sits in the middle.
 */
const styles = StyleSheet.create({ wait: { flex: 1 } });
