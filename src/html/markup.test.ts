/*
 * Compares `MarkupReader` with the tokeniser of parse5 on random texts, then checks where the two
 * differ on purpose and how the reader copes with long input. `readAll` and `readAsStandard` turn
 * a text into the same kind of list, so one comparison covers kinds, positions, names and
 * attributes. The random texts come from a fixed seed, so a failing text turns up again in the
 * next run.
 */
import { Tokenizer, TokenizerMode } from 'parse5';
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { getAttribute } from './characterReferences';
import { MarkupReader } from './markup';

/**
 * Comments and declarations have three entries, closing tags four and opening tags five. Both
 * readers must keep to this, because `toEqual` also compares the lengths of arrays.
 */
type Found = [kind: string, start: number, end: number, name?: string, attributes?: Record<string, string>];

function readAll(html: string): Found[] {
  const reader = new MarkupReader(html);
  const all: Found[] = [];
  while (reader.next()) {
    // The reader holds only the current piece and overwrites it on the next call, so the values
    // are copied out at once.
    const { kind, start, end, name } = reader;
    if (kind === 'open') all.push([kind, start, end, name, readAttributes(reader)]);
    else all.push(name ? [kind, start, end, name] : [kind, start, end]);
  }
  return all;
}

function readAttributes(reader: MarkupReader): Record<string, string> {
  // A repeated attribute is listed twice here, but both entries have the same name, so the object
  // ends up with one.
  const names = Array.from({ length: reader.attributeCount }, (_, index) => reader.getAttributeName(index));
  return Object.fromEntries(names.map((name) => [name, getAttribute(reader, name)!]));
}

/**
 * A bare tokeniser doesn't know which elements hold raw text, as in parse5 the tree builder tells
 * it. The map needs an entry for each such element that occurs in `PIECES`.
 */
const RAW_TEXT = new Map([
  ['script', TokenizerMode.SCRIPT_DATA],
  ['style', TokenizerMode.RAWTEXT],
  ['title', TokenizerMode.RCDATA],
  ['xmp', TokenizerMode.RAWTEXT],
]);

/** The same, read by a tokeniser that follows the HTML standard exactly. */
function readAsStandard(html: string): Found[] {
  const all: Found[] = [];
  const add = (kind: string, token: { location: { startOffset: number; endOffset: number } | null }) =>
    all.push([kind, token.location!.startOffset, token.location!.endOffset]);
  const ignore = () => {};
  const tokenizer = new Tokenizer(
    { sourceCodeLocationInfo: true },
    {
      onComment: (token) => add('comment', token),
      onDoctype: (token) => add('declaration', token),
      onStartTag: (token) => {
        add('open', token);
        const attributes = Object.fromEntries(token.attrs.map(({ name, value }) => [name, value]));
        all.at(-1)!.push(token.tagName, attributes);
        // Must happen while the start tag is handled, before the tokeniser reads on. Otherwise it
        // would report tags inside a `<style>` that the reader skips.
        tokenizer.state = RAW_TEXT.get(token.tagName) ?? tokenizer.state;
      },
      onEndTag: (token) => {
        add('close', token);
        all.at(-1)!.push(token.tagName);
      },
      onCharacter: ignore,
      onEof: ignore,
      onNullCharacter: ignore,
      onWhitespaceCharacter: ignore,
    },
  );
  // The second argument marks the last chunk, so that the tokeniser doesn't wait for more input.
  tokenizer.write(html, true);
  return all;
}

/**
 * Fragments such as `<a ` or ` x="` become markup only together with their neighbours, so the
 * joins also produce quotes that swallow tags and comments that end early.
 */
const PIECES = [
  ...['<', '>', '/', '=', '"', "'", ' ', '\n', '-', '!', '?', 'a', 'b=c', '&amp;', '&lt', '<a ', '</b', '</'],
  ...[
    '<!--',
    '-->',
    '--!>',
    '<!',
    '<!doctype html',
    '<?x',
    ' x="',
    " y='",
    '<style>',
    '</style',
    '</STYLE >',
  ],
  ...['<title>', '</title>', '<xmp ', '</xmp>', '<img/src=x/onerror=y>', '<![CDATA[', ']]>', '<B\t', '\f'],
];
/** Closes everything that a text left open: our reader shows an unfinished tag as text, a browser drops it. */
const CLOSED = `"'>-->"'></style></title></xmp><p>`;

test('finds the same markup as a browser in random texts', () => {
  let seed = 1;
  const pick = () => {
    // The product stays below 2^53, so the numbers are exact. The modulus is prime, so the seed
    // never becomes 0, where it would stay. The first seed is 48,271, and its remainder by the 38
    // pieces is 11, which picks "a".
    seed = (seed * 48_271) % 2_147_483_647;
    return PIECES[seed % PIECES.length];
  };
  for (let round = 0; round < 20_000; round++) {
    const html = Array.from({ length: 12 }, pick).join('') + CLOSED;
    // The standard ignores `</>`.
    const found = readAll(html).filter(([, start, end]) => html.slice(start, end) !== '</>');
    expect(found, html).toEqual(readAsStandard(html));
  }
});

// These texts go without `CLOSED`, since here the reader differs from a browser. A tag that is cut
// off ends the reading, while after an open comment or style the tags that follow are still found.
test.each([
  ['a tag that the text cuts off', 'a <b>c</b> <img src="x', ['b', 'b']],
  ['a comment that nothing closes', '<i><!-- <b>', ['i', 'b']],
  ['a style that nothing closes', '<style>a<b>', ['style', 'b']],
])('continues after %s', (_, html, names) => {
  expect(readAll(html).map(([, , , name]) => name)).toEqual(names);
});

// Each piece starts something that the text may never finish. With "<!--", a new search for the
// end at each start would read the rest of the text every time. The reader's lookaheads remember
// that there is none.
test.each([
  '<',
  '<a ',
  '<a b="',
  "<a t='>' ",
  '<!',
  '<!--',
  '<?',
  '</',
  '</a',
  '<style>',
  '<title',
  '<xmp></xmp ',
])('reads a long text of %j quickly', (piece) => {
  const html = piece.repeat(1_000_000 / piece.length);
  expect(measureWork(() => readAll(`${html}"`))).toBeLessThan(2000);
});
