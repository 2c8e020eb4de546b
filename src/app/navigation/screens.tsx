/*
 * Lists the screens of the navigator, one table for signed-out and one for signed-in users. Each
 * entry pairs a route name with a function that returns its component, plus options where the
 * defaults don't suit. The entries for signing in, signing up, recovery and the deleted workspace
 * are shared by both tables. `readScreensAhead` walks through the signed-in table and calls the
 * same functions in idle moments, so a screen's module may already be loaded when it is first
 * opened.
 */
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { Aliases } from '@/addresses/aliases/AliasesScreen';
import { CreateAlias } from '@/addresses/aliases/creation/CreateAliasScreen';
import { HideMyEmail } from '@/addresses/aliases/hidden/HideMyEmailScreen';
import { EditAlias } from '@/addresses/aliases/manage/EditAliasScreen';
import { Autoreply } from '@/addresses/autoReply/AutoreplyScreen';
import { SetAutoreply } from '@/addresses/autoReply/SetAutoreplyScreen';
import { Signatures } from '@/addresses/signatures/SignaturesScreen';
import { ActiveSessions } from '@/auth/activeSessions/ActiveSessionsScreen';
import { Recovery } from '@/auth/recovery/RecoveryScreen';
import { RecoveryEmail } from '@/auth/recoveryEmail/RecoveryEmailScreen';
import { SignIn } from '@/auth/signIn/SignInScreen';
import { SignUp } from '@/auth/signUp/SignUpScreen';
import { Composer } from '@/mail/composer/ComposerScreen';
import { Folders } from '@/mail/mailbox/folders/FoldersScreen';
import { Main } from '@/mail/mailbox/MainScreen';
import { Reader } from '@/mail/reader/ReaderScreen';
import { Paths, type RouteName, type RouteParams } from '@/navigation/paths';
import { clearWorkspaceDeletedScreenPending } from '@/navigation/workspaceDeletedNotice';
import { runWhenIdle } from '@/platform/idle';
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

/**
 * A screen's module is loaded only when `getComponent` is called, so that the first screen doesn't wait for all others.
 */
interface ScreenEntry {
  /**
   * Also the key under which other code navigates here, so a name may occur only once in each
   * table.
   */
  name: RouteName;
  // Each screen knows its own parameters; the table only mounts them.
  // biome-ignore lint/suspicious/noExplicitAny: see above
  getComponent: () => ComponentType<any>;
  /**
   * Set only where an entry differs from the navigator's defaults.
   */
  options?: NativeStackNavigationOptions;
  /** Opens a page of its own for each id. Otherwise the page on screen gets the new parameters. */
  getId?: (route: { params?: object }) => string | undefined;
  /**
   * For work that depends on the screen being shown, not on its being listed or loaded.
   */
  onFocus?: () => void;
}

/**
 * Keep the component inside the arrow function. Naming it directly in the entry would read the
 * import as soon as the table is built, and its module would load at the start.
 */
const signIn: ScreenEntry = { name: Paths.SignIn, getComponent: () => SignIn };
const signUp: ScreenEntry = { name: Paths.SignUp, getComponent: () => SignUp };
const recovery: ScreenEntry = { name: Paths.Recovery, getComponent: () => Recovery };
/**
 * Can't be swiped away. Showing it clears the pending notice that getInitialRoute asks about, so
 * the notice doesn't choose the first screen again after it has been seen.
 */
const workspaceDeleted: ScreenEntry = {
  name: Paths.WorkspaceDeleted,
  getComponent: () => WorkspaceDeleted,
  options: { gestureEnabled: false },
  onFocus: clearWorkspaceDeletedScreenPending,
};

/**
 * The starting points getInitialRoute can return for a signed-out user, SignIn and
 * WorkspaceDeleted, must both stay in this list.
 */
export const signedOutScreens: ScreenEntry[] = [signIn, signUp, recovery, workspaceDeleted];

/** Includes the sign-in, the sign-up and the recovery, with which the user adds further accounts. */
export const signedInScreens: ScreenEntry[] = [
  { name: Paths.Main, getComponent: () => Main },
  {
    name: Paths.Composer,
    // Comes up over the present screen as a modal, unlike the other entries, which keep the
    // navigator's usual transition.
    getComponent: () => Composer,
    options: { presentation: 'modal', animation: 'slide_from_bottom' },
  },
  { name: Paths.Reader, getComponent: () => Reader },
  { name: Paths.Folders, getComponent: () => Folders },
  { name: Paths.Settings, getComponent: () => Settings },
  { name: Paths.ActiveSessions, getComponent: () => ActiveSessions },
  { name: Paths.Account, getComponent: () => Account },
  { name: Paths.DateTime, getComponent: () => DateTime },
  { name: Paths.Security, getComponent: () => Security },
  { name: Paths.RecoveryEmail, getComponent: () => RecoveryEmail },
  { name: Paths.BlockedUsers, getComponent: () => BlockedUsers },
  { name: Paths.PinAndFaceID, getComponent: () => PinAndFaceID },
  { name: Paths.Aliases, getComponent: () => Aliases },
  { name: Paths.CreateAlias, getComponent: () => CreateAlias },
  { name: Paths.EditAlias, getComponent: () => EditAlias },
  { name: Paths.HideMyEmail, getComponent: () => HideMyEmail },
  { name: Paths.Signatures, getComponent: () => Signatures },
  { name: Paths.Autoreply, getComponent: () => Autoreply },
  { name: Paths.SetAutoreply, getComponent: () => SetAutoreply },
  { name: Paths.WorkspaceDashboard, getComponent: () => WorkspaceDashboard },
  { name: Paths.WorkspaceDomain, getComponent: () => WorkspaceDomain },
  { name: Paths.WorkspaceUsers, getComponent: () => WorkspaceUsers },
  { name: Paths.WorkspaceCreateMember, getComponent: () => WorkspaceCreateMember },
  {
    name: Paths.WorkspaceMember,
    getComponent: () => WorkspaceMember,
    // Opening member B from the page of member A adds a second page, so going back returns to A.
    // Without parameters the id is undefined, and the route behaves like one without `getId`.
    getId: ({ params }) => (params as RouteParams['WorkspaceMember'] | undefined)?.memberId,
  },
  { name: Paths.WorkspaceBilling, getComponent: () => WorkspaceBilling },
  { name: Paths.WorkspaceSecurity, getComponent: () => WorkspaceSecurity },
  workspaceDeleted,
  signIn,
  signUp,
  recovery,
  { name: Paths.CreatePin, getComponent: () => CreatePin, options: { gestureEnabled: false } },
  { name: Paths.BiometrySetup, getComponent: () => BiometrySetup, options: { gestureEnabled: false } },
];

/** Loads the modules of all screens while the application is idle, so that each opens quickly the first time, too. */
export function readScreensAhead(): () => void {
  // A copy, because `shift` empties the list and the navigator's table must stay whole. The
  // signed-in table is enough, since it also contains every signed-out screen.
  const waiting = [...signedInScreens];
  // Holds the cancel function of the latest idle task and is replaced each time another one is
  // scheduled.
  let stop = () => {};
  // Loads one screen per idle task, so that touches and drawing get their turn in between. With
  // three screens waiting, the first run loads one and schedules the second, the second schedules
  // the third, and the third finds the list empty and schedules nothing.
  const readNext = () => {
    // The returned component is dropped: the call matters only because it loads the module.
    waiting.shift()?.getComponent();
    if (waiting.length > 0) stop = runWhenIdle(readNext);
  };
  stop = runWhenIdle(readNext);
  // Looks up `stop` when it is called. Returning `stop` itself would cancel only the first task,
  // and the chain would go on after that one had run.
  return () => stop();
}
