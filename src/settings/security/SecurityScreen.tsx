/*
 * Builds the privacy and security page, where most rows lead to a page of their own. The status of
 * the recovery email and the number of blocked senders come from the store, and opening the page
 * asks for a fresh count. The exported component is the page wrapped by withAccountScopedState.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useLazyGetSendersCountQuery } from '@/addresses/blocked/blacklistApi';
import { Paths } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Page, SettingsCardRow, SettingsGroup, withAccountScopedState } from '@/ui/pages';
import { describeRecoveryEmail } from './recoveryEmailTexts';
import { SecurityHelperRow } from './SecurityHelperRow';
import { TwoFactorRow } from './TwoFactorRow';

function SecurityPage() {
  const navigation = useNavigation();
  // Selecting the one field spares the page a render when other parts of the profile change.
  const recoveryEmailStatus = useAppSelector(
    (state) => userSelectors.getUserData(state)?.recoveryEmailStatus,
  );
  const blockedCount = useAppSelector((state) => state.blacklist.count);
  // The number on screen is the store's; the query's own data only tells that an answer has come.
  // Until then "Blocked users" can be opened even at zero, and afterwards zero disables it.
  const [countSenders, { data: counted }] = useLazyGetSendersCountQuery();
  // `void` makes the effect return undefined; React would otherwise take the returned value for a
  // cleanup function.
  useEffect(() => void countSenders(), [countSenders]);
  // While the status is unknown the whole group is left out, so no wrong state is shown in the
  // meantime.
  const recoveryEmail = recoveryEmailStatus === undefined ? null : describeRecoveryEmail(recoveryEmailStatus);
  return (
    <Page title="Privacy & Security">
      <TwoFactorRow />
      {recoveryEmail && (
        <SettingsGroup caption={recoveryEmail.caption}>
          <SettingsCardRow
            label="Recovery email"
            value={recoveryEmail.value}
            showChevron
            onPress={() => navigation.navigate(Paths.RecoveryEmail)}
          />
        </SettingsGroup>
      )}
      <SecurityHelperRow />
      <SettingsGroup>
        <SettingsCardRow
          label="PIN & Biometrics"
          showChevron
          onPress={() => navigation.navigate(Paths.PinAndFaceID)}
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow
          label="Blocked users"
          value={blockedCount > 0 ? String(blockedCount) : undefined}
          showChevron
          disabled={counted !== undefined && blockedCount === 0}
          onPress={() => navigation.navigate(Paths.BlockedUsers)}
        />
      </SettingsGroup>
    </Page>
  );
}

/** The settings page for two-factor sign-in, the recovery address, the lock and blocked senders. */
export const Security = withAccountScopedState(SecurityPage);
