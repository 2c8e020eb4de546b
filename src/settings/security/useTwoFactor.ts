/*
 * Runs the flow behind the two-factor switch by joining the step reducer, the requests to the
 * service and the refs of the sheets. A verified password leads either to a new key and its
 * sheets, or to the account's phrase, which signs the removal. Apart from the one that ends the
 * flow, actions that don't fit the current step leave the state as it is. Before a set-up sheet is
 * presented after a wait, the page must still have the focus.
 */
import { useNavigation } from '@react-navigation/native';
import { type RefObject, useEffect, useReducer, useRef } from 'react';
import { useStore } from 'react-redux';
import { userActions } from '@/accounts/authSlice';
import { userSelectors } from '@/accounts/userSelectors';
import { tellEnd } from '@/api/changes';
import type { RecoveryBottomSheetHandle } from '@/auth';
import { openOwnPhrase } from '@/auth/credentials/openOwnPhrase';
import type { SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import {
  confirmAuthenticator,
  describeCodeFailure,
  describeRemovalFailure,
  removeAuthenticator,
  requestSecret,
} from './twoFactor';
import { IDLE, isSwitchOn, reduceTwoFactor, type TwoFactorAction } from './twoFactorState';

type SheetRef = RefObject<BottomSheetHandle | null>;

/**
 * Turns two-factor sign-in on and off: asks for the password, then opens the sheets of the set-up one after the other.
 */
export function useTwoFactor() {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const navigation = useNavigation();
  const profile = useAppSelector(userSelectors.getUserData);
  const login = useAppSelector(userSelectors.getLogin);
  const [state, send] = useReducer(reduceTwoFactor, IDLE);
  const gate = useRef<SecurePasswordVerificationHandle>(null);
  const secretSheet = useRef<BottomSheetHandle>(null);
  const codeSheet = useRef<BottomSheetHandle>(null);
  const successSheet = useRef<BottomSheetHandle>(null);
  const recoverySheet = useRef<RecoveryBottomSheetHandle>(null);
  /** True while one sheet of the set-up replaces the other. If a sheet closes otherwise, the set-up ends. */
  const isChangingSheets = useRef(false);

  // A profile that hasn't loaded counts as "not required" here; `isKnown` tells the two cases
  // apart.
  const isRequired = profile?.required2fa === true;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the profile's change is the event itself
  useEffect(() => send({ type: 'profileChanged' }), [profile]);

  const end = () => send({ type: 'ended' });
  const flip = (wish: boolean) => {
    // The reducer would ignore a flip in another step anyway, but the password check would still
    // be presented.
    if (state.step !== 'idle') return;
    send({ type: 'flipped', wish });
    gate.current?.present();
  };
  const cancel = async () => {
    end();
    await gate.current?.dismiss();
  };
  // Waits until the password check is gone, so that the recovery sheet doesn't open over it.
  const recoverPassword = async () => {
    await cancel();
    recoverySheet.current?.open();
  };
  const proceed = async (password: string) => {
    if (state.step !== 'gate') return;
    dispatch(userActions.setPassword(password));
    send({ type: 'proved' });
    // `state` is the snapshot of this render, so `wish` can still be read although "proved" moves
    // the reducer to a step without it.
    await (state.wish ? setUp() : remove(password));
  };

  const setUp = async () => {
    const secret = await dispatch(requestSecret());
    // A failed request and a user who has left the page end the flow alike, before any sheet
    // opens.
    if (!secret || !navigation.isFocused()) return end();
    send({ type: 'secretReceived', secret });
    void secretSheet.current?.present();
  };
  const remove = async (password: string) => {
    const phrase = await dispatch(openOwnPhrase(password));
    if (phrase === null) return askAgain();
    const removal = await dispatch(removeAuthenticator(phrase));
    end();
    void tellEnd(removal, {
      done: () => {
        // Reads the store afresh, because `profile` in this closure dates from before the removal.
        // Only a second factor that is still on needs a message; otherwise the switch shows the
        // result.
        if (!userSelectors.getUserData(getState())?.required2fa) return;
        showSuccessToast(
          'Authenticator was removed. Two-factor authentication stays on while a security key is registered.',
        );
      },
      failed: (error) => showErrorToast(describeRemovalFailure(error)),
      unknown: (say) => showInfoToast(say('two-factor authentication was turned off')),
    });
  };
  /** The password stored on this device is outdated. */
  const askAgain = () => {
    end();
    dispatch(userActions.clearPassword());
    // The reducer accepts a flip only when idle, so "ended" must come first: removing, idle, then
    // gate with `wish` false. Calling `flip` wouldn't work, since it would still see the old step
    // of this closure.
    send({ type: 'flipped', wish: false });
    gate.current?.requestPassword();
  };

  // Dismissing a sheet calls `endUnlessChanging`, which would end the flow and lose the key. The
  // flag therefore stays up until the dismissal is over. From key to code: flag up, key sheet
  // closed, flag down, "codeAsked" keeps the secret and changes the step, code sheet presented.
  const changeSheets = async (from: SheetRef, to: SheetRef, action: TwoFactorAction) => {
    isChangingSheets.current = true;
    await from.current?.dismiss();
    isChangingSheets.current = false;
    if (!navigation.isFocused()) return end();
    send(action);
    void to.current?.present();
  };
  /** Resolves to an error text, or to null if the code is right. */
  const confirm = async (code: string) => {
    // Only `failed` sets a text. An unknown end also resolves to null, so the form shows no error
    // and the toast alone tells the user.
    let problem: string | null = null;
    await tellEnd(await dispatch(confirmAuthenticator(code)), {
      done: () => void celebrate(),
      failed: (error) => {
        problem = describeCodeFailure(error);
      },
      unknown: (say) => showInfoToast(say('two-factor authentication was turned on')),
    });
    return problem;
  };
  // The flag is down here, so closing the open sheet also ends the flow, and the switch then
  // follows the profile.
  const celebrate = async () => {
    // The user may have gone back to the key before the answer came: close either sheet.
    await Promise.all([codeSheet, secretSheet].map((sheet) => sheet.current?.dismiss()));
    if (navigation.isFocused()) void successSheet.current?.present();
  };

  // The secret exists only in the steps "secret" and "code"; in the others the sheet gets an empty
  // one.
  return {
    isKnown: profile !== null,
    isOn: isSwitchOn(state, isRequired),
    isWorking: state.step === 'waiting' || state.step === 'removing',
    secret: 'secret' in state ? state.secret : '',
    login,
    sheets: { gate, secretSheet, codeSheet, successSheet, recoverySheet },
    flip,
    cancel,
    recoverPassword,
    proceed,
    askForCode: () => changeSheets(secretSheet, codeSheet, { type: 'codeAsked' }),
    showSecret: () => changeSheets(codeSheet, secretSheet, { type: 'secretAsked' }),
    confirm,
    /** Called when a sheet of the set-up closes. */
    endUnlessChanging: () => {
      if (!isChangingSheets.current) end();
    },
  };
}
