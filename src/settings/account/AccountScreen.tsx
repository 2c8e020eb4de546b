/*
 * Shows the account's settings: the visible name, the main address, the password and, except for
 * enterprise users, the deletion of the account. The page itself holds little state. Its buttons
 * open three sheets through refs, and the sheets report back through callbacks. A route parameter
 * can open the password sheet without a press, and that sheet can lead on to the recovery sheet.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from '@/auth';
import { useLazyGetSessionsQuery } from '@/auth/settingApi';
import type { RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Button } from '@/ui/controls';
import { Page, SettingsCardRow, SettingsField, SettingsGroup, withAccountScopedState } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { useProfileText } from '../useProfileText';
import { ChangePasswordBottomSheet } from './ChangePasswordBottomSheet';
import { DeleteAccountBottomSheet, type DeleteAccountBottomSheetHandle } from './DeleteAccountBottomSheet';

function AccountPage({ route, navigation }: NativeStackScreenProps<RouteParams, 'Account'>) {
  const { colors } = useTheme();
  const address = useAppSelector(userSelectors.getMainAddress);
  // The recovery sheet gets this login as its user name; the address above is only displayed.
  const login = useAppSelector(userSelectors.getLogin);
  // Hides the group with the delete button. The deletion sheet is still mounted, but nothing on
  // this page opens it then.
  const isEnterprise = useAppSelector(userSelectors.isEnterprise);
  // The result is spread into the field before the label and placeholder, so those win over
  // properties of the same name.
  const name = useProfileText('name', {
    failure: 'Failed to update visible name. Please try again.',
    whether: 'your visible name was saved',
  });
  const passwordSheet = useRef<BottomSheetHandle>(null);
  const recoverySheet = useRef<RecoveryBottomSheetHandle>(null);
  const deletionSheet = useRef<DeleteAccountBottomSheetHandle>(null);

  // Kept here and not in the sheet alone, because the button that shows the progress is on the
  // page. The sheet sets it through `onDeletingChange`.
  const [isDeleting, setDeleting] = useState(false);

  const [loadSessions] = useLazyGetSessionsQuery();
  // Requests the sessions when the page mounts. Nothing on this page reads the answer or waits for
  // it.
  useEffect(() => void loadSessions(), [loadSessions]);

  const isPasswordAskedFor = route.params?.triggerChangePassword === true;
  useEffect(() => {
    if (!isPasswordAskedFor) return;
    void passwordSheet.current?.present();
    // Clears the request once it is served. If it stayed true, a later navigation with true would
    // leave `isPasswordAskedFor` unchanged, the effect wouldn't run, and the sheet would stay
    // closed.
    navigation.setParams({ triggerChangePassword: undefined });
  }, [isPasswordAskedFor, navigation]);

  const recover = async () => {
    // Waits until the password sheet has gone, so that the two sheets don't overlap. If the
    // dismissal rejects, the recovery sheet doesn't open.
    await passwordSheet.current?.dismiss();
    recoverySheet.current?.open();
  };

  return (
    <Page title="Account">
      <SettingsGroup>
        <SettingsField
          {...name}
          label="Visible name"
          placeholder="Enter your name"
          autoComplete="name"
          returnKeyType="done"
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow label="Default email address" subtitle={address} />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow
          label="Password"
          right={
            <Button
              title="Change"
              accessibilityLabel="Change password"
              variant="outlined"
              size="small"
              hitSlop={4}
              style={styles.action}
              onPress={() => void passwordSheet.current?.present()}
            />
          }
        />
      </SettingsGroup>
      {!isEnterprise && (
        <SettingsGroup caption="This action can't be undone">
          <SettingsCardRow
            label="Delete account"
            labelColor={colors.staticRed}
            right={
              <Button
                title="Delete"
                accessibilityLabel="Delete account"
                variant="outlined"
                size="small"
                hitSlop={4}
                style={styles.action}
                textColor={colors.staticRed}
                loading={isDeleting}
                onPress={() => deletionSheet.current?.open()}
              />
            }
          />
        </SettingsGroup>
      )}
      <ChangePasswordBottomSheet
        ref={passwordSheet}
        onClose={() => void passwordSheet.current?.dismiss()}
        onForgotPassword={() => void recover()}
      />
      <RecoveryBottomSheet
        ref={recoverySheet}
        username={login}
        onClose={() => recoverySheet.current?.close()}
        onSuccess={() => VorlixAlert.alert('Success', 'Your password has been successfully changed')}
      />
      <DeleteAccountBottomSheet ref={deletionSheet} onDeletingChange={setDeleting} />
    </Page>
  );
}

/**
 * Only the wrapped page is exported, so no other module can render `AccountPage` without the
 * wrapper.
 */
export const Account = withAccountScopedState(AccountPage);

/**
 * With the buttons' `hitSlop` of 4 above and below, the area that takes a press is 4 + 36 + 4 = 44
 * high.
 */
const styles = StyleSheet.create({ action: { height: 36 } });
