/*
 * Drives the password check that guards sensitive actions, with buttons that set up each situation
 * first. One signs in with or without a kept password, others add a PIN or a fingerprint, and the
 * last two present and dismiss the check. The buttons change the shared store, so what the check
 * finds depends on which were pressed before it. Its outcome goes to the console.
 */
import { useRef } from 'react';
import { userActions } from '@/accounts/authSlice';
import { deriveKey, encryptAES256CBC, generateMnemonic } from '@/accounts/keys';
import {
  SecurePasswordVerification,
  type SecurePasswordVerificationHandle,
  securityActions,
} from '@/auth/lock';
import { useAppDispatch } from '@/store/hooks';
import { GalleryButton } from './GalleryButton';

const PASSWORD = 'Harbour!77';
/**
 * Made once when the module loads: a new mnemonic, encrypted with the key derived from PASSWORD.
 * All sign-ins of this section share it, so PASSWORD is the one that fits the stored phrase.
 */
const phrase = encryptAES256CBC(generateMnemonic(), deriveKey(PASSWORD) ?? '');

const note = (what: string) => console.info(what);

export function VerificationSection() {
  const dispatch = useAppDispatch();
  const verification = useRef<SecurePasswordVerificationHandle>(null);

  // Without an argument the session carries an undefined password, so only the encrypted phrase is
  // left to check an entry against. Cleaning has to come first, or it would remove the new session
  // too.
  const signIn = (password?: string) => {
    // Removes the accounts that other sections have signed in.
    dispatch(userActions.clean());
    // The service accepts this token. After a wrong password the application asks for a newer token.
    const session = { userId: 'u_bob', accessToken: 'legacy-u_bob' };
    dispatch(userActions.registerAuthSession({ ...session, encryptedSeedPhrase: phrase, password }));
  };
  const steps: Record<string, () => void> = {
    'Sign in': () => signIn(),
    'Sign in and keep the password': () => signIn(PASSWORD),
    'Set a PIN': () => dispatch(securityActions.setPinCode('2468')),
    'Turn on the fingerprint': () => {
      // The device object may be absent, and then only the store learns of the fingerprint. Type,
      // availability and enabling are separate fields, so all three are set.
      window.vorlixDevice?.setBiometrics('TouchID');
      dispatch(securityActions.setBiometryType('Biometrics'));
      dispatch(securityActions.setBiometryAvailable(true));
      dispatch(securityActions.setBiometryEnabled(true));
    },
    Verify: () => verification.current?.present(),
    'Take it back': () => verification.current?.dismiss(),
  };
  return (
    <>
      {Object.entries(steps).map(([name, act]) => (
        <GalleryButton key={name} name={name} onPress={act} />
      ))}
      <SecurePasswordVerification
        ref={verification}
        title="Delete account"
        description="Confirm that it is you."
        securityTitle="Confirm with your PIN"
        securityMessage="Confirm with your finger"
        onPasswordVerified={(password) => note(`verified ${password}`)}
        onCancel={() => note('cancelled')}
        onForgotPassword={() => note('forgotten')}
      />
    </>
  );
}
