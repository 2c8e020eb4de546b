import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { awaitAddresses } from '../aliases/awaitAddresses';
import { askAddresses } from '../aliases/refetchAddresses';
import { keepOthers } from '../keepOthers';
import type { AliasRecord, AutoreplySetting } from '../types';
import { getEnd, getStart, isPeriodOver } from './autoReplyPeriod';
import { getAnsweringAliases, isSameReply } from './autoReplySummary';
import { autoreplyApi } from './autoreplyApi';

const { getAutoreply, readHeldAutoreply, updateAutoreply } = autoreplyApi.endpoints;

/** Shown when the user switches on a reply whose last day has passed. */
export const PERIOD_OVER = 'This day is over. Choose a new one, or none.';

/** Makes the reply to send, when its turn has come; null if something it needs can't be read. */
type Compose = AppThunk<Promise<AutoreplySetting | typeof PERIOD_OVER | null>>;

/**
 * Reads the reply from the service, not from the store, which may show a switch that is still being sent. Null if it
 * doesn't answer.
 */
const askReply = (): AppThunk<Promise<AutoreplySetting | null>> => async (dispatch, getState) => {
  const read = () => dispatch(readHeldAutoreply.initiate(undefined, ASK_SERVICE));
  const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
  return isSuccess ? data : null;
};

let newest: Compose | undefined;

/**
 * Replaces the account's one reply. Of several quick changes only the last one reads the result, so that the switch on
 * screen doesn't jump.
 */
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
        return askAfterChange(guardAccount(getState), () =>
          dispatch(getAutoreply.initiate(undefined, ASK_SERVICE)),
        );
      },
    });
  };

/**
 * Removes deleted addresses. If none is left, the main address remains: to the service an empty list means all
 * addresses.
 */
function dropDeleted(ids: readonly string[], known: readonly AliasRecord[]): string[] {
  const left = ids.filter((id) => known.some((alias) => alias.id === id));
  return left.length > 0 ? left : known.filter(({ main }) => main).map(({ id }) => id);
}

/**
 * To the service an empty list means all addresses, hidden ones too. The user means all but those, so they are listed.
 */
const nameAddresses =
  (reply: AutoreplySetting): AppThunk<Promise<AutoreplySetting | null>> =>
  async (dispatch) => {
    if (reply.addresses.length > 0) return reply;
    const known = await dispatch(awaitAddresses());
    return known && { ...reply, addresses: getAnsweringAliases(known).map(({ id }) => id) };
  };

/**
 * `opened` is the reply as the form showed it: what the user didn't change of it stays as other devices have left it.
 * Without it the reply is the account's first one.
 */
export const saveAutoReply = (written: AutoreplySetting, opened?: AutoreplySetting) =>
  replaceReply(async (dispatch) => {
    if (!opened) return dispatch(nameAddresses(written));
    const held = await dispatch(askReply());
    if (!held) return null;
    const period = { start: getStart(held), end: getEnd(held) };
    return dispatch(nameAddresses(keepOthers(written, opened, { ...held, ...period })));
  }, 'save');

/** The service accepts only whole replies, and another device may have changed the text: it is read again first. */
export const switchAutoReply = (enabled: boolean) =>
  replaceReply(async (dispatch) => {
    const held = await dispatch(askReply());
    if (!held || !enabled) return held && { ...held, enabled };
    return isPeriodOver(held) ? PERIOD_OVER : dispatch(nameAddresses({ ...held, enabled }));
  }, 'toggle');
