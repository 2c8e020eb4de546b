import { expectSessionEnd } from '@/accounts/sessionMarks';
import { refreshAuthSession } from '@/api/session';
import { markWorkspaceDeletedScreenPending } from '@/navigation/workspaceDeletedNotice';
import { readJson, removeKey, writeJson } from '@/platform/deviceCache';
import { record, text } from '@/platform/shape';
import { storage } from '@/platform/storage';
import type { AppThunk } from '@/store/state';
import { signOutAfterDeletion } from './teardown';

/**
 * A request to delete the organisation whose answer hasn't arrived. It is stored on the device: if the application is
 * killed meanwhile, accounts of a deleted organisation would stay signed in.
 */
interface UnansweredDeletion {
  /** Their session was alive just before the request. If it has ended since, the organisation was deleted. */
  ownerUserId: string;
  /** `destroy` signs out all accounts of this device, `delete` only the owner's. */
  mode: 'delete' | 'destroy';
}

const KEY = 'vorlix-unanswered-organization-deletion';
const hasTexts = record<UnansweredDeletion>({ ownerUserId: text, mode: text });
const isUnansweredDeletion = (value: unknown): value is UnansweredDeletion => hasTexts(value);

/** True while a flow waits for the answer or asks for the outcome. */
let isFollowed = false;

/**
 * Stores the request. Call the result when the flow ends: with true if the outcome is known, else it is asked for
 * later.
 */
export function followUnansweredDeletion(end: UnansweredDeletion): (isOver: boolean) => void {
  isFollowed = true;
  writeJson(storage, KEY, end);
  return (isOver) => {
    isFollowed = false;
    if (isOver) removeKey(storage, KEY);
  };
}

/** Null if the service doesn't answer. */
export const isSessionAlive = (userId: string): Promise<boolean | null> =>
  refreshAuthSession(userId).catch(() => null);

/** At the start and when the network returns: asks for the outcome and signs out the accounts concerned. */
export const settleUnansweredDeletion = (): AppThunk<Promise<void>> => async (dispatch) => {
  const end = readJson(storage, KEY);
  if (isFollowed || !isUnansweredDeletion(end)) return;
  const { ownerUserId } = end;
  const stopFollowing = followUnansweredDeletion(end);
  await expectSessionEnd(ownerUserId, async () => {
    const isAlive = await isSessionAlive(ownerUserId);
    if (isAlive === false) {
      markWorkspaceDeletedScreenPending();
      await dispatch(signOutAfterDeletion(end));
    }
    stopFollowing(isAlive !== null);
  });
};
