/*
 * Renders the screen where the user adds, changes or removes the recovery address. State and
 * actions come from a single `useRecoveryEmail` object, which `RecoveryEmailPage` passes down to
 * `CurrentStep`, and `page.step` picks the controls. Typed text goes back as actions through
 * `send`, while requests go through the object's handlers. The identity check and the recovery
 * sheet stand beside the page and are steered by `gate`.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import type { RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { Page, withAccountScopedState } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SecurePasswordVerification } from '../lock';
import { RecoveryBottomSheet } from '../recovery/sheet/RecoveryBottomSheet';
import { getCountdownTitle, getResendTitle } from './resendCooldown';
import { CodeStep } from './steps/CodeStep';
import { EmailStep } from './steps/EmailStep';
import { ManageStep } from './steps/ManageStep';
import { useRecoveryEmail } from './useRecoveryEmail';

/**
 * Shared by the header's slot and the Edit control, so that the control fills the slot exactly.
 */
const HEADER_SLOT = 72;
/** Keeps the main button above the keyboard. */
const KEYBOARD_OFFSET = 140;

function RecoveryEmailPage(props: NativeStackScreenProps<RouteParams, 'RecoveryEmail'>) {
  // Called once, here. A second call in `CurrentStep` would have a state of its own, apart from
  // the header and the identity check.
  const screen = useRecoveryEmail(props);
  const { gate } = screen;
  const { page, request } = screen.state;
  // Affects nothing but the wording of the identity check. While the store has no user data, the
  // text for adding an address is used.
  const hasAddress = useAppSelector(
    (state) => userSelectors.getUserData(state)?.recoveryEmailStatus === 'verified',
  );
  // The two overlays are siblings of the page, so they stay mounted when the step changes. Before
  // a step is known, the title is "Recovery email" and there is no Edit control.
  return (
    <>
      <Page
        title={page?.step === 'code' ? 'Verify recovery email' : 'Recovery email'}
        onBack={screen.handleBack}
        headerRight={
          page?.step === 'manage' && (
            <EditControl disabled={request === 'remove'} onPress={screen.editAddress} />
          )
        }
        headerRightWidth={HEADER_SLOT}
        keyboardOffset={KEYBOARD_OFFSET}
      >
        <CurrentStep screen={screen} />
      </Page>
      <SecurePasswordVerification
        {...gate.verificationProps}
        title="Verify your identity"
        description={
          hasAddress
            ? 'To manage your recovery email, you need to verify your access to the account'
            : 'To add a recovery method, you need to verify your access to the account'
        }
      />
      <RecoveryBottomSheet {...gate.recoveryProps} username={screen.login} />
    </>
  );
}

function CurrentStep({ screen }: { screen: ReturnType<typeof useRecoveryEmail> }) {
  const { colors } = useTheme();
  const { state, send, cooldown } = screen;
  const { page, address, code, request } = state;
  const { secondsLeft, canSend } = cooldown;
  switch (page?.step) {
    // The keyboard's submit key and the button share `sendCode`. The cooldown disables the button
    // alone, so the handler can also be called while the countdown runs.
    case 'email':
      return (
        <>
          <EmailStep
            email={address}
            error={page.error}
            onEmailChange={(text) => send({ type: 'addressChanged', address: text })}
            onSubmitEditing={screen.sendCode}
          />
          <Button
            title={getCountdownTitle('Send code', secondsLeft)}
            fullWidth
            disabled={!canSend}
            loading={request === 'send'}
            onPress={screen.sendCode}
          />
        </>
      );
    // Two countdowns meet here: `secondsLeft` runs until another code may be mailed,
    // `frozenSecondsLeft` until codes are accepted again. Resending and changing the address wait
    // for a check to end, since its answer belongs to the code and address shown now.
    case 'code':
      return (
        <>
          <CodeStep
            email={screen.codeAddress}
            code={code}
            errorMessage={page.error}
            frozenSecondsLeft={cooldown.frozenSecondsLeft}
            isVerifying={request === 'verify'}
            onCodeChange={(text) => send({ type: 'codeChanged', code: text })}
            onCodeComplete={screen.handleCodeComplete}
          />
          <View style={styles.buttons}>
            <Button
              title={getResendTitle(secondsLeft)}
              fullWidth
              disabled={!canSend || request === 'verify'}
              loading={request === 'resend'}
              onPress={screen.handleResend}
            />
            <Button
              title="Change recovery email"
              variant="secondary"
              fullWidth
              disabled={request === 'verify'}
              onPress={screen.editAddress}
            />
          </View>
        </>
      );
    // While `request` is `remove`, this step shows the deletion and the header disables Edit, so
    // the address can't be changed during its removal.
    case 'manage':
      return (
        <ManageStep
          email={screen.verifiedAddress}
          isDeleting={request === 'remove'}
          onDelete={screen.confirmRemoval}
        />
      );
    // No step is known before the status has been read. If reading it failed, the user can try
    // again; until then a spinner is shown.
    case undefined:
      return screen.isStatusMissing ? (
        <Button title="Try again" variant="secondary" fullWidth onPress={screen.readStatus} />
      ) : (
        <ActivityIndicator accessibilityLabel="Loading" color={colors.textSecondary} style={styles.spinner} />
      );
  }
}

/**
 * The corner radius of 22 is half the height of 44 in `styles.edit`, which makes the ends fully
 * round, so the two need to change together. The literal colours don't follow the theme.
 */
function EditControl({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  return (
    <GlassControl
      accessibilityLabel="Edit recovery email"
      cornerRadius={22}
      disabled={disabled}
      nativeFillColor="#0091FF"
      onPress={onPress}
      padding={0}
      style={styles.edit}
    >
      <Typography color="#FFFFFF" weight="600">
        Edit
      </Typography>
    </GlassControl>
  );
}

/** Lets the user set the address with which a lost account can be recovered without its seed phrase. */
export const RecoveryEmail = withAccountScopedState(RecoveryEmailPage);

/**
 * Declared below the components, which works because they read it when they render, after the
 * module has loaded.
 */
const styles = StyleSheet.create({
  buttons: { gap: 8 },
  spinner: { marginTop: 32 },
  edit: { width: HEADER_SLOT, height: 44 },
});
