/*
 * Names the application's routes and ties those with a screen to the type of their parameters.
 * `Paths` holds the names as literal types, and `RouteName` comes from the keys of `RouteParams`.
 * A name that is missing there, such as `Mailbox`, is therefore refused by the compiler where a
 * `RouteName` is expected, and a new screen needs an entry in both. The global declaration hands
 * the same types to React Navigation.
 */
import type { AliasRecord, AutoreplySetting } from '@/addresses/types';
import type { RecoveryRouteParams, SignInRouteParams } from '@/auth/types';
import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';

/** All route names. Some exist only for links of older versions and have no screen. */
export const Paths = {
  ForgotPassword: 'ForgotPassword',
  Recovery: 'Recovery',
  SignIn: 'SignIn',
  SignUp: 'SignUp',
  Mailbox: 'Mailbox',
  Main: 'Main',
  Composer: 'Composer',
  Reader: 'Reader',
  Settings: 'Settings',
  ActiveSessions: 'ActiveSessions',
  Account: 'Account',
  DateTime: 'DateTime',
  Security: 'Security',
  RecoveryEmail: 'RecoveryEmail',
  PinAndFaceID: 'PinAndFaceID',
  Aliases: 'Aliases',
  CreateAlias: 'CreateAlias',
  EditAlias: 'EditAlias',
  HideMyEmail: 'HideMyEmail',
  Signatures: 'Signatures',
  Autoreply: 'Autoreply',
  SetAutoreply: 'SetAutoreply',
  BlockedUsers: 'BlockedUsers',
  Folder: 'Folder',
  Files: 'Files',
  Splash: 'Splash',
  ComposeEncrypted: 'ComposeEncrypted',
  Folders: 'Folders',
  ComposeReply: 'ComposeReply',
  WorkspaceDashboard: 'WorkspaceDashboard',
  WorkspaceDomain: 'WorkspaceDomain',
  WorkspaceUsers: 'WorkspaceUsers',
  WorkspaceCreateMember: 'WorkspaceCreateMember',
  WorkspaceMember: 'WorkspaceMember',
  WorkspaceBilling: 'WorkspaceBilling',
  WorkspaceSecurity: 'WorkspaceSecurity',
  WorkspaceDeleted: 'WorkspaceDeleted',
  CreatePin: 'CreatePin',
  BiometrySetup: 'BiometrySetup',
} as const;

/** The parameters of all routes with a screen. */
export type RouteParams = {
  /**
   * With `| undefined` a route can be opened without parameters, so its screen has to cope with
   * none. `Reader`, `EditAlias` and `WorkspaceMember` lack it and must be given theirs.
   */
  Recovery: RecoveryRouteParams | undefined;
  SignIn: SignInRouteParams | undefined;
  SignUp: undefined;
  Main: undefined;
  Composer: ComposerRouteParams | undefined;
  Reader: ReaderRouteParams;
  /** `section` is the part of the settings to show, such as "business". */
  Settings: { section?: string } | undefined;
  ActiveSessions: undefined;
  Account: { triggerChangePassword?: boolean } | undefined;
  DateTime: undefined;
  Security: undefined;
  RecoveryEmail: undefined;
  PinAndFaceID: undefined;
  Aliases: undefined;
  CreateAlias: undefined;
  /**
   * Takes the whole record, not just an id.
   */
  EditAlias: { alias: AliasRecord; initialIntent?: 'deactivate' };
  HideMyEmail: undefined;
  Signatures: undefined;
  Autoreply: undefined;
  /**
   * The parameters, `data` within them, or its value may each be absent, and `data` may also be
   * null.
   */
  SetAutoreply: { edit?: boolean; data?: AutoreplySetting | null } | undefined;
  BlockedUsers: undefined;
  Folders: undefined;
  WorkspaceDashboard: undefined;
  WorkspaceDomain: undefined;
  WorkspaceUsers: { domainId?: string } | undefined;
  WorkspaceCreateMember: { domainId?: string } | undefined;
  WorkspaceMember: { memberId: string };
  WorkspaceBilling: undefined;
  WorkspaceSecurity: undefined;
  WorkspaceDeleted: undefined;
  CreatePin: { fromSettings?: boolean } | undefined;
  BiometrySetup: undefined;
};

export type RouteName = keyof RouteParams;

declare global {
  namespace ReactNavigation {
    // Merges into the library's own interface, so that `useNavigation()` without a type argument
    // knows these routes too.
    interface RootParamList extends RouteParams {}
  }
}
