import type { Letter } from '../letter';
import { clear } from './saving';
import { hearOfSending } from './sending';
import type { Step } from './step';

/** It never comes back: neither its copies nor what is being saved of it. One that is being sent is taken back first. */
export function throwAway(letter: Letter, draftId: string | undefined): Step {
  const { place } = letter;
  if (place.at === 'sent' || place.at === 'done') return [letter];
  if (place.at !== 'sending') {
    return clear({ ...letter, news: null, place: { at: 'discarded', ...(draftId && { draftId }) } });
  }
  return hearOfSending({ ...letter, isUnwanted: true }, { type: 'undoPressed' });
}
