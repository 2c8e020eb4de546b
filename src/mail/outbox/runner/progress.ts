import type { Letter } from '../letter';
import { CANCELING_MESSAGE, SENDING_MESSAGE } from '../messages';
import { isPending } from '../steps/sending';
import type { LetterAtWork } from './work';

/** What the user sees of a letter that is being sent. At first, the offer to undo tells it. */
function describeProgress({ place }: Letter, isOfferDismissed: boolean): string | null {
  // After a restart nobody waits for it.
  if (place.at !== 'sending' || place.isResumed) return null;
  if (place.undo === 'pressed') return CANCELING_MESSAGE;
  return place.undo === 'over' && isPending(place.fate) && !isOfferDismissed ? SENDING_MESSAGE : null;
}

/** Returns a function that brings the notice up to date. With a large file, sending may take minutes. */
export function followWithNotice(
  { app, get }: Pick<LetterAtWork, 'app' | 'get'>,
  isWanted: () => boolean,
  isOfferDismissed: () => boolean,
): () => void {
  let shown: string | null = null;
  let hide = () => {};
  return () => {
    const text = isWanted() ? describeProgress(get(), isOfferDismissed()) : null;
    if (text === shown) return;
    shown = text;
    hide();
    hide = text === null ? () => {} : app.showProgress(text);
  };
}
