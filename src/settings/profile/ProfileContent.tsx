/*
 * Assembles the profile page from the account data in the store and decides what its rows do: the
 * children report presses through callbacks, and navigation, switching and logging out happen
 * here. Two pieces of passing state are shared with the children: whether the copy hint shows, and
 * a ref through which the list of other accounts offers a way to close a swiped row. The start of
 * a scroll resets both. Actions that lead to another page or account also close the sheet.
 */
import type { NavigationProp } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { canAddAccount, getOtherAccounts } from '@/accounts/accountList';
import { switchActiveAccount } from '@/accounts/resets';
import type { DeviceAccount } from '@/accounts/types';
import { selectWorkspaceRole, userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { useLogout } from '@/auth/signOut/useLogout';
import { Paths, type RouteParams } from '@/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { BOTTOM_SHEET_HEADER_CONTENT_TOP, SheetScrollView } from '@/ui/sheets';
import { OrganizationIcon } from '@/workspace/kit';
import { ProfileActionRow } from './ProfileActionRow';
import { ProfileCard } from './ProfileCard';
import { ProfileHeader } from './ProfileHeader';
import { ProfileOtherAccounts } from './ProfileOtherAccounts';
import { RecoveryEmailNudgeRow } from './RecoveryEmailNudgeRow';
import { UpdateActionRow } from './UpdateActionRow';
import { useOfferedUpdate } from './useOfferedUpdate';
import { useRecoveryEmailNudge } from './useRecoveryEmailNudge';

export interface ProfileContentProps {
  navigation: Pick<NavigationProp<RouteParams>, 'navigate'>;
  onClose: () => void;
  onSettingsPress: () => void;
  scrollY: SharedValue<number>;
}

export function ProfileContent({ navigation, onClose, onSettingsPress, scrollY }: ProfileContentProps) {
  const dispatch = useAppDispatch();
  // Null when no provider sits above this component; the update card is then left out, as it is
  // when the application doesn't come from a web distribution.
  const update = useOfferedUpdate();
  const insets = useSafeAreaInsets();
  const name = useAppSelector(userSelectors.getVisibleName) ?? '';
  const mainAddress = useAppSelector(userSelectors.getMainAddress) ?? '';
  const accounts = useAppSelector(userSelectors.getAccounts);
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  // Besides the badge in the header, this decides about the "My organization" card: without a role
  // there is none.
  const role = useAppSelector(selectWorkspaceRole);
  const { confirmLogout, logOutOther } = useLogout();
  const nudge = useRecoveryEmailNudge();
  const [isCopyHintShown, setCopyHintShown] = useState(false);
  // ProfileOtherAccounts fills this while it is mounted and sets it back to null when it goes,
  // hence the optional call below.
  const closeSwipesRef = useRef<(() => void) | null>(null);
  const closeSwipes = () => closeSwipesRef.current?.();

  // hasRoom governs both places where an account can be added. With other accounts the row sits
  // under their list; with none that list isn't rendered, and the row moves to the card with
  // Settings. So it shows once at most.
  const otherAccounts = getOtherAccounts(accounts, activeUserId);
  const hasRoom = canAddAccount(accounts);

  const addAccount = () => {
    onClose();
    navigation.navigate(Paths.SignIn, { resetForm: true });
  };
  // A userId that is already active starts no switch and leaves the sheet open. For another one
  // the sheet is told to close before the switch begins.
  const switchAccount = (userId: string) => {
    if (userId === activeUserId) return;
    onClose();
    switchActiveAccount(dispatch, userId);
  };
  // Only the destructive button logs the account out, and the sheet stays open behind the alert.
  // The row is still swiped open at this point, so closeSwipes is passed as onDismiss to put it
  // back.
  const askToLogOut = (account: DeviceAccount) => {
    const { address } = getAccountDisplay(account);
    VorlixAlert.alert(
      'Log Out',
      `Are you sure you want to log out of ${address}?`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log Out', style: 'destructive', onPress: () => void logOutOther(account.userId) },
      ],
      { onDismiss: closeSwipes },
    );
  };
  // Opens the 'business' section of the settings, which analytics records under the type
  // 'workspace'; the two words name the same destination.
  const openOrganization = () => {
    analytics.logSettingsOpen({ settingsType: 'workspace' });
    navigation.navigate(Paths.Settings, { section: 'business' });
    onClose();
  };
  // Calling it with a path returns the press handler, so one function serves three rows. The union
  // limits it to pages that are opened here without parameters.
  const open = (path: 'Aliases' | 'Security' | 'RecoveryEmail') => () => {
    navigation.navigate(path);
    onClose();
  };

  return (
    <SheetScrollView
      scrollY={scrollY}
      bounces={false}
      showsVerticalScrollIndicator={false}
      onScrollBeginDrag={() => {
        // The hint floats over the cards and a swiped row shows its button, so neither is left
        // standing while the content moves under the finger.
        closeSwipes();
        setCopyHintShown(false);
      }}
      contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 24 }]}
    >
      <ProfileHeader
        name={name}
        address={mainAddress}
        role={role}
        isCopyHintShown={isCopyHintShown}
        onCopyHintChange={setCopyHintShown}
      />
      {otherAccounts.length > 0 && (
        <ProfileOtherAccounts
          accounts={otherAccounts}
          canAddAccount={hasRoom}
          closeSwipesRef={closeSwipesRef}
          onAddAccount={addAccount}
          onLogoutAccount={askToLogOut}
          onSwitchAccount={switchAccount}
        />
      )}
      {role && (
        <ProfileCard>
          <ProfileActionRow
            title="My organization"
            renderIcon={(color) => <OrganizationIcon color={color} />}
            onPress={openOrganization}
            testID="profile-my-organization"
          />
        </ProfileCard>
      )}
      <ProfileCard>
        {otherAccounts.length === 0 && hasRoom && (
          <ProfileActionRow title="Add new account" icon="add-account-circle" onPress={addAccount} />
        )}
        <ProfileActionRow
          title="Settings"
          icon="settings"
          onPress={() => {
            onSettingsPress();
            onClose();
          }}
        />
        <ProfileActionRow title="Aliases" icon="aliases" onPress={open(Paths.Aliases)} />
        <ProfileActionRow title="Security" icon="security" onPress={open(Paths.Security)} />
      </ProfileCard>
      {nudge.isVisible && (
        <ProfileCard>
          <RecoveryEmailNudgeRow onOpen={open(Paths.RecoveryEmail)} onDismiss={nudge.dismiss} />
        </ProfileCard>
      )}
      {update?.isWebDistribution && update.updateAvailable && (
        <ProfileCard>
          <UpdateActionRow update={update} />
        </ProfileCard>
      )}
      <ProfileCard>
        <ProfileActionRow
          title="Log out"
          icon="logout"
          destructive
          showChevron={false}
          onPress={() => {
            // The sheet closes before confirmLogout runs, unlike askToLogOut, which keeps it open
            // for the other account.
            onClose();
            confirmLogout();
          }}
        />
      </ProfileCard>
    </SheetScrollView>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP, paddingHorizontal: 16, gap: 16 },
});
