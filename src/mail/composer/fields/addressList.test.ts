/*
 * Runs `readAddressList` over a table of texts as they come from spreadsheets, mail programs and
 * plain prose, and checks which people it finds and what text it leaves. The cases share two
 * people, so they differ mainly in how names and addresses are laid out. Several cases expect a
 * name not to be taken, because its place beside an address would be a guess.
 */
import { expect, test } from 'vitest';
import { readAddressList } from './addressList';

const ANNA = 'anna@x.com';
const BEN = 'ben@y.org';
/**
 * The expected result where both names were recognised. Cases that find a name for only one of
 * them pick single elements.
 */
const BOTH = [`Anna Berg <${ANNA}>`, `Ben Lund <${BEN}>`];

/** Cells as a spreadsheet copies them. */
const table = (...rows: string[][]) => rows.map((cells) => `${cells.join('\t')}\r\n`).join('');

// With two addresses each, column 0 is the nearest name column before both address columns, so
// "Anna Berg" names both of hers. With split names, the nearest column holds only single words, so
// the one before it is joined on: "Anna" and "Berg". In the joined table, one cell holds an
// address and "Ben Lund", so it doesn't count as a table and nobody gets a name. For an address
// given twice, the later spelling wins.
test.each<[kind: string, text: string, people: string[], rest?: string]>([
  ['names beside addresses', table(['Anna Berg', ANNA], ['Ben Lund', BEN]), BOTH],
  ['addresses beside names', table([ANNA, 'Anna Berg'], [BEN, 'Ben Lund']), BOTH],
  [
    'first and last names in two columns',
    table(['First name', 'Last name', 'Email'], ['Anna', 'Berg', ANNA], ['Ben', 'Lund', BEN]),
    BOTH,
  ],
  ['the same behind the addresses', table([ANNA, 'Anna', 'Berg', '1'], [BEN, 'Ben', 'Lund', '2']), BOTH],
  ['one row', table(['Name', 'Email', 'Town'], ['Anna Berg', ANNA, 'Oslo']), BOTH.slice(0, 1)],
  [
    'a table whose lines a text field has joined',
    `Anna Berg\t${ANNA} Ben Lund\t${BEN}`,
    [`${ANNA} <${ANNA}>`, `${BEN} <${BEN}>`],
  ],
  ['a header', table(['Name', 'Email'], ['Anna Berg', ANNA], ['Ben Lund', BEN]), BOTH],
  ['a header over the addresses', table(['Email', 'Name'], [ANNA, 'Anna Berg'], [BEN, 'Ben Lund']), BOTH],
  [
    'empty cells, a town behind, and somebody without an address',
    table(['Anna Berg', '', ANNA, 'Oslo'], ['', '', BEN, 'Rome'], ['', '', '', ''], ['Cleo', '', '', 'Bern']),
    [BOTH[0]!, `${BEN} <${BEN}>`],
  ],
  [
    'addresses beside a missing name, and towns',
    table([ANNA, 'Anna Berg', 'Oslo'], [BEN, '', 'Rome']),
    [BOTH[0]!, `${BEN} <${BEN}>`],
  ],
  ['numbers before the addresses', table(['1', ANNA, 'Anna Berg'], ['2', BEN, 'Ben Lund']), BOTH],
  [
    'two addresses each',
    table(['Anna Berg', ANNA, 'a@home.net'], ['Ben Lund', BEN, '']),
    [BOTH[0]!, 'Anna Berg <a@home.net>', BOTH[1]!],
  ],
  [
    'last names first',
    table(['Berg, Anna', ANNA], ['Lund, Ben', BEN]),
    [`Berg, Anna <${ANNA}>`, `Lund, Ben <${BEN}>`],
  ],
  [
    'semicolons between the cells',
    `Berg, Anna;${ANNA}\nLund, Ben;${BEN}`,
    [`Berg, Anna <${ANNA}>`, `Lund, Ben <${BEN}>`],
  ],
  [
    'commas between the cells',
    `"Berg, Anna",${ANNA}\u2028Ben Lund,${BEN}`,
    [`Berg, Anna <${ANNA}>`, BOTH[1]!],
  ],
  [
    'a line of a mail program',
    `Berg, Anna <${ANNA}>; "Lund, Ben" <${BEN}>`,
    [`Berg, Anna <${ANNA}>`, `Lund, Ben <${BEN}>`],
  ],
  [
    'a list with a name that has no address',
    `Cleo, ${ANNA}, ${BEN}`,
    [`${ANNA} <${ANNA}>`, `${BEN} <${BEN}>`],
  ],
  ['a sentence', `Write to ${ANNA} or\n${BEN}, please`, [`${ANNA} <${ANNA}>`, `${BEN} <${BEN}>`]],
  ['one address and a name that isn’t its own', `Cleo\n${ANNA}`, [`${ANNA} <${ANNA}>`], 'Cleo'],
  ['names and addresses in lines', `1. Anna Berg ${ANNA}\n2. Ben Lund - ${BEN}`, BOTH],
  ['names in brackets', `${ANNA} (Anna Berg), Ben Lund [${BEN}]`, BOTH],
  ['names above their addresses', `Anna Berg\n${ANNA}\n\nBen Lund\n${BEN}\n+49 30 1234`, BOTH],
  [
    'names below their addresses',
    `${ANNA}\nAnna Berg\n${BEN}\nBen Lund`,
    [`${ANNA} <${ANNA}>`, `${BEN} <${BEN}>`],
  ],
  ['a visiting card', `Anna Berg\nHead of Sales\n${ANNA}\n+49 30 1234`, [`${ANNA} <${ANNA}>`]],
  ['the header of a message', `To: 'Anna Berg' <${ANNA}>\nCc: "Ben Lund" <${BEN}>`, BOTH],
  ['links', `Anna Berg <${ANNA}<mailto:${ANNA}>>; mailto:${BEN}?subject=Hi`, [BOTH[0]!, `${BEN} <${BEN}>`]],
  [
    'invisible signs and a full stop',
    `\u202a${ANNA}\u202c and (${BEN}).`,
    [`${ANNA} <${ANNA}>`, `${BEN} <${BEN}>`],
  ],
  ['an address twice', `${ANNA}; Anna Berg <ANNA@x.com>`, ['Anna Berg <ANNA@x.com>']],
])('reads %s', (_kind, text, people, rest = '') => {
  const list = readAddressList(text);
  expect(list.recipients.map(({ address, name }) => `${name} <${address}>`)).toEqual(people);
  // Cases without a fourth element expect an empty rest, so they also check that headers, towns
  // and phone numbers are dropped.
  expect(list.rest).toBe(rest);
});
