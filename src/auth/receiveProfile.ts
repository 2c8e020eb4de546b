import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { guardAccount } from '@/accounts/accountGuard';
import { toStoredProfile, userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { adoptAccount } from '@/accounts/resets';
import type { UserProfile } from '@/accounts/types';
import { createOccasion } from '@/platform/occasion';
import type { StoreAccess } from '@/store/state';

const arrival = createOccasion<[store: StoreAccess, profile: UserProfile]>(
  '[Profile] Something could not follow the profile:',
);

/** For areas whose data goes by the user's profile. The store holds it by then. */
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
  // Under a password that was changed meanwhile the answer's phrase no longer opens.
  if (received && phrases && phrases !== phrasesWhenAsked) received.encryptedSeedPhrase = phrases;
  // Of a profile that follows the device the service may hold another zone: the one in use stays.
  if (received?.timezoneAuto && former?.timezoneAuto) received.timezone = former.timezone;
  // The same object while nothing has changed, so that nobody who follows it begins anew.
  const profile = received && copyWithStructuralSharing(former, received);
  // A profile names its account as well as a header does.
  if (profile && (!profile.id || adoptAccount(store, profile.id))) {
    dispatch(userActions.setData(profile));
    if (getState().user.phrases !== phrases) forgetOldPassword(store);
    arrival.announce(store, profile);
  }
  dispatch(userActions.setIsValidating(false));
  dispatch(userActions.setIsLoading(false));
}

/** Another device may have chosen a new one. The old one would open nothing here any more, and nobody would be asked. */
function forgetOldPassword({ dispatch, getState }: StoreAccess): void {
  const { phrases, password } = getState().user;
  const isOld = phrases && password && openSeedPhrase(phrases, password) === null;
  if (isOld) dispatch(userActions.clearPassword());
}
