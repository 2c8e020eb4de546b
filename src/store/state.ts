import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';
import type { CombinedState } from '@reduxjs/toolkit/query';
import type { AuthState } from '@/accounts/types';
import type { AliasState, AutoreplySetting, BlacklistState, SignatureState } from '@/addresses/types';
import type { SessionRecord } from '@/auth/activeSessions/types';
import type { ProfileText, SecurityState } from '@/auth/types';
import type { MailboxState } from '@/mail/folders/types';
import type { MessageState } from '@/mail/lists/types';
import type { ComposerState } from '@/mail/people/suggestionsSlice';
import type { UiState } from '@/ui/types';
import type { RequestLayerName } from './requestLayers';

/** The account's settings that aren't part of its profile. */
export interface SettingsState {
  sessions: SessionRecord[];
  autoreply: AutoreplySetting | null;
  /** What the user has typed and the service has not saved. */
  unsavedTexts: Partial<Record<ProfileText, string>>;
}

/** The values of the remote configuration. */
export interface RemoteConfigState {
  config: Record<string, unknown>;
  isLoaded: boolean;
}

// The layers' own types would make every area depend on all others. Their hooks and selectors have these types.
// biome-ignore lint/suspicious/noExplicitAny: see above
type RequestCaches = { [Name in RequestLayerName]: CombinedState<any, any, Name> };

export interface StoreState extends RequestCaches {
  user: AuthState;
  message: MessageState;
  mailbox: MailboxState;
  alias: AliasState;
  blacklist: BlacklistState;
  settings: SettingsState;
  composer: ComposerState;
  security: SecurityState;
  ui: UiState;
  firebaseRemoteConfig: RemoteConfigState;
  signature: SignatureState;
}

export type AppDispatch = ThunkDispatch<StoreState, undefined, UnknownAction>;

/** The part of the store that code outside the screens gets. */
export interface StoreAccess {
  getState: () => StoreState;
  dispatch: AppDispatch;
}

/** A function that reads and changes the store. It is started with `dispatch`. */
export type AppThunk<Result> = (dispatch: AppDispatch, getState: () => StoreState) => Result;
