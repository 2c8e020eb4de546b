/*
 * Lets the user edit the authenticator's name kept in the profile; useProfileText supplies the
 * field's props and gets the texts for reporting on the save.
 */
import { SettingsField, SettingsGroup } from '@/ui/pages';
import { useProfileText } from '../useProfileText';

export function AuthenticatorNameField() {
  const name = useProfileText('authenticatorApp', {
    failure: 'Failed to update authenticator name. Please try again.',
    whether: 'the authenticator name was saved',
  });
  return (
    <SettingsGroup caption="Enter an authenticator name to remember it if you use multiple">
      <SettingsField {...name} label="Authenticator App" placeholder="e.g. Google OTP" returnKeyType="done" />
    </SettingsGroup>
  );
}
