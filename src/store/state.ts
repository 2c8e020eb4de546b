import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';
import type { CombinedState } from '@reduxjs/toolkit/query';
import type { AuthState } from '@/accounts/types';
import type { AliasState, AutoreplySetting, BlacklistState, SignatureState } from '@/addresses/types';
import type { SessionRecord } from '@/auth/sessions/types';
import type { SecurityState } from '@/auth/types';
import type { MailboxState } from '@/mail/folders/types';
import type { MessageState } from '@/mail/lists/types';
import type { ComposerState } from '@/mail/people/composerSlice';
import type { UiState } from '@/ui/types';
import type { RequestLayerName } from './requestLayers';

/** What the pages of settings show of the account besides its profile. */
export interface SettingsState {
  sessions: SessionRecord[];
  autoreply: AutoreplySetting | null;
  /** A new name of the account that the service has not taken. */
  unsavedName: string | null;
}

/** The values that the service's remote configuration set. */
export interface RemoteConfigState {
  config: Record<string, unknown>;
  isLoaded: boolean;
}

// The layers' own types would tie every area to every other; their hooks and selectors carry them.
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

/** What a service outside the screens is handed of the store. */
export interface StoreAccess {
  getState: () => StoreState;
  dispatch: AppDispatch;
}

/** Work that reads and changes the store over a while; whoever has `dispatch` can start it. */
export type AppThunk<Result> = (dispatch: AppDispatch, getState: () => StoreState) => Result;
