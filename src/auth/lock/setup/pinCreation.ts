import { emptyEntry, eraseDigit, isFull, type PinEntry, refuseEntry, typeDigit } from '../pad/pinEntry';

/** The PIN is typed twice. */
export type PinCreation =
  | { stage: 'create'; entry: PinEntry }
  | { stage: 'confirm'; entry: PinEntry; firstPin: string }
  | { stage: 'created'; entry: PinEntry };

export type CreatePinStage = PinCreation['stage'];

export type PinCreationEvent =
  | { type: 'digit'; digit: string }
  | { type: 'delete' }
  /** A full entry has been seen and is judged, or a refused one goes. */
  | { type: 'next' }
  /** From the second entry to the first, for whoever mistyped that one. */
  | { type: 'back' };

const JUDGE_AFTER_MS = 400;
const CLEAR_AFTER_MS = 1500;

export const startPinCreation: PinCreation = { stage: 'create', entry: emptyEntry };

/** A full entry that nobody has judged yet: the pad is locked meanwhile. */
export function isAwaitingJudgement({ stage, entry }: PinCreation): boolean {
  return stage !== 'created' && isFull(entry) && !entry.isRefused;
}

/** When the next step comes by itself, in milliseconds; null while the user has to act. */
export function getNextStepDelay(state: PinCreation): number | null {
  if (isAwaitingJudgement(state)) return JUDGE_AFTER_MS;
  return state.entry.isRefused ? CLEAR_AFTER_MS : null;
}

function judge(state: PinCreation): PinCreation {
  const { stage, entry } = state;
  if (stage === 'create') return { stage: 'confirm', entry: emptyEntry, firstPin: entry.digits };
  if (stage === 'confirm' && entry.digits === state.firstPin) return { stage: 'created', entry };
  return { ...state, entry: refuseEntry(entry, 'PIN codes do not match') };
}

export function reducePinCreation(state: PinCreation, event: PinCreationEvent): PinCreation {
  if (state.stage === 'created') return state;
  const isWaiting = isAwaitingJudgement(state);
  if (event.type === 'back') return startPinCreation;
  if (event.type === 'next') {
    if (isWaiting) return judge(state);
    return state.entry.isRefused ? { ...state, entry: emptyEntry } : state;
  }
  if (isWaiting) return state;
  const entry = event.type === 'digit' ? typeDigit(state.entry, event.digit) : eraseDigit(state.entry);
  return entry === state.entry ? state : { ...state, entry };
}
