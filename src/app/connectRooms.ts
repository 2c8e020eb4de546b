/*
 * Passes functions of one area to the registration functions of others, for account changes,
 * received profiles, folder events, logout and letters. None of the passed functions is called
 * here; each waits for its event. An event that comes before `connectRooms` has run therefore
 * finds none of these handlers.
 */
import { beforeAccountChange } from '@/accounts/accountChange';
import { type AccountDeparture, onAccountDeparture } from '@/accounts/accountDeparture';
import { accountMemory } from '@/addresses/known/accountMemory';
import { rememberSettings } from '@/addresses/known/rememberSettings';
import { abandonRenewals } from '@/api/session';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { onProfileReceived } from '@/auth/receiveProfile';
import { beforeSessionEnds } from '@/auth/signOut/logout';
import { finishBeforeLogout, keepBeyondLogout } from '@/auth/signOut/unfinishedWork';
import { summaryCache } from '@/mail/ai/summary/summaryCache';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import { finishChanges } from '@/mail/changes/changesUnderWay';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { onSelectionLost, onUnseenChanged } from '@/mail/folders/mailboxApi';
import { orderFoldersByProfile } from '@/mail/folders/profileOrder';
import { dropFilter, readListAgain } from '@/mail/lists/followFolders';
import { forgetPrefetching } from '@/mail/lists/prefetch/bodyPrefetch';
import { disposeMailboxesSocket } from '@/mail/live';
import { onMessageCreated } from '@/mail/live/createdMessages';
import { storedSenders } from '@/mail/outbox/opening/storedSenders';
import { countUnsavedLetters, dropUnsavedLetters, finishLetters, followCopies } from '@/mail/outbox/outboxes';
import { onLetterSent } from '@/mail/outbox/sentLetters';
import { forgetWithAccounts } from '@/platform/deviceCache';
import { registerCover } from '@/ui/layers/covers';
import { interrupt } from '@/ui/layers/interruption';
import { requestReviewAfterFirstEmailSent } from './review/reviewPrompt';
import { selectIsUpdateRequired } from './update/selectUpdate';

/**
 * Leaves out the first argument, because `abandonRenewals` takes the user IDs there. It stands
 * outside `connectRooms` so that each call registers the same function; an arrow written in the
 * call would be a new one each time, and a repeat could not be recognised.
 */
const abandonRenewalsOf = (_who: AccountDeparture, userIds?: readonly string[]) => abandonRenewals(userIds);

/**
 * Connects areas that depend on each other's events but may not import each other. A second call changes nothing. Tests
 * create the store in plain Node, so nothing here may import a screen.
 */
export function connectRooms(): void {
  beforeAccountChange(forgetPrefetching);
  beforeAccountChange(interrupt);
  // Both covers are passed as selectors, not as values, so the answer comes from the state at the
  // time of asking.
  registerCover(securitySelectors.isLockShown);
  registerCover(selectIsUpdateRequired);
  onProfileReceived(orderFoldersByProfile);
  onProfileReceived(rememberSettings);
  onSelectionLost(dropFilter);
  onUnseenChanged(readListAgain);
  beforeSessionEnds(disposeMailboxesSocket);
  finishBeforeLogout(finishLetters);
  finishBeforeLogout(finishChanges);
  // Functions again, because a count taken at this point would be out of date by the logout.
  keepBeyondLogout({ count: countUnsavedLetters, drop: dropUnsavedLetters });
  // A further cache that must go with the accounts has to be added to this list.
  forgetWithAccounts(folderColdStartCache, messageBodyCache, summaryCache, accountMemory, storedSenders);
  onAccountDeparture(abandonRenewalsOf);
  onMessageCreated(followCopies);
  onLetterSent(requestReviewAfterFirstEmailSent);
}
