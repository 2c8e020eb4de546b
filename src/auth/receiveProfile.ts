import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { guardAccount } from '@/accounts/accountGuard';
import { toStoredProfile, userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { adoptAccount } from '@/accounts/resets';
import type { UserProfile } from '@/accounts/types';
import { createListeners } from '@/platform/listeners';
import type { StoreAccess } from '@/store/state';

const arrival = createListeners<[store: StoreAccess, profile: UserProfile]>(
  '[Profile] Something could not follow the profile:',
);

/** For features whose data depends on the profile. The store already holds the new one when they are called. */
export const onProfileReceived = arrival.listen;

/** Stores the profile of the active account. */
export async function receiveProfile(
  store: StoreAccess,
  pending: Promise<{ data: UserProfile }>,
  isMount: boolean,
): Promise<void> {
  const { dispatch, getState } = store;
  const guard = guardAccount(getState);
  const { phrases: phrasesWhenAsked } = getState().user;
  dispatch(isMount ? userActions.setIsLoading(true) : userActions.setIsValidating(true));

  const answer = await pending.catch((failure) => {
    if (guard.isCurrent()) console.error('Failed to fetch profile: ', failure.error);
    return null;
  });
  if (!guard.isCurrent()) return;
  const { data: former, phrases } = getState().user;
  const received = answer && toStoredProfile(answer.data);
  // The password was changed while the service was answering, so the answer's encrypted phrase is outdated.
  if (received && phrases && phrases !== phrasesWhenAsked) received.encryptedSeedPhrase = phrases;
  // While the time zone follows the device, the one in use is kept. The service may still have an older one.
  if (received?.timezoneAuto && former?.timezoneAuto) received.timezone = former.timezone;
  // Keeps the same object if nothing has changed, so that components and hooks don't run again.
  const profile = received && copyWithStructuralSharing(former, received);
  // Ignores the profile of another account. A session without a user id gets it from the profile.
  if (profile && (!profile.id || adoptAccount(store, profile.id))) {
    dispatch(userActions.setData(profile));
    if (getState().user.phrases !== phrases) forgetOldPassword(store);
    arrival.announce(store, profile);
  }
  dispatch(userActions.setIsValidating(false));
  dispatch(userActions.setIsLoading(false));
}

/**
 * Another device may have changed the password. Without the outdated one the application asks the user for the new one.
 */
function forgetOldPassword({ dispatch, getState }: StoreAccess): void {
  const { phrases, password } = getState().user;
  const isOld = phrases && password && openSeedPhrase(phrases, password) === null;
  if (isOld) dispatch(userActions.clearPassword());
}
