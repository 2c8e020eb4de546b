import { emptyEntry, eraseDigit, isFull, type PinEntry, refuseEntry, typeDigit } from '../pad/pinEntry';

/** The user types the new PIN twice. */
export type PinCreation =
  | { stage: 'create'; entry: PinEntry }
  | { stage: 'confirm'; entry: PinEntry; firstPin: string }
  | { stage: 'created'; entry: PinEntry };

export type CreatePinStage = PinCreation['stage'];

export type PinCreationEvent =
  | { type: 'digit'; digit: string }
  | { type: 'delete' }
  /** Sent by a timer: checks a full entry, or clears a refused one. */
  | { type: 'next' }
  /** Back to the first entry, in case the user mistyped it. */
  | { type: 'back' };

const JUDGE_AFTER_MS = 400;
const CLEAR_AFTER_MS = 1500;

export const startPinCreation: PinCreation = { stage: 'create', entry: emptyEntry };

/** True while a full entry waits to be checked. The pad is locked meanwhile. */
export function isAwaitingJudgement({ stage, entry }: PinCreation): boolean {
  return stage !== 'created' && isFull(entry) && !entry.isRefused;
}

/** Milliseconds until the timer sends `next`; null while the user has to type. */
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
