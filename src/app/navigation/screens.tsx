import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { Aliases } from '@/addresses/aliases/AliasesScreen';
import { CreateAlias } from '@/addresses/aliases/creation/CreateAliasScreen';
import { HideMyEmail } from '@/addresses/aliases/hidden/HideMyEmailScreen';
import { EditAlias } from '@/addresses/aliases/manage/EditAliasScreen';
import { Autoreply } from '@/addresses/autoReply/AutoreplyScreen';
import { SetAutoreply } from '@/addresses/autoReply/SetAutoreplyScreen';
import { Signatures } from '@/addresses/signatures/SignaturesScreen';
import { Recovery } from '@/auth/recovery/RecoveryScreen';
import { RecoveryEmail } from '@/auth/recoveryEmail/RecoveryEmailScreen';
import { ActiveSessions } from '@/auth/sessions/ActiveSessionsScreen';
import { SignIn } from '@/auth/signIn/SignInScreen';
import { SignUp } from '@/auth/signUp/SignUpScreen';
import { Composer } from '@/mail/composer/ComposerScreen';
import { Folders } from '@/mail/mailbox/folders/FoldersScreen';
import { Main } from '@/mail/mailbox/MainScreen';
import { Reader } from '@/mail/reader/ReaderScreen';
import { Paths, type RouteName } from '@/navigation/paths';
import { clearWorkspaceDeletedScreenPending } from '@/navigation/workspaceDeletedNotice';
import { Account } from '@/settings/account/AccountScreen';
import { BlockedUsers } from '@/settings/blocked/BlockedUsersScreen';
import { Settings } from '@/settings/home/SettingsScreen';
import { PinAndFaceID } from '@/settings/lock/PinAndBiometricsScreen';
import { DateTime } from '@/settings/preferences/DateTimeScreen';
import { Security } from '@/settings/security/SecurityScreen';
import { WorkspaceBilling } from '@/workspace/billing/WorkspaceBillingScreen';
import { WorkspaceDashboard } from '@/workspace/dashboard/WorkspaceDashboardScreen';
import { WorkspaceDeleted } from '@/workspace/deletion/WorkspaceDeletedScreen';
import { WorkspaceSecurity } from '@/workspace/deletion/WorkspaceSecurityScreen';
import { WorkspaceDomain } from '@/workspace/domains/WorkspaceDomainScreen';
import { WorkspaceMember } from '@/workspace/members/card/MemberScreen';
import { WorkspaceCreateMember } from '@/workspace/members/creation/CreateMemberScreen';
import { WorkspaceUsers } from '@/workspace/members/list/UsersScreen';
import { BiometrySetup, CreatePin } from './LockSetupScreens';

export interface ScreenEntry {
  name: RouteName;
  // Each screen knows its own parameters; the table only mounts them.
  // biome-ignore lint/suspicious/noExplicitAny: see above
  component: ComponentType<any>;
  options?: NativeStackNavigationOptions;
  onFocus?: () => void;
}

const signIn: ScreenEntry = { name: Paths.SignIn, component: SignIn };
const signUp: ScreenEntry = { name: Paths.SignUp, component: SignUp };
const recovery: ScreenEntry = { name: Paths.Recovery, component: Recovery };
const workspaceDeleted: ScreenEntry = {
  name: Paths.WorkspaceDeleted,
  component: WorkspaceDeleted,
  options: { gestureEnabled: false },
  onFocus: clearWorkspaceDeletedScreenPending,
};

export const signedOutScreens: ScreenEntry[] = [signIn, signUp, recovery, workspaceDeleted];

/** Signing in, signing up and recovery are here too: through them a further account is added. */
export const signedInScreens: ScreenEntry[] = [
  { name: Paths.Main, component: Main },
  {
    name: Paths.Composer,
    component: Composer,
    options: { presentation: 'modal', animation: 'slide_from_bottom' },
  },
  { name: Paths.Reader, component: Reader },
  { name: Paths.Folders, component: Folders },
  { name: Paths.Settings, component: Settings },
  { name: Paths.ActiveSessions, component: ActiveSessions },
  { name: Paths.Account, component: Account },
  { name: Paths.DateTime, component: DateTime },
  { name: Paths.Security, component: Security },
  { name: Paths.RecoveryEmail, component: RecoveryEmail },
  { name: Paths.BlockedUsers, component: BlockedUsers },
  { name: Paths.PinAndFaceID, component: PinAndFaceID },
  { name: Paths.Aliases, component: Aliases },
  { name: Paths.CreateAlias, component: CreateAlias },
  { name: Paths.EditAlias, component: EditAlias },
  { name: Paths.HideMyEmail, component: HideMyEmail, options: { freezeOnBlur: false } },
  { name: Paths.Signatures, component: Signatures },
  { name: Paths.Autoreply, component: Autoreply },
  { name: Paths.SetAutoreply, component: SetAutoreply },
  { name: Paths.WorkspaceDashboard, component: WorkspaceDashboard },
  { name: Paths.WorkspaceDomain, component: WorkspaceDomain },
  { name: Paths.WorkspaceUsers, component: WorkspaceUsers },
  { name: Paths.WorkspaceCreateMember, component: WorkspaceCreateMember },
  { name: Paths.WorkspaceMember, component: WorkspaceMember },
  { name: Paths.WorkspaceBilling, component: WorkspaceBilling },
  { name: Paths.WorkspaceSecurity, component: WorkspaceSecurity },
  workspaceDeleted,
  signIn,
  signUp,
  recovery,
  { name: Paths.CreatePin, component: CreatePin, options: { gestureEnabled: false } },
  { name: Paths.BiometrySetup, component: BiometrySetup, options: { gestureEnabled: false } },
];
