/*
 * Renders the two-factor switch together with the password check, the set-up sheets and the
 * recovery sheet that it can lead to. State and decisions sit in useTwoFactor, and the callbacks
 * here only connect the sheets to it, so no sheet knows of another. Once the password is verified,
 * the flow goes on to the key, code and success sheets, or to the removal. The sheets are rendered
 * whatever the step, because the hook presents them through refs.
 */
import { RecoveryBottomSheet } from '@/auth';
import { SecurePasswordVerification } from '@/auth/lock';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { AuthenticatorNameField } from './AuthenticatorNameField';
import { SuccessBottomSheet } from './SuccessBottomSheet';
import { TurnOn2FABottomSheet } from './TurnOn2FABottomSheet';
import { useTwoFactor } from './useTwoFactor';
import { VerifyCodeBottomSheet } from './VerifyCodeBottomSheet';

/** The switch for two-factor sign-in, with the sheets that turn it on and off. */
export function TwoFactorRow() {
  // Until the profile has loaded, the switch gets undefined instead of false, so an unknown state
  // isn't passed off as "off". `confirm` is handed over unwrapped because the code sheet waits for
  // the error text it resolves to.
  const { sheets, ...twoFactor } = useTwoFactor();
  return (
    <>
      <SettingsGroup caption="2-step authentication (2FA) is used for logging alongside the username as the second step giving an additional protection.">
        <SettingsCardRow
          label="Two-factor Authentication"
          toggle={{
            value: twoFactor.isKnown ? twoFactor.isOn : undefined,
            onValueChange: twoFactor.flip,
            disabled: twoFactor.isWorking,
          }}
        />
      </SettingsGroup>
      {twoFactor.isOn && <AuthenticatorNameField />}
      <SecurePasswordVerification
        ref={sheets.gate}
        title="Change 2FA settings"
        description="To change verification method, you need to verify your access to the account."
        securityTitle="Change 2FA settings"
        securityMessage="Confirm access to change 2FA settings"
        onPasswordVerified={twoFactor.proceed}
        onCancel={() => void twoFactor.cancel()}
        onForgotPassword={() => void twoFactor.recoverPassword()}
      />
      <TurnOn2FABottomSheet
        ref={sheets.secretSheet}
        secret={twoFactor.secret}
        onSubmit={() => void twoFactor.askForCode()}
        onClose={twoFactor.endUnlessChanging}
        onRequestClose={() => void sheets.secretSheet.current?.dismiss()}
      />
      <VerifyCodeBottomSheet
        ref={sheets.codeSheet}
        onSubmit={twoFactor.confirm}
        onBack={() => void twoFactor.showSecret()}
        onClose={twoFactor.endUnlessChanging}
      />
      <SuccessBottomSheet
        ref={sheets.successSheet}
        onRequestClose={() => void sheets.successSheet.current?.dismiss()}
      />
      <RecoveryBottomSheet
        ref={sheets.recoverySheet}
        username={twoFactor.login}
        onClose={() => sheets.recoverySheet.current?.close()}
      />
    </>
  );
}
