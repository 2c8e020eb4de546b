import { createEmptyPin, PIN_LENGTH } from '../pin';

/** The digits typed so far. */
export interface PinEntry {
  digits: string;
  /** Shown below the dots. */
  error: string;
  /** The PIN was refused. Its dots stay for a moment, so that the user sees what happened. */
  isRefused: boolean;
}

export const emptyEntry: PinEntry = { digits: '', error: '', isRefused: false };

export const isFull = ({ digits }: PinEntry): boolean => digits.length === PIN_LENGTH;

export const getSlots = ({ digits }: PinEntry): string[] =>
  createEmptyPin().map((empty, index) => digits[index] ?? empty);

function withoutError(entry: PinEntry): PinEntry {
  return entry.error ? { ...entry, error: '' } : entry;
}

export function typeDigit(entry: PinEntry, digit: string): PinEntry {
  return isFull(entry) ? withoutError(entry) : { ...emptyEntry, digits: entry.digits + digit };
}

export function eraseDigit(entry: PinEntry): PinEntry {
  return entry.digits ? { ...emptyEntry, digits: entry.digits.slice(0, -1) } : withoutError(entry);
}

export function refuseEntry(entry: PinEntry, error: string): PinEntry {
  return { ...entry, error, isRefused: true };
}
