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

const { getAutoreply, readHeldAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/** "left": another account is on screen by now, and nothing is to be said to it. */
export type SaveOutcome = 'saved' | 'refused' | 'left';

/** The reply that is to hold; null when it can't be told. */
type Compose = AppThunk<Promise<AutoreplySetting | null>>;

let newest: Compose | undefined;

/**
 * Resolves once the store holds what the service made of it. The service keeps one reply: each replaces the one before,
 * and only the last one reads it again. When an answer was lost, the reply that is read tells whether this one arrived.
 */
const replaceReply =
  (compose: Compose, action: 'toggle' | 'save'): AppThunk<Promise<SaveOutcome>> =>
  async (dispatch, getState) => {
    newest = compose;
    const guard = guardAccount(getState);
    const sent = await inTurn('auto-reply', guard, async () => {
      const reply = await dispatch(compose);
      if (!reply || !guard.isCurrent()) return null;
      const { error } = await dispatch(updateAutoreply.initiate(reply, { track: false }));
      return { reply, error: error as Partial<ApiError> | undefined };
    });
    if (sent && !sent.error) analytics.logAutoreplySet({ isEnabled: sent.reply.enabled, action });
    if (!guard.isCurrent()) return 'left';
    if (!sent) return 'refused';
    const { reply, error } = sent;
    if (error && !isOutage(error)) return 'refused';
    if (newest !== compose) return error ? 'refused' : 'saved';

    const read = () => dispatch(getAutoreply.initiate(undefined, ANEW));
    const { isSuccess } = await askAfterChange(guard, read);
    if (!guard.isCurrent()) return 'left';
    const { autoreply } = getState().settings;
    const isHeld = isSuccess && autoreply !== null && isSameReply(autoreply, reply);
    return !error || isHeld ? 'saved' : 'refused';
  };

export const saveAutoReply = (reply: AutoreplySetting) => replaceReply(async () => reply, 'save');

/** The service takes whole replies only, and another device may have written a new one since this one read it. */
export const switchAutoReply = (enabled: boolean) =>
  replaceReply(async (dispatch) => {
    const { isSuccess, data } = await dispatch(readHeldAutoreply.initiate(undefined, ANEW));
    return isSuccess ? { ...data, enabled } : null;
  }, 'toggle');
