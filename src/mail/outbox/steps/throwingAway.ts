import type { Letter } from '../letter';
import { clear } from './saving';
import { hearOfSending } from './sending';
import type { Step } from './step';

/** The user deletes the letter. A letter that is being sent is first taken back. */
export function throwAway(letter: Letter, draftId: string | undefined): Step {
  const { place } = letter;
  if (place.at === 'sent' || place.at === 'done') return [letter];
  if (place.at !== 'sending') {
    return clear({ ...letter, news: null, place: { at: 'discarded', ...(draftId && { draftId }) } });
  }
  return hearOfSending({ ...letter, isUnwanted: true }, { type: 'undoPressed' });
}
