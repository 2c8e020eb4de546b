import { guardAccount } from '@/accounts/accountGuard';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { AppThunk } from '@/store/state';
import { settingApi } from '../settingApi';
import { userApi } from '../userApi';
import type { SessionRecord } from './types';

const SESSIONS = 'sessions';

/** Loads the sessions from the service. Returns the error when no answer came. */
const askSessions =
  (): AppThunk<Promise<{ sessions?: SessionRecord[]; error?: unknown }>> => async (dispatch, getState) => {
    const read = () => dispatch(settingApi.endpoints.getSessions.initiate(undefined, ASK_SERVICE));
    const { isSuccess, data, error } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? { sessions: data.sessions ?? [] } : { error };
  };

/** For an empty list the service would end this device's own session, so callers never send one. */
const sendEnd = (ids: readonly string[]) => userApi.endpoints.logout.initiate([...ids], { track: false });

/** Signs the account out on one other device. */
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

/** Stops the loop if another device signs in again and again. */
const MOST_ROUNDS = 5;

/**
 * Signs the account out on all other devices. It ends the sessions on screen first, then reads the list again and ends
 * those that have begun since.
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
        for (let round = 0; round < MOST_ROUNDS; round += 1) {
          const { error } = others.length > 0 ? await dispatch(sendEnd(others)) : {};
          if (error) return { error };
          const { sessions, error: unread } = await dispatch(askSessions());
          if (!sessions) return { error: unread };
          // The user may have switched accounts: then the list belongs to the other one.
          if (!guard.isCurrent()) return notSent();
          others = findOthers(sessions);
          if (others.length === 0) return {};
          // The list lacks this device's own session, so it can't tell which ones are the others.
          if (others.length === sessions.length) return notSent();
        }
        return notSent();
      },
      holds: async () => {
        const { sessions } = await dispatch(askSessions());
        return sessions ? findOthers(sessions).length === 0 : null;
      },
    });
  };
