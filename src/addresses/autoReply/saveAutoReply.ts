import { guardAccount } from '@/accounts/accountGuard';
import { inTurn } from '@/accounts/inTurn';
import { analytics } from '@/analytics';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import type { AutoreplySetting } from '../types';
import { isSameReply } from './autoReplySummary';
import { autoreplyApi } from './autoreplyApi';

const { getAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/** "left": another account is on screen by now, and nothing is to be said to it. */
export type SaveOutcome = 'saved' | 'refused' | 'left';

let newest: AutoreplySetting | undefined;

/**
 * Resolves once the store holds what the service made of it. The service keeps one reply: each replaces the one before,
 * and only the last one reads it again. When an answer was lost, the reply that is read tells whether this one arrived.
 */
export const saveAutoReply =
  (reply: AutoreplySetting, action: 'toggle' | 'save'): AppThunk<Promise<SaveOutcome>> =>
  async (dispatch, getState) => {
    newest = reply;
    const guard = guardAccount(getState);
    const send = () => dispatch(updateAutoreply.initiate(reply, { track: false }));
    const answer = await inTurn('auto-reply', guard, send);
    if (!answer) return 'left';
    const { error } = answer;
    if (!error) analytics.logAutoreplySet({ isEnabled: reply.enabled, action });
    if (!guard.isCurrent()) return 'left';
    if (error && !isOutage(error as Partial<ApiError>)) return 'refused';
    if (newest !== reply) return error ? 'refused' : 'saved';

    const read = () => dispatch(getAutoreply.initiate(undefined, ANEW));
    const { isSuccess } = await askAfterChange(guard, read);
    if (!guard.isCurrent()) return 'left';
    const { autoreply } = getState().settings;
    const isHeld = isSuccess && autoreply !== null && isSameReply(autoreply, reply);
    return !error || isHeld ? 'saved' : 'refused';
  };
