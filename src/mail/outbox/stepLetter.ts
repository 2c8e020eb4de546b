import type { LetterCommand, LetterEvent } from './events';
import type { Letter } from './letter';
import {
  hearCleared,
  hearListed,
  hearOfDraft,
  hearPartingTold,
  hearRested,
  hearSaveDue,
  hearSaved,
  hearSaveFailed,
  hearSaveSkipped,
  isSaved,
  saveNow,
  saveSoon,
} from './steps/saving';
import { hearHandedOver, hearOfSending, resumeSending, tellNews } from './steps/sending';
import type { Step } from './steps/step';
import { throwAway } from './steps/throwingAway';
import { hearAwaited, hearClosed, hearOpened, hearWritten } from './steps/writing';

/**
 * Computes the next state of a letter from an event, and the commands that `runner/` then carries out. Nothing else
 * changes a letter.
 */
export function stepLetter(letter: Letter, event: LetterEvent): Step {
  const { place } = letter;
  // Its record is still on the device, which couldn't remove it before.
  if (place.at === 'done') return event.type === 'resumed' ? [letter, { type: 'forget' }] : [letter];
  switch (event.type) {
    case 'awaited':
      return hearAwaited(letter, event);
    case 'opened':
      return hearOpened(letter);
    case 'written':
      return hearWritten(letter, event);
    case 'sendPressed':
      return isIn(letter, 'writing') ? pressSend(letter) : [letter];
    case 'sendStopped':
      return isIn(letter, 'sending') ? stopSending(letter) : hearOfSending(letter, event);
    case 'closed':
      return hearClosed(letter, event);
    case 'discarded':
      return throwAway(letter, event.draftId);

    case 'saveDue':
      return hearSaveDue(letter);
    case 'hurried':
      return letter.saving.due && isSaved(letter) ? saveNow(letter) : [letter];
    case 'lineReturned':
      return letter.saving.failures > 0 && place.at !== 'returning' ? hearSaveDue(letter) : [letter];
    case 'foldersKnown':
      return [{ ...letter, folders: { ...letter.folders, ...event.folders } }];
    case 'rested':
      return hearRested(letter);
    case 'saved':
      return hearSaved(letter, event);
    case 'saveFailed':
      return hearSaveFailed(letter, event);
    case 'saveSkipped':
      return hearSaveSkipped(letter);
    case 'listed':
      return hearListed(letter);
    case 'cleared':
      return hearCleared(letter, event);
    case 'draftAnnounced':
    case 'lostSaveFound':
    case 'draftSays':
    case 'draftLost':
    case 'draftKept':
    case 'firstSaveLeaves':
      return hearOfDraft(letter, event);

    case 'handedOver':
      return hearHandedOver(letter, event);
    case 'told':
      return letter.news ? hearListed({ ...letter, news: null }) : hearOfSending(letter, event);
    case 'partingTold':
      return hearPartingTold(letter);
    case 'doubleTold':
      return [{ ...letter, isPerhapsSent: false }];
    case 'notShown':
      return place.at === 'returning' ? saveNow({ ...letter, place: { at: 'closed' } }) : [letter];
    case 'writerReturned':
      return [letter, ...tellAll(letter)];
    case 'resumed':
      return resume(letter);
    default:
      return hearOfSending(letter, event);
  }
}

const isIn = ({ place }: Letter, doing: 'writing' | 'sending') =>
  place.at === 'screen' && place.doing === doing;

const pressSend = (letter: Letter): Step => [
  { ...letter, place: { at: 'screen', doing: 'sending' } },
  ...(letter.saving.isUnderWay ? [{ type: 'stopSaving' } as const] : []),
];

function stopSending(letter: Letter): Step {
  const [next, ...commands] = saveSoon({ ...letter, place: { at: 'screen', doing: 'writing' } });
  return [next, ...commands, ...tellAll({ ...letter, news: null })];
}

/** What the user still has to be told. */
const tellAll = (letter: Letter): LetterCommand[] => [
  ...(letter.news ? [tellNews(letter)] : []),
  ...(letter.isParted ? [{ type: 'tellParting' } as const] : []),
];

/** Goes on with a letter after the application was killed or its window has died. */
function resume(letter: Letter): Step {
  const { place } = letter;
  if (place.at === 'sending') return resumeSending(letter);
  if (place.at === 'sent') return [letter, { type: 'clearDrafts' }, ...tellAll(letter)];
  // The caller may have been killed before it deleted `draftId`, so now all drafts are deleted.
  if (place.at === 'discarded') return [{ ...letter, place: { at: 'discarded' } }, { type: 'clearDrafts' }];
  // The user believes that the letter was sent, but it never left.
  const isMissed = place.at === 'screen' && place.doing === 'sending';
  const news = isMissed ? 'unsent' : letter.news;
  const saving = { ...letter.saving, failures: 0 };
  const closed: Letter = { ...letter, news, saving, place: { at: 'closed' } };
  const [next, ...commands] = letter.lostSave ? saveSoon(closed) : saveNow(closed);
  return [next, ...commands, ...tellAll(next)];
}
