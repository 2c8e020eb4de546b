import { isHeavy } from '../drafts/draftContent';
import type { LetterEvent } from '../events';
import { isSafe, type Letter, type OwnDraft, type Saving } from '../letter';
import { FILE_LOST_MESSAGE, REFUSED_MESSAGE } from '../messages';
import type { Step } from './step';

const SAVE_DELAY_MS = 1000;
const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;
/** After this many refusals in a row the runner stops trying, until the letter changes. */
const MOST_REFUSALS = 5;

const withSaving = (letter: Letter, saving: Partial<Saving>): Letter => ({
  ...letter,
  saving: { ...letter.saving, ...saving },
});

/**
 * Whether the letter may be saved. From the press on Send on it may not: on a slow network, the upload of the draft would
 * take as much of the line as the letter itself.
 */
export const isSaved = ({ place }: Letter): boolean =>
  place.at === 'closed' || (place.at === 'screen' && place.doing !== 'sending');

const getRetryDelay = ({ failures }: Saving) =>
  Math.min(FIRST_RETRY_MS * 2 ** (failures - 1), LONGEST_RETRY_MS);

/** The service may still be storing the draft of a save without an answer. A save at once would create a second one. */
const LOST_SAVE_PATIENCE_MS = 5000;

/** Saves a second after the last change. */
export function saveSoon(letter: Letter): Step {
  if (isSafe(letter)) return [letter];
  const next = withSaving(letter, { due: 'soon', refusals: 0 });
  if (letter.saving.isResting) return [next];
  return [next, { type: 'waitToSave', ms: letter.lostSave ? LOST_SAVE_PATIENCE_MS : SAVE_DELAY_MS }];
}

/** Saves at once, or right after the running save: two never overlap. */
export function saveNow(letter: Letter): Step {
  if (letter.saving.isUnderWay) return [withSaving(letter, { due: 'now' })];
  if (isSafe(letter)) return rest(withSaving(letter, { due: null }));
  if (!isHeavy(letter.form)) return [withSaving(letter, { due: null, isUnderWay: true }), { type: 'save' }];
  return [
    withSaving(letter, { due: null, isUnderWay: true, isResting: true }),
    { type: 'rest' },
    { type: 'save' },
  ];
}

/**
 * The service has all of the letter. If it is closed, it is done, but first its older drafts are deleted and the user
 * hears its news.
 */
function rest(letter: Letter): Step {
  if (letter.place.at !== 'closed' || letter.news || letter.isParted) return [letter];
  if (letter.olderDrafts.length > 0) return [letter, { type: 'clearDrafts' }];
  return [{ ...letter, place: { at: 'done' } }, { type: 'forget' }];
}

function retry(letter: Letter): Step {
  const next = withSaving(letter, { due: 'soon', failures: letter.saving.failures + 1 });
  return [next, { type: 'waitToSave', ms: getRetryDelay(next.saving), isRetry: true }];
}

type EventOf<Type extends LetterEvent['type']> = Extract<LetterEvent, { type: Type }>;

const withoutDraft = (drafts: readonly OwnDraft[], id: string | undefined) =>
  drafts.filter((draft) => draft.id !== id);

/** Makes this the newest draft. The one before is remembered until it has been deleted. */
export function takeDraft(letter: Letter, draft: OwnDraft): Letter {
  const { draft: former, olderDrafts } = letter;
  const older = former && former.id !== draft.id ? [...olderDrafts, former] : olderDrafts;
  return { ...letter, draft, olderDrafts: withoutDraft(older, draft.id) };
}

export function hearSaved(before: Letter, { form, draft, missing }: EventOf<'saved'>): Step {
  const letter = withSaving(
    { ...takeDraft(before, draft), lostSave: null },
    { isUnderWay: false, failures: 0, refusals: 0, stored: missing === 'none' ? form : null },
  );
  const list = { type: 'refreshDrafts' } as const;
  if (!isSaved(letter)) return letter.place.at === 'screen' ? [letter, list] : clear(letter);
  if (letter.saving.due === 'now') {
    const [next, ...commands] = saveNow(letter);
    return [next, list, ...commands];
  }
  if (letter.place.at === 'screen') {
    // A missing file is read again with the next change, or when the letter is closed.
    const isReplaced = missing === 'none' && letter.olderDrafts.length > 0;
    return isReplaced ? [letter, list, { type: 'clearDrafts' }] : [letter, list];
  }
  if (missing === 'none') return [letter, list];
  if (missing === 'for now') {
    const [next, ...commands] = retry(letter);
    return [next, list, ...commands];
  }
  const stored = letter.form === form ? form : null;
  return [withSaving(letter, { stored }), list, { type: 'notify', text: FILE_LOST_MESSAGE, isFailure: true }];
}

export function hearSaveFailed(before: Letter, { why }: EventOf<'saveFailed'>): Step {
  const letter = withSaving(before, { isUnderWay: false });
  if (!isSaved(letter)) return clear(letter);
  const isClosed = letter.place.at === 'closed';
  if (why === 'signed out') return isClosed ? [letter, { type: 'release' }] : [letter];
  // A change has been waiting for the end of this save.
  if (letter.saving.due === 'now') return saveNow(letter);
  if (letter.saving.due === 'soon') return [letter];
  if (why === 'unreachable') return retry(letter);
  // An open letter is saved again with its next change. A closed letter doesn't change, so only a retry can save it.
  if (!isClosed) return [letter];
  const { refusals } = before.saving;
  const next = withSaving(letter, { refusals: why === 'refused' ? refusals + 1 : MOST_REFUSALS });
  if (next.saving.refusals < MOST_REFUSALS) return retry(next);
  return refusals < MOST_REFUSALS ? [next, { type: 'tellNews', text: REFUSED_MESSAGE }] : [next];
}

export function hearSaveSkipped(before: Letter): Step {
  const letter = withSaving(before, { isUnderWay: false });
  return isSaved(letter) ? saveNow(letter) : clear(letter);
}

/**
 * Deletes the drafts of a letter that was sent or discarded. If a save is running, that waits for its end: it may
 * create another draft.
 */
export function clear(letter: Letter): Step {
  const isOver = letter.place.at === 'sent' || letter.place.at === 'discarded';
  return isOver && !letter.saving.isUnderWay ? [letter, { type: 'clearDrafts' }] : [letter];
}

export function hearCleared(before: Letter, { ids, isComplete }: EventOf<'cleared'>): Step {
  const { draft } = before;
  const letter: Letter = {
    ...before,
    draft: draft && ids.includes(draft.id) ? null : draft,
    olderDrafts: before.olderDrafts.filter(({ id }) => !ids.includes(id)),
  };
  const { at } = letter.place;
  const isOver = at === 'sent' || at === 'discarded';
  if (!isComplete) return isOver || at === 'closed' ? retry(letter) : [letter];
  if (isOver && !letter.isParted)
    return [{ ...letter, draft: null, place: { at: 'done' } }, { type: 'forget' }];
  return at === 'closed' && isSafe(letter) ? rest(letter) : [letter];
}

export function hearListed(letter: Letter): Step {
  return letter.saving.isUnderWay || !isSafe(letter) ? [letter] : rest(letter);
}

export function hearSaveDue(letter: Letter): Step {
  if (isSaved(letter)) return letter.saving.due ? saveNow(letter) : [letter];
  if (letter.place.at === 'returning') return saveNow({ ...letter, place: { at: 'closed' } });
  return clear(letter);
}

export function hearRested(before: Letter): Step {
  const letter = withSaving(before, { isResting: false });
  return letter.saving.due && isSaved(letter) ? saveNow(letter) : [letter];
}

/** Notes what is known of the letter's drafts. That works wherever the letter is, because answers come late. */
export function hearOfDraft(
  letter: Letter,
  event: EventOf<
    'draftAnnounced' | 'lostSaveFound' | 'draftSays' | 'draftLost' | 'draftKept' | 'firstSaveLeaves'
  >,
): Step {
  const { draft, olderDrafts } = letter;
  switch (event.type) {
    case 'firstSaveLeaves':
      return [{ ...letter, lostSave: event.trace }];
    case 'draftAnnounced': {
      const { lostSave } = letter;
      return [lostSave ? { ...letter, lostSave: { ...lostSave, announced: event.draft } } : letter];
    }
    case 'lostSaveFound': {
      const known = { ...letter, lostSave: null };
      if (!event.draft) return [known];
      if (!draft) return [takeDraft(known, event.draft)];
      // The letter has another draft by now. That one stays the newest.
      const next = { ...known, olderDrafts: [...olderDrafts, event.draft] };
      return isSaved(next) && isSafe(next) ? [next, { type: 'clearDrafts' }] : [next];
    }
    case 'draftSays':
      return [draft ? { ...letter, draft: { ...draft, marks: [...draft.marks, event.mark] } } : letter];
    case 'draftKept': {
      if (draft?.id !== event.id) return [letter];
      // Older drafts are deleted, so it no longer counts as the stored letter.
      const kept = { ...letter, draft: null, olderDrafts: [...olderDrafts, draft] };
      return [withSaving(kept, { stored: null })];
    }
    case 'draftLost': {
      const rest: Letter = { ...letter, olderDrafts: withoutDraft(olderDrafts, event.id) };
      const isNewest = draft?.id === event.id;
      const next = isNewest ? { ...rest, draft: null } : rest;
      if (event.isChanged) return part(next);
      return [isNewest ? { ...next, isPerhapsSent: true } : next];
    }
  }
}

/**
 * Another device has changed a draft of the letter. That version stays, and the letter's own is stored beside it. The
 * user is told, but not that both are in Drafts while one of them is about to be sent.
 */
function part(before: Letter): Step {
  const { place, draft, saving } = before;
  if (place.at === 'discarded') return [before];
  const letter = withSaving({ ...before, isParted: true }, { stored: draft ? saving.stored : null });
  const [next, ...commands] = isSaved(letter) && !saving.isUnderWay ? saveNow(letter) : [letter];
  return [next, ...commands, { type: 'tellParting' }];
}

export function hearPartingTold(before: Letter): Step {
  const letter: Letter = { ...before, isParted: false };
  return letter.place.at === 'sent' ? clear(letter) : hearListed(letter);
}
