import type { SavedDraftRef } from '@/mail/records';
import type { LetterCommand, LetterEvent } from '../events';
import { type Fate, isPressed, type Letter, type SendingPlace } from '../letter';
import { CANCELED_MESSAGE, TOO_LATE_MESSAGE, UNCLEAR_MESSAGE, UNSENT_MESSAGE } from '../messages';
import { clear, saveNow, takeDraft } from './saving';
import type { Step } from './step';
import { comeBack } from './writing';

type SendingLetter = Letter & { place: SendingPlace };
type EventOf<Type extends LetterEvent['type']> = Extract<LetterEvent, { type: Type }>;

const isSending = (letter: Letter): letter is SendingLetter => letter.place.at === 'sending';

export function hearHandedOver(letter: Letter, { form, trace, draftId }: EventOf<'handedOver'>): Step {
  // The user may have taken it back at the last moment.
  if (!isPressed(letter)) return [letter];
  const undo = isSending(letter) ? letter.place.undo : null;
  const place: SendingPlace = {
    at: 'sending',
    trace,
    fate: { is: 'ready' },
    undo: undo ?? 'offered',
    ...(draftId && { draftId }),
  };
  return [{ ...letter, form, place }, { type: 'send' }, ...(undo ? [] : [{ type: 'offerUndo' } as const])];
}

type SendingEvent = EventOf<
  | ('sendStopped' | 'requestLeaves' | 'accepted' | 'refused' | 'unanswered')
  | ('copyFound' | 'copyMissing' | 'copyUnclear')
  | ('undoPressed' | 'undoOver')
  | ('twinFound' | 'canceled' | 'doubleCanceled' | 'tooLate' | 'cancelUnclear')
  | ('told' | 'untold')
>;

/** Handles the events of a letter that is being sent, until it is sent or comes back. */
export function hearOfSending(letter: Letter, event: SendingEvent): Step {
  if (!isSending(letter)) return [letter];
  const { fate, undo } = letter.place;
  switch (event.type) {
    case 'sendStopped':
      return fate.is === 'preparing' ? refuse(letter, event.reason ?? '', true) : [letter];
    case 'requestLeaves':
      return [fate.is === 'ready' ? withFate(letter, { is: 'under way' }) : letter];
    case 'accepted': {
      const { copy, submissionId, twin } = event;
      const next = withFate(letter, { is: 'accepted', copy, submissionId });
      return twin ? cancelDouble(next, twin) : judge(next);
    }
    case 'twinFound':
      // If Undo was pressed, `cancelLetter` searches for another copy.
      return undo === 'pressed' ? [letter] : cancelDouble(letter, event.twin);
    case 'refused':
      return refuse(letter, event.reason, event.isHeldBack === true);
    case 'unanswered':
      // The request has never left, so there is nothing to search for.
      if (fate.is === 'ready') return refuse(letter, event.reason, true);
      return [
        withFate(letter, { is: 'unanswered', reason: event.reason }),
        { type: 'lookForCopy', isPatient: false },
      ];
    case 'copyFound':
      return judge(withFate(letter, { is: 'arrived', copy: event.copy }));
    case 'copyMissing':
      return judge(withFate(letter, { is: 'refused', reason: fate.is === 'unanswered' ? fate.reason : '' }));
    case 'copyUnclear':
      return judge(withFate(letter, { is: 'unclear' }));

    case 'undoPressed': {
      // Opening or deleting the letter's draft takes it back too. As long as the result isn't known, that also works
      // after the time for Undo.
      if (undo === 'pressed' || (undo === 'over' && !isPending(fate))) return [letter];
      const taken: SendingLetter = { ...letter, place: { ...letter.place, undo: 'pressed' } };
      const isReady = fate.is !== 'preparing';
      const [next, ...commands] = judge(isReady ? taken : withFate(taken, { is: 'refused', reason: '' }));
      return [next, { type: 'holdBack' }, ...commands];
    }
    case 'undoOver':
      return undo === 'offered' ? judge({ ...letter, place: { ...letter.place, undo: 'over' } }) : [letter];

    case 'canceled':
      return takeBack(letter, event.draft);
    case 'doubleCanceled':
      return keepCopy(letter, event);
    case 'tooLate':
      return tellTooLate(letter);
    case 'cancelUnclear':
      return fail(withFate(letter, { is: 'unclear' }), UNCLEAR_MESSAGE);

    case 'told':
      return hasFailed(letter) ? comeBack(letter) : [letter];
    case 'untold':
      return hasFailed(letter) ? goToDrafts(letter) : [letter];
  }
}

const withFate = (letter: SendingLetter, fate: Fate): SendingLetter => ({
  ...letter,
  place: { ...letter.place, fate },
});

type PendingFate = Extract<Fate, { is: 'preparing' | 'ready' | 'under way' | 'unanswered' | 'doubled' }>;

export const isPending = (fate: Fate): fate is PendingFate =>
  ['preparing', 'ready', 'under way', 'unanswered', 'doubled'].includes(fate.is);

function cancelDouble(letter: SendingLetter, twin: SavedDraftRef): Step {
  const { fate } = letter.place;
  if (fate.is !== 'accepted') return [letter];
  const { copy, submissionId } = fate;
  return [
    withFate(letter, { is: 'doubled', copy, submissionId, twin }),
    { type: 'cancelDouble', copy, submissionId, twin },
  ];
}

/** The draft that the service has made of the cancelled copy is deleted. */
function keepCopy(letter: SendingLetter, { copy, draft }: EventOf<'doubleCanceled'>): Step {
  const { olderDrafts, place } = letter;
  const made = draft ? [{ ...draft, marks: place.trace.marks }] : [];
  const next = { ...letter, olderDrafts: [...olderDrafts, ...made] };
  const [last, ...commands] = judge(withFate(next, { is: 'arrived', copy }));
  return last.place.at === 'sending' ? [last, ...commands, { type: 'clearDrafts' }] : [last, ...commands];
}

/** If the letter never left, because of the network or a closed captcha, the offer to undo ends at once. */
function refuse(letter: SendingLetter, reason: string, isHeldBack: boolean): Step {
  const next = withFate(letter, { is: 'refused', reason });
  return isHeldBack && letter.place.undo === 'offered' ? [next, { type: 'endUndo' }] : judge(next);
}

/** Decides what follows from the result of the request and from Undo. Called when either of them has changed. */
function judge(letter: SendingLetter): Step {
  const { fate, undo } = letter.place;
  if (isPending(fate)) return [letter];
  if (undo === 'offered') return [letter, { type: 'countDown' }];
  if (undo === 'pressed') return judgeTakenBack(letter, fate);
  switch (fate.is) {
    case 'accepted':
    case 'arrived':
      return arrive(letter, fate.copy, !letter.place.isResumed);
    case 'refused':
      return fail(letter, fate.reason);
    case 'unclear':
      return fail(letter, UNCLEAR_MESSAGE);
  }
}

/** Whether the user is being told that the letter wasn't sent. */
const hasFailed = ({ place: { fate, undo } }: SendingLetter) =>
  undo !== 'offered' && (fate.is === 'refused' || fate.is === 'unclear');

type KnownFate = Exclude<Fate, PendingFate>;

function judgeTakenBack(letter: SendingLetter, fate: KnownFate): Step {
  switch (fate.is) {
    case 'accepted':
      return [letter, { type: 'cancel', copy: fate.copy, submissionId: fate.submissionId }];
    case 'arrived':
      return tellTooLate(letter);
    case 'refused':
      return tellCanceled(letter);
    case 'unclear':
      return fail(letter, UNCLEAR_MESSAGE);
  }
}

/** The letter was sent, and its drafts are deleted. */
function arrive({ place, ...letter }: SendingLetter, copy: SavedDraftRef, isAnnounced: boolean): Step {
  const { draftId } = place;
  const sent: Letter = { ...letter, place: { at: 'sent', ...(draftId && { draftId }) } };
  return join([sent, { type: 'followSent', copy, isAnnounced }], clear);
}

function tellTooLate(letter: SendingLetter): Step {
  const { fate } = letter.place;
  const copy = fate.is === 'accepted' || fate.is === 'arrived' ? fate.copy : null;
  if (!copy) return [letter];
  const [sent, ...commands] = arrive(letter, copy, false);
  return [sent, { type: 'say', text: TOO_LATE_MESSAGE }, ...commands];
}

/** The service has deleted the draft that the request named, and has made a new one of the cancelled letter. */
function takeBack(letter: SendingLetter, made: SavedDraftRef | null): Step {
  const { draftId, trace } = letter.place;
  const rest: SendingLetter = { ...letter, draft: letter.draft?.id === draftId ? null : letter.draft };
  const next = made ? takeDraft(rest, { ...made, marks: trace.marks }) : rest;
  return tellCanceled(next as SendingLetter);
}

function tellCanceled(letter: SendingLetter): Step {
  // After a restart the user doesn't wait for this letter, so it doesn't open by itself.
  if (letter.place.isResumed) return goToDrafts(letter);
  const [next, ...commands] = comeBack(letter);
  return [next, { type: 'say', text: CANCELED_MESSAGE, isGood: true }, ...commands];
}

function fail(letter: SendingLetter, text: string): Step {
  return letter.place.isResumed ? goToDrafts(letter) : [letter, { type: 'tellFailure', text }];
}

/** Puts the letter into Drafts, and tells the user as soon as the account is on screen. */
function goToDrafts(letter: SendingLetter): Step {
  if (letter.isUnwanted) return comeBack(letter);
  const isUnclear = letter.place.fate.is === 'unclear';
  const [next, ...commands] = saveNow({
    ...letter,
    saving: { ...letter.saving, stored: null },
    place: { at: 'closed' },
    news: isUnclear ? 'unclear' : 'unsent',
  });
  return [next, ...commands, tellNews(next)];
}

export const tellNews = ({ news }: Letter): LetterCommand => ({
  type: 'tellNews',
  text: news === 'unclear' ? UNCLEAR_MESSAGE : UNSENT_MESSAGE,
});

function join([letter, ...commands]: Step, next: (letter: Letter) => Step): Step {
  const [last, ...others] = next(letter);
  return [last, ...commands, ...others];
}

/** Goes on with a letter whose application was killed, or whose window has died, while it was being sent. */
export function resumeSending(letter: Letter): Step {
  if (!isSending(letter)) return [letter];
  const { fate, undo } = letter.place;
  const place: SendingPlace = {
    ...letter.place,
    isResumed: true,
    undo: undo === 'offered' ? 'over' : undo,
    // The service may have the letter or still be storing it: the search in Sent Mail tells.
    fate: fate.is === 'under way' ? { is: 'unanswered', reason: '' } : fate,
  };
  const next = { ...letter, place };
  if (fate.is === 'preparing' || fate.is === 'ready') return goToDrafts(next);
  if (place.fate.is === 'unanswered') return [next, { type: 'lookForCopy', isPatient: true }];
  if (fate.is === 'doubled') {
    const { copy, submissionId, twin } = fate;
    return [next, { type: 'cancelDouble', copy, submissionId, twin }];
  }
  return judge(next);
}
