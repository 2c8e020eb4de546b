import type { LetterEvent } from '../events';
import { isSafe, type Letter } from '../letter';
import type { ComposerForm } from '../types';
import { clear, saveNow, saveSoon } from './saving';
import type { Step } from './step';

type EventOf<Type extends LetterEvent['type']> = Extract<LetterEvent, { type: Type }>;

/** Every change makes its part of the form anew. */
const isUntouched = (one: ComposerForm, other: ComposerForm) =>
  one.encryption.encryptionType === other.encryption.encryptionType &&
  one.encryption.passwordSettings === other.encryption.passwordSettings &&
  (['selectedFrom', 'to', 'cc', 'bcc', 'subject', 'html', 'blockquoteHtml', 'attachments'] as const).every(
    (field) => one[field] === other[field],
  );

/** A screen that never comes keeps nobody's letter. */
const SCREEN_PATIENCE_MS = 10_000;

export function hearAwaited(letter: Letter, { form = letter.form }: EventOf<'awaited'>): Step {
  if (!['closed', 'screen', 'returning'].includes(letter.place.at)) return [letter];
  const next: Letter = { ...letter, form, place: { at: 'returning' } };
  return [next, { type: 'waitToSave', ms: SCREEN_PATIENCE_MS }];
}

export function hearOpened(letter: Letter): Step {
  const { place } = letter;
  if (place.at !== 'closed' && place.at !== 'returning') return [letter];
  // Its new screen may be left before it has shown the letter.
  return saveSoon({ ...letter, place: { at: 'screen', doing: 'opening' }, news: null });
}

export function hearWritten(letter: Letter, { form }: EventOf<'written'>): Step {
  const { place, saving } = letter;
  // A screen that empties itself on its way out has nothing more to say.
  if (place.at !== 'screen') return [letter];
  if (place.doing !== 'opening') {
    const next = { ...letter, form };
    return isUntouched(letter.form, form) ? [next] : saveSoon(next);
  }
  // The editor has written the text in its own way: what was stored before is stored still.
  const stored = isSafe(letter) && saving.stored ? form : saving.stored;
  return saveSoon({
    ...letter,
    form,
    saving: { ...saving, stored },
    place: { at: 'screen', doing: 'writing' },
  });
}

export function hearClosed(letter: Letter, { form = letter.form, isSignedOut }: EventOf<'closed'>): Step {
  const { place, news } = letter;
  if (place.at !== 'screen') return [letter];
  // Whoever pressed Send and met the end of the session there believes that it was sent.
  const isMissed = isSignedOut && place.doing === 'sending';
  return saveNow({ ...letter, form, place: { at: 'closed' }, news: isMissed ? 'unsent' : news });
}

/** Back from its way. */
export function comeBack(letter: Letter): Step {
  const next = { ...letter, saving: { ...letter.saving, stored: null } };
  if (letter.isUnwanted) return clear({ ...next, place: { at: 'discarded' } });
  return [
    { ...next, place: { at: 'returning' } },
    { type: 'waitToSave', ms: SCREEN_PATIENCE_MS },
    { type: 'show' },
  ];
}
