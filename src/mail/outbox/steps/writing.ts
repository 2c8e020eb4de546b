import type { LostCopy } from '../copies/findCopy';
import type { LetterEvent } from '../events';
import { isSafe, type Letter } from '../letter';
import type { ComposerForm } from '../types';
import { clear, saveNow, saveSoon } from './saving';
import type { Step } from './step';

type EventOf<Type extends LetterEvent['type']> = Extract<LetterEvent, { type: Type }>;

/** Each change replaces its part of the form, so comparing the references is enough. */
const isUntouched = (one: ComposerForm, other: ComposerForm) =>
  one.encryption.encryptionType === other.encryption.encryptionType &&
  one.encryption.passwordSettings === other.encryption.passwordSettings &&
  (['selectedFrom', 'to', 'cc', 'bcc', 'subject', 'html', 'blockquoteHtml', 'attachments'] as const).every(
    (field) => one[field] === other[field],
  );

/** If the composer hasn't opened within this time, the letter counts as closed and is saved. */
const SCREEN_PATIENCE_MS = 10_000;

export function hearAwaited(letter: Letter, { form = letter.form }: EventOf<'awaited'>): Step {
  if (!['closed', 'screen', 'returning'].includes(letter.place.at)) return [letter];
  const next: Letter = { ...letter, form, place: { at: 'returning' } };
  return [next, { type: 'waitToSave', ms: SCREEN_PATIENCE_MS }];
}

export function hearOpened(letter: Letter): Step {
  const { place } = letter;
  if (place.at !== 'closed' && place.at !== 'returning') return [letter];
  // The user may leave the composer before it shows the letter, so unsaved changes are saved anyway.
  return saveSoon({ ...letter, place: { at: 'screen', doing: 'opening' }, news: null });
}

export function hearWritten(letter: Letter, { form }: EventOf<'written'>): Step {
  const { place, saving } = letter;
  // A composer clears its form when it closes. The letter stays as it is.
  if (place.at !== 'screen') return [letter];
  if (place.doing !== 'opening') {
    const next = { ...letter, form };
    return isUntouched(letter.form, form) ? [next] : saveSoon(next);
  }
  // The editor changes the markup when it loads the text. If the service has stored the old markup, nothing new has to
  // be saved.
  const stored = isSafe(letter) && saving.stored ? form : saving.stored;
  return saveSoon({
    ...letter,
    form,
    saving: { ...saving, stored },
    place: { at: 'screen', doing: 'writing' },
  });
}

/** Nothing has left yet. */
const NO_TRACE: LostCopy = { subject: '', since: 0, marks: [], files: [] };

export function hearClosed(letter: Letter, { form = letter.form, isWriterGone }: EventOf<'closed'>): Step {
  const { place } = letter;
  if (place.at !== 'screen') return [letter];
  if (place.doing !== 'sending') return saveNow({ ...letter, form, place: { at: 'closed' } });
  // The user believes that the letter was sent, but may have to be asked something first.
  if (isWriterGone) return saveNow({ ...letter, form, place: { at: 'closed' }, news: 'unsent' });
  const fate = { is: 'preparing' } as const;
  return [
    { ...letter, form, place: { at: 'sending', trace: NO_TRACE, fate, undo: 'offered' } },
    { type: 'offerUndo' },
  ];
}

/**
 * The letter was taken back or couldn't be sent: it returns to the screen, or is discarded if the user has deleted it.
 */
export function comeBack(letter: Letter): Step {
  const next = { ...letter, saving: { ...letter.saving, stored: null } };
  if (letter.isUnwanted) return clear({ ...next, place: { at: 'discarded' } });
  return [
    { ...next, place: { at: 'returning' } },
    { type: 'waitToSave', ms: SCREEN_PATIENCE_MS },
    { type: 'show' },
  ];
}
