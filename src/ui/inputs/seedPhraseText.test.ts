/*
 * Pins down how the text of a seed phrase is tidied, edited, completed and judged. The edit cases
 * replay typing one key at a time and feed the text, caret and gap of each result into the next
 * call.
 */
import { expect, test } from 'vitest';
import { writePhraseWithNotice } from './phraseNotice';
import { completeLastWord, editPhrase, judgePhrase, normalizePhrase, suggestWords } from './seedPhraseText';

/**
 * Twelve words that form a valid phrase. Each "abandon " takes eight characters, so slice(8) below
 * leaves eleven words.
 */
const valid = `${'abandon '.repeat(11)}about`;

test('typed text is brought into the form of the word list', () => {
  expect(normalizePhrase('Abandon,  Ability\n')).toBe('abandon ability ');
  // The digit and the full stop go, and é is removed rather than turned into e. The space at the
  // start stays.
  expect(normalizePhrase('1. légal')).toBe(' lgal');
});

test('when the user pastes the whole saved file, only the phrase is taken', () => {
  const file = writePhraseWithNotice('alice@vorlix.example', valid);
  expect(editPhrase('', file)).toMatchObject({ text: valid, caret: valid.length });
  // Neither Windows line ends nor a line break before the notice keeps it from being found. The
  // line break at the end becomes one space.
  expect(normalizePhrase(`\n${file.replaceAll('\n', '\r\n')}\n`)).toBe(`${valid} `);
  // With only a part of the notice, or with words before it, the beginning of the phrase is unknown.
  expect(normalizePhrase('This is a seed phrase')).toBe('this is a seed phrase');
  expect(normalizePhrase(`Mine: ${file}`)).toMatch(/^mine this is a seed phrase for your /);
});

/** A bar marks the caret. */
test.each([
  ['abandon ability| about', ' absorb', 'abandon ability absorb| about'],
  ['abandon ability |about', 'absorb ', 'abandon ability absorb |about'],
  ['abandon ability| about', ' Cat Dog', 'abandon ability cat dog| about'],
  ['abandon abil|ty', '1i', 'abandon abili|ty'],
  ['abandon |bility', 'a', 'abandon a|bility'],
  ['abandon|', '  ability', 'abandon ability|'],
])('in "%s", "%s" typed key by key makes "%s"', (start, keys, end) => {
  let [text, caret] = [start.replace('|', ''), start.indexOf('|')];
  let gap: number | undefined;
  for (const key of keys) {
    // Inserts the key at the caret, as a text field does before it reports the change.
    const edit = editPhrase(text, text.slice(0, caret) + key + text.slice(caret), gap);
    text = edit.text;
    // Without a caret in the result, the field's own position counts, just after the typed key.
    caret = edit.caret ?? caret + 1;
    gap = edit.gap;
  }
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(end);
});

// A complete word suggests nothing more, while a space after an unfinished word doesn't end its
// suggestions.
test.each([
  ['abandon abil', ['ability']],
  ['ability', []],
  ['  ', []],
  ['abil ', ['ability']],
  ['qz', []],
])('"%s" suggests %j', (text, words) => {
  expect(suggestWords(text)).toEqual(words);
});

test('suggests ten words at most and puts the picked one in place', () => {
  expect(suggestWords('s')).toHaveLength(10);
  expect(completeLastWord(' abandon  abil', 'ability')).toBe('abandon ability ');
});

// Known words in the right number can still fail as a phrase, as with abandon in the last place.
// About with a capital fails too, so text has to be normalized before it is judged.
test.each([
  ['', 12, false, ''],
  [valid.slice(8), 12, false, 'Seed phrase must contain at least 12 words'],
  [valid, 15, false, 'Seed phrase must contain at least 15 words'],
  [`${valid} about`, 12, false, 'Seed phrase must contain 12, 15, 18, 21, or 24 words'],
  [valid.replace('about', 'aboot'), 12, false, 'Seed phrase contains invalid words'],
  [valid.replace('about', 'abandon'), 12, false, 'The Seed Phrase is invalid. Please try again'],
  [valid.replace('about', 'About'), 12, false, 'The Seed Phrase is invalid. Please try again'],
  [` ${valid} `, 12, true, ''],
])('judges "%s" with at least %i words', (text, minWords, isValid, message) => {
  expect(judgePhrase(text, minWords)).toMatchObject({ isValid, message });
});
