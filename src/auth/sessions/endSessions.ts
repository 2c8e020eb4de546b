import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { userApi } from '../userApi';
import { settingApi } from './settingApi';
import type { SessionRecord } from './types';

const SESSIONS = 'sessions';

/** The service's own list; the failure when no answer came. */
const askSessions =
  (): AppThunk<Promise<{ sessions?: SessionRecord[]; error?: unknown }>> => async (dispatch, getState) => {
    const read = () => dispatch(settingApi.endpoints.getSessions.initiate(undefined, ANEW));
    const { isSuccess, data, error } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? { sessions: data.sessions ?? [] } : { error };
  };

/** The service takes an empty list for this very session, so none is ever sent. */
const sendEnd = (ids: readonly string[]) => userApi.endpoints.logout.initiate([...ids], { track: false });

/** Signs the account out in one other place. */
export const endSession =
  (id: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut({
      subjects: [SESSIONS],
      send: async () => (id === '' ? notSent() : dispatch(sendEnd([id]))),
      holds: async () => {
        const { sessions } = await dispatch(askSessions());
        return sessions ? sessions.every((session) => session.id !== id) : null;
      },
      whenDone: (answer) => answer !== undefined && dispatch(askSessions()),
    });

const findOthers = (sessions: readonly SessionRecord[]): string[] =>
  sessions.filter(({ isCurrent }) => isCurrent !== true).map(({ id }) => id);

/** Of those who sign in again and again, for as long as this goes on. */
const MOST_ROUNDS = 5;

/**
 * Signs the account out everywhere but here. It begins with the sessions that were on screen; those that have begun since are
 * found in the list that is read after it, and end as well.
 */
export const endOtherSessions =
  (shown: readonly string[]): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    return carryOut({
      subjects: [SESSIONS],
      guard,
      send: async () => {
        let others = shown.filter((id) => id !== '');
        for (let round = 0; others.length > 0 && round < MOST_ROUNDS; round += 1) {
          const { error } = await dispatch(sendEnd(others));
          if (error) return { error };
          const { sessions, error: unread } = await dispatch(askSessions());
          if (!sessions) return { error: unread };
          // It may be the list of the next account.
          if (!guard.isCurrent()) return notSent();
          others = findOthers(sessions);
          // Without this session in it, the list is no answer to whose the others are.
          if (others.length > 0 && others.length === sessions.length) return notSent();
        }
        return others.length === 0 ? {} : notSent();
      },
      holds: async () => {
        const { sessions } = await dispatch(askSessions());
        return sessions ? findOthers(sessions).length === 0 : null;
      },
    });
  };
