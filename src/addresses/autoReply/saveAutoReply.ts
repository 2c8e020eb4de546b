import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { ANEW } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import type { AutoreplySetting } from '../types';
import { autoreplyApi } from './autoreplyApi';

const { getAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/** "left": another account is on screen by now, and nothing is to be said to it. */
export type SaveOutcome = 'saved' | 'refused' | 'left';

/** Resolves once the store holds what the service made of it. */
export const saveAutoReply =
  (reply: AutoreplySetting, action: 'toggle' | 'save'): AppThunk<Promise<SaveOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(updateAutoreply.initiate(reply, { track: false }));
    if (!error) analytics.logAutoreplySet({ isEnabled: reply.enabled, action });
    if (!guard.isCurrent()) return 'left';
    if (error) return 'refused';
    await dispatch(getAutoreply.initiate(undefined, ANEW));
    return guard.isCurrent() ? 'saved' : 'left';
  };
