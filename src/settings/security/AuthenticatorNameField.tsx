import { useRef, useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { waitForEnd } from '@/api/changes';
import { changeProfile } from '@/auth/changeProfile';
import { readProfile } from '@/auth/readProfile';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SettingsField, SettingsGroup } from '@/ui/pages';

/**
 * Saved with every typed character. The field shows the typed text until all requests have ended, then the profile's.
 */
export function AuthenticatorNameField() {
  const dispatch = useAppDispatch();
  const savedName = useAppSelector((state) => userSelectors.getUserData(state)?.authenticatorApp ?? '');
  const [typed, setTyped] = useState<string | null>(null);
  const underWay = useRef(0);

  const change = async (authenticatorApp: string) => {
    setTyped(authenticatorApp);
    underWay.current += 1;
    const { kind } = await waitForEnd(await dispatch(changeProfile({ authenticatorApp })));
    if (kind === 'failed') await dispatch(readProfile());
    underWay.current -= 1;
    if (underWay.current === 0) setTyped(null);
  };
  return (
    <SettingsGroup caption="Enter an authenticator name to remember it if you use multiple">
      <SettingsField
        label="Authenticator App"
        placeholder="e.g. Google OTP"
        value={typed ?? savedName}
        onChangeText={(text) => void change(text)}
      />
    </SettingsGroup>
  );
}
