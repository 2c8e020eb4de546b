import { guardAccount } from '@/accounts/accountGuard';
import { inTurn } from '@/accounts/inTurn';
import { analytics } from '@/analytics';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { awaitAddresses } from '../aliases/awaitAddresses';
import type { AutoreplySetting } from '../types';
import { isPeriodOver } from './autoReplyPeriod';
import { getAnsweringAliases, isSameReply } from './autoReplySummary';
import { autoreplyApi } from './autoreplyApi';

const { getAutoreply, readHeldAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/**
 * "left": another account is on screen by now, and nothing is to be said to it. "over": the reply's last day has passed, so
 * that it would answer nobody. Nothing was sent then.
 */
export type SaveOutcome = 'saved' | 'refused' | 'left' | 'over';

/** The reply that is to hold; null when it can't be told. */
type Compose = AppThunk<Promise<AutoreplySetting | 'over' | null>>;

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
      if (reply === 'over') return reply;
      if (!reply || !guard.isCurrent()) return null;
      const { error } = await dispatch(updateAutoreply.initiate(reply, { track: false }));
      return { reply, error: error as Partial<ApiError> | undefined };
    });
    if (sent === 'over') return guard.isCurrent() ? sent : 'left';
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

/** A reply that names no address answers at all of them, also at the hidden ones: whoever named none means the others. */
const nameAddresses =
  (reply: AutoreplySetting): AppThunk<Promise<AutoreplySetting | null>> =>
  async (dispatch) => {
    if (reply.addresses.length > 0) return reply;
    const known = await dispatch(awaitAddresses());
    return known && { ...reply, addresses: getAnsweringAliases(known).map(({ id }) => id) };
  };

export const saveAutoReply = (reply: AutoreplySetting) => replaceReply(nameAddresses(reply), 'save');

/** The service takes whole replies only, and another device may have written a new one since this one read it. */
export const switchAutoReply = (enabled: boolean) =>
  replaceReply(async (dispatch) => {
    const { isSuccess, data } = await dispatch(readHeldAutoreply.initiate(undefined, ANEW));
    if (!isSuccess) return null;
    if (!enabled) return { ...data, enabled };
    return isPeriodOver(data) ? 'over' : dispatch(nameAddresses({ ...data, enabled }));
  }, 'toggle');
