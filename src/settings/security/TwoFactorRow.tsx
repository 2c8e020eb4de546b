import { useNavigation } from '@react-navigation/native';
import { type RefObject, useEffect, useReducer, useRef } from 'react';
import { userActions } from '@/accounts/authSlice';
import { userSelectors } from '@/accounts/userSelectors';
import { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from '@/auth';
import { SecurePasswordVerification, type SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import { AuthenticatorNameField } from './AuthenticatorNameField';
import { SuccessBottomSheet } from './SuccessBottomSheet';
import { TurnOn2FABottomSheet } from './TurnOn2FABottomSheet';
import { confirmAuthenticator, removeAuthenticator, requestSecret } from './twoFactor';
import { IDLE, isSwitchOn, reduceTwoFactor, type TwoFactorAction } from './twoFactorState';
import { VerifyCodeBottomSheet } from './VerifyCodeBottomSheet';

/** The switch of two-factor sign-in, with the steps that turn it on and off. */
export function TwoFactorRow() {
  const dispatch = useAppDispatch();
  const navigation = useNavigation();
  const profile = useAppSelector(userSelectors.getUserData);
  const [state, send] = useReducer(reduceTwoFactor, IDLE);
  const gate = useRef<SecurePasswordVerificationHandle>(null);
  const secretSheet = useRef<BottomSheetHandle>(null);
  const codeSheet = useRef<BottomSheetHandle>(null);
  const successSheet = useRef<BottomSheetHandle>(null);
  const recoverySheet = useRef<RecoveryBottomSheetHandle>(null);
  /** One sheet of the set-up makes room for the other; any other way out of them ends it. */
  const isChangingSheets = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the profile's change is the event itself
  useEffect(() => send({ type: 'profileChanged' }), [profile]);

  const isOn = isSwitchOn(state, profile?.required2fa === true);
  const end = () => send({ type: 'ended' });
  const flip = (wish: boolean) => {
    if (state.step !== 'idle') return;
    send({ type: 'flipped', wish });
    gate.current?.present();
  };
  const cancel = async () => {
    end();
    await gate.current?.dismiss();
  };
  const recover = async () => {
    await cancel();
    recoverySheet.current?.open();
  };

  const setUp = async () => {
    const secret = await dispatch(requestSecret());
    if (!secret || !navigation.isFocused()) return end();
    send({ type: 'secretReceived', secret });
    void secretSheet.current?.present();
  };
  const remove = async (password: string) => {
    const removal = await dispatch(removeAuthenticator(password));
    if (removal.kind === 'stale-password') {
      dispatch(userActions.clearPassword());
      send({ type: 'ended' });
      send({ type: 'flipped', wish: false });
      gate.current?.requestPassword();
      return;
    }
    end();
    if (removal.kind === 'failed') showErrorToast(removal.text);
    if (removal.kind === 'removed' && removal.isStillRequired) {
      showSuccessToast(
        'Authenticator was removed. Two-factor authentication stays on while a security key is registered.',
      );
    }
  };
  const goOn = async (password: string) => {
    if (state.step !== 'gate') return;
    dispatch(userActions.setPassword(password));
    send({ type: 'proved' });
    await (state.wish ? setUp() : remove(password));
  };

  const changeSheets = async (
    from: RefObject<BottomSheetHandle | null>,
    to: RefObject<BottomSheetHandle | null>,
    action: TwoFactorAction,
  ) => {
    isChangingSheets.current = true;
    await from.current?.dismiss();
    isChangingSheets.current = false;
    if (!navigation.isFocused()) return end();
    send(action);
    void to.current?.present();
  };
  const endUnlessChanging = () => {
    if (!isChangingSheets.current) end();
  };
  const askForCode = () => changeSheets(secretSheet, codeSheet, { type: 'codeAsked' });
  const showSecret = () => changeSheets(codeSheet, secretSheet, { type: 'secretAsked' });
  const confirm = async (code: string) => {
    const problem = await dispatch(confirmAuthenticator(code));
    if (problem === null) void celebrate();
    return problem;
  };
  const celebrate = async () => {
    await codeSheet.current?.dismiss();
    if (navigation.isFocused()) void successSheet.current?.present();
  };

  return (
    <>
      <SettingsGroup caption="2-step authentication (2FA) is used for logging alongside the username as the second step giving an additional protection.">
        <SettingsCardRow
          label="Two-factor Authentication"
          toggle={{
            value: isOn,
            onValueChange: flip,
            disabled: state.step === 'waiting' || state.step === 'removing',
          }}
        />
      </SettingsGroup>
      {isOn && <AuthenticatorNameField />}
      <SecurePasswordVerification
        ref={gate}
        title="Change 2FA settings"
        description="To change verification method, you need to verify your access to the account."
        securityTitle="Change 2FA settings"
        securityMessage="Confirm access to change 2FA settings"
        onPasswordVerified={goOn}
        onCancel={() => void cancel()}
        onForgotPassword={() => void recover()}
      />
      <TurnOn2FABottomSheet
        ref={secretSheet}
        secret={'secret' in state ? state.secret : ''}
        onSubmit={() => void askForCode()}
        onClose={endUnlessChanging}
        onRequestClose={() => void secretSheet.current?.dismiss()}
      />
      <VerifyCodeBottomSheet
        ref={codeSheet}
        onSubmit={confirm}
        onBack={() => void showSecret()}
        onClose={endUnlessChanging}
      />
      <SuccessBottomSheet ref={successSheet} onRequestClose={() => void successSheet.current?.dismiss()} />
      <RecoveryBottomSheet
        ref={recoverySheet}
        username={profile?.username || profile?.address || ''}
        onClose={() => recoverySheet.current?.close()}
      />
    </>
  );
}
