import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { ANEW, askAfterChange } from '@/api/anew';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { awaitAddresses } from '../aliases/awaitAddresses';
import { askAddresses } from '../aliases/refetchAddresses';
import type { AliasRecord, AutoreplySetting } from '../types';
import { isPeriodOver } from './autoReplyPeriod';
import { getAnsweringAliases, isSameReply } from './autoReplySummary';
import { autoreplyApi } from './autoreplyApi';

const { getAutoreply, readHeldAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/** Why a reply was not switched on: it would answer nobody. */
export const PERIOD_OVER = 'This day is over. Choose a new one, or none.';

/** The reply that is to hold; null when it can't be told. */
type Compose = AppThunk<Promise<AutoreplySetting | typeof PERIOD_OVER | null>>;

/** The reply as the service has it now, and null when no answer came. The store may show a wish that it doesn't know yet. */
const askReply = (): AppThunk<Promise<AutoreplySetting | null>> => async (dispatch, getState) => {
  const read = () => dispatch(readHeldAutoreply.initiate(undefined, ANEW));
  const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
  return isSuccess ? data : null;
};

let newest: Compose | undefined;

/** The service keeps one reply, and each replaces the one before: only the last change shows what it has made of it. */
const replaceReply =
  (compose: Compose, action: 'toggle' | 'save'): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    newest = compose;
    let reply: AutoreplySetting;
    const send = () => dispatch(updateAutoreply.initiate(reply, { track: false }));
    return carryOut<unknown>({
      subjects: ['auto-reply'],
      send: async () => {
        const guard = guardAccount(getState);
        const composed = await dispatch(compose);
        if (composed === PERIOD_OVER) return notSent(composed);
        if (!composed || !guard.isCurrent()) return notSent();
        reply = composed;
        const answer = await send();
        if ((answer.error as Partial<ApiError> | undefined)?.status !== 404) return answer;
        const known = await dispatch(askAddresses());
        if (!known || !guard.isCurrent()) return answer;
        reply = { ...reply, addresses: dropDeleted(reply.addresses, known) };
        return send();
      },
      holds: async () => {
        const held = await dispatch(askReply());
        return held && isSameReply(held, reply);
      },
      whenDone: () => {
        analytics.logAutoreplySet({ isEnabled: reply.enabled, action });
        if (newest !== compose) return;
        return askAfterChange(guardAccount(getState), () => dispatch(getAutoreply.initiate(undefined, ANEW)));
      },
    });
  };

/** None would mean all of them: where every one has gone, the main address answers. */
function dropDeleted(ids: readonly string[], known: readonly AliasRecord[]): string[] {
  const left = ids.filter((id) => known.some((alias) => alias.id === id));
  return left.length > 0 ? left : known.filter(({ main }) => main).map(({ id }) => id);
}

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
    const held = await dispatch(askReply());
    if (!held || !enabled) return held && { ...held, enabled };
    return isPeriodOver(held) ? PERIOD_OVER : dispatch(nameAddresses({ ...held, enabled }));
  }, 'toggle');
