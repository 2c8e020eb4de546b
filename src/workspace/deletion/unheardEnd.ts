import { expectSessionEnd } from '@/accounts/sessionMarks';
import { refreshAuthSession } from '@/api/session';
import {
  clearWorkspaceDeletedScreenPending,
  markWorkspaceDeletedScreenPending,
} from '@/navigation/workspaceDeletedNotice';
import { readJson, removeKey, writeJson } from '@/platform/deviceCache';
import { record, text } from '@/platform/shape';
import { storage } from '@/platform/storage';
import type { AppThunk } from '@/store/state';
import { signOutAllAccountsAfterDestroy, signOutDeletedAccount } from './teardown';

/**
 * The owner asked for the organisation's end, and the answer hasn't come. The device remembers it, since the application may
 * be killed before: the accounts of a destroyed organisation would stay signed in here.
 */
interface UnheardEnd {
  /** Their session was alive just before the request. It ends with the organisation. */
  ownerUserId: string;
  /** Whether all accounts of this device were to leave, or the owner's alone. */
  mode: 'delete' | 'destroy';
}

const KEY = 'vorlix-unheard-organization-end';
const hasTexts = record<UnheardEnd>({ ownerUserId: text, mode: text });
const isUnheardEnd = (value: unknown): value is UnheardEnd => hasTexts(value);

/** Somebody waits for the answer, or asks already. */
let isFollowed = false;

/** `isOver` tells whether the end is known; else it is asked about later. */
export function followUnheardEnd(end: UnheardEnd): (isOver: boolean) => void {
  isFollowed = true;
  writeJson(storage, KEY, end);
  return (isOver) => {
    isFollowed = false;
    if (isOver) removeKey(storage, KEY);
  };
}

/** Null where the service doesn't say. */
export const isSessionAlive = (userId: string): Promise<boolean | null> =>
  refreshAuthSession(userId).catch(() => null);

/** For the start, and for a network that is back: asks what became of it, and signs out who has to leave. */
export const settleUnheardEnd = (): AppThunk<Promise<void>> => async (dispatch) => {
  const end = readJson(storage, KEY);
  if (isFollowed || !isUnheardEnd(end)) return;
  const { ownerUserId, mode } = end;
  const stopFollowing = followUnheardEnd(end);
  await expectSessionEnd(ownerUserId, async () => {
    const isAlive = await isSessionAlive(ownerUserId);
    if (isAlive === false) {
      markWorkspaceDeletedScreenPending();
      if (mode === 'destroy') await dispatch(signOutAllAccountsAfterDestroy(ownerUserId));
      else if (dispatch(signOutDeletedAccount(ownerUserId)) === 'removed')
        clearWorkspaceDeletedScreenPending();
    }
    stopFollowing(isAlive !== null);
  });
};
