/*
 * Reads the sources of the word lists as plain text, because line breaks inside a list matter
 * here, and collects the faults of every list before it compares them with none.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { foldCase } from './wordSearch';

const TEMPLATE = /`([^`]*)`/g;

const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' });
const lists = files
  .filter((name) => /(Words|Context|Headers)\.ts$/.test(name))
  .flatMap((name) => {
    const source = readFileSync(join(import.meta.dirname, name), 'utf8');
    const texts = [...source.matchAll(TEMPLATE)].map((match) => match[1]!);
    // Takes a template as a list only if it opens with a line break and its first line ends with a
    // comma.
    return texts.filter((text) => /^\n.*,\n/.test(text)).map((text) => ({ name, list: text.trim() }));
  });

/** A phrase over two lines is missed by everyone who looks for it, and is then written a second time. */
test('no list of words breaks a phrase over two lines, or has it twice', () => {
  const faults = lists.flatMap(({ name, list }) => {
    // The last line may end without a comma. Any other that does, such as 'track your' above
    // 'parcel,', is reported.
    const broken = list
      .split('\n')
      .filter((line, index, { length }) => index < length - 1 && /[^,\s]\s*$/.test(line));
    const words = foldCase(list)
      .split(/\s*,\s*/)
      .filter(Boolean);
    const twice = words.filter((word, index) => words.indexOf(word) < index);
    return [...broken, ...twice].map((text) => `${name}: ${text.trim()}`);
  });
  // Without this, a search that finds no lists would pass.
  expect(lists.length).toBeGreaterThan(20);
  expect(faults).toEqual([]);
});
