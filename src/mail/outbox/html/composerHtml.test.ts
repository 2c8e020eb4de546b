/*
 * Pins down how the composer's HTML is unwrapped, spaced, signed and prepared for sending. Most
 * tests are tables of an input and the exact text expected, because the functions work on text and
 * even a moved line feed matters. The last test guards the running time with very long inputs.
 */
import { describe, expect, test } from 'vitest';
import { VORLIX_SIGNATURE_HTML as FOOTER } from '@/addresses/signatures/signatures';
import { measureWork } from '@/testing/measureWork';
import {
  COMPOSER_DEFAULT_HTML,
  collapseComposerExcessiveEmptyBlocks,
  hasComposerMeaningfulContent,
  hasComposerVisibleContent,
  insertHtmlBeforeComposerSignature,
  normalizeComposerSignatureSpacing,
} from './composerHtml';
import { buildComposerDeliveryHtml, prepareComposerMainHtmlForEmail } from './deliveryHtml';
import { hasComposerSignatureBlock, stripComposerSignatureArtifacts } from './footer';
import {
  getComposerSignatureBlockContent,
  insertComposerSignatureBlock,
  removeComposerSignatureBlock,
} from './signatureBlock';
import { normalizeComposerEditorHtml } from './wrappers';

const E = '<p><br></p>';
/**
 * The exact replacement for a run that is too long, including the line feeds around it.
 */
const TWO = `\n${E}\n${E}\n`;
const block = (content: string) => `<!--vm-signature-start-->${content}<!--vm-signature-end-->`;

test.each([
  [undefined, ''],
  [
    ' <!DOCTYPE html>\r\n<html lang="en"> <BODY>\n<p>a</p>\r\n<p>b</p></body> </HTML>\n',
    '<p>a</p>\n<p>b</p>',
  ],
  ['<!doctype html><html><body><html><body>a</body></html></body></html>', 'a'],
  ['<HTML><p>a</p></HTML> ', '<HTML><p>a</p></HTML>'],
  ['<!DocType html><html>a</html>', '<!DocType html><html>a</html>'],
  ['<html><head><style>p{}</style></head><body>a</body></html>', '<head><style>p{}</style></head><body>a'],
  ['<html', '<html'],
  ['<body></html>', ''],
])('the tags around the document %j are removed', (html, content) =>
  expect(normalizeComposerEditorHtml(html)).toBe(content),
);

// More than two blank paragraphs become two, and more than seven line breaks become seven. White
// space before a run belongs to it: the last row has 2 + 7 = 9 breaks, and the blank after "a"
// goes with them. A closed pre element is left alone, while an unclosed one is treated as ordinary
// text.
test.each([
  [`a${E}<p></p> <p>&nbsp;</p>\n${E}b`, `a${TWO}b`],
  [`a${E}${E}b`, `a${E}${E}b`],
  [`a<P> \u200b<BR /></P>${E}\u00a0${E}`, `a${TWO}`],
  [`${E}x${E}${E}`, `${E}x${E}${E}`],
  [`<pre>${E}${E}${E}</pre>${E}${E}${E}`, `<pre>${E}${E}${E}</pre>${TWO}`],
  [`<pre>${E}${E}${E}`, `<pre>${TWO}`],
  ['<br>'.repeat(7), '<br>'.repeat(7)],
  ['a <br> <br/>'.padEnd(12 + 4 * 7, '<br>'), `a${'<br>'.repeat(7)}`],
])('long runs of empty lines in %j become short', (html, collapsed) =>
  expect(collapseComposerExcessiveEmptyBlocks(html)).toBe(collapsed),
);

// Two empty lines are set only where some already stand right before the footer, so a footer
// directly after text gets none. "Sent from Rome" isn't a footer, and the empty line above it
// stays single.
test.each([
  ['', ''],
  [COMPOSER_DEFAULT_HTML, TWO],
  [`${E}${E}${E}${FOOTER}`, `${TWO}${FOOTER}`],
  [`<p>Hello</p>${E}${FOOTER}`, `<p>Hello</p>${TWO}${FOOTER}`],
  [`<p>Hello</p>${FOOTER}`, `<p>Hello</p>${FOOTER}`],
  [`<p>Hello</p><br>${E} ${FOOTER}<p>PS</p>`, `<p>Hello</p>${TWO}${FOOTER}<p>PS</p>`],
  [`${E}<p>Sent from Rome</p>${FOOTER}`, `${E}<p>Sent from Rome</p>${FOOTER}`],
])('the empty lines before the footer in %j become two', (html, spaced) => {
  expect(normalizeComposerSignatureSpacing(html)).toBe(spaced);
  // The expected text may itself change on the next pass, so stability is demanded from the second
  // pass on.
  const once = normalizeComposerSignatureSpacing(spaced);
  expect(normalizeComposerSignatureSpacing(once)).toBe(once);
});

describe('what counts as written', () => {
  // Still has the footer's link but not the product name. The last row mentions that name in a
  // later paragraph, which must not turn the two into one footer.
  const changedFooter = FOOTER.replace('Vorlix&nbsp;Mail', 'my phone');
  // The first flag ignores signatures, the second counts them. An empty paragraph may hold
  // nothing, one line break or one zero-width space, so a paragraph with a non-breaking space, or
  // a bare line break, already counts as written.
  test.each([
    ['', false, false],
    [COMPOSER_DEFAULT_HTML, false, false],
    ['<html><body><p>\u200b</p></body></html>', false, false],
    [`${TWO}${FOOTER}`, false, true],
    [`${E}${E}${block('<p>Ann</p>')}`, false, true],
    [`${TWO}${FOOTER}${block(FOOTER)}`, false, true],
    ['<p>&nbsp;</p>', true, true],
    ['<br>', true, true],
    [`<p><img src="data:image/png;base64,AA=="></p>${FOOTER}`, true, true],
    [FOOTER.replace('</p>', ' and a letter</p>'), true, true],
    [`${changedFooter}<p>A letter about <a href="x">Vorlix Mail</a></p>`, true, true],
  ])('%j', (html, isMeaningful, isVisible) => {
    expect(hasComposerMeaningfulContent(html)).toBe(isMeaningful);
    expect(hasComposerVisibleContent(html)).toBe(isVisible);
  });
});

test('a signature is found, changed and removed by the comments around it', () => {
  const signed = insertComposerSignatureBlock('<p>Hi</p>', '<p>Ann</p>');
  expect(signed).toBe(`<p>Hi</p>${E}${E}${block('<p>Ann</p>')}`);
  expect(getComposerSignatureBlockContent(signed)).toBe('<p>Ann</p>');
  // The new signature contains "$&", which a replacement string would expand to the matched text.
  // It has to arrive literally, and the text after the block has to stay.
  expect(insertComposerSignatureBlock(`${signed}<p>PS</p>`, '$& <p>Bo</p>')).toBe(
    `<p>Hi</p>${E}${E}${block('$& <p>Bo</p>')}<p>PS</p>`,
  );
  expect(removeComposerSignatureBlock(`${signed}\n`)).toBe(`<p>Hi</p>${E}${E}`);
  expect(stripComposerSignatureArtifacts(`<p>Hi</p>${block(FOOTER)}${FOOTER}`)).toBe('<p>Hi</p>');
  // A start comment without its end is no signature, whereas a bare footer is one.
  expect([signed, FOOTER, '<p>Ann</p>', '<!--vm-signature-start-->'].map(hasComposerSignatureBlock)).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

// With signature comments, the text goes right before them and the empty lines above stay. With a
// bare footer, what stands above is dropped unless it has content, so the two empty lines vanish
// in the second row. An empty fragment leaves the letter as it is, or gives the default text if
// there is none.
test.each([
  [`${E}${block('S')}`, '<p>New</p>', `${E}<p>New</p>${block('S')}`],
  [`${TWO}${FOOTER}`, '<p>New</p>', `<p>New</p>${FOOTER}`],
  [`<p>Old</p>${FOOTER}<p>PS</p>`, '<p>New</p>', `<p>Old</p><p>New</p>${FOOTER}<p>PS</p>`],
  ['<p>Old</p>', '<html><p>New</p></html>', '<p>Old</p><p>New</p>'],
  [' ', '<p>New</p>', '<p>New</p>'],
  ['', ' ', COMPOSER_DEFAULT_HTML],
  ['<p>Old</p>', '', '<p>Old</p>'],
])('into %j, the text %j is inserted above the signature', (html, fragment, result) =>
  expect(insertHtmlBeforeComposerSignature(html, fragment)).toBe(result),
);

// Inside a line, a run of blanks becomes one, non-breaking if any of them was visible as such. At
// the start of a line the visible number stays: "&nbsp; &nbsp; b" shows four blanks and is sent
// with four. Code keeps its blanks, but paragraphs inside pre still get a zero margin.
test.each([
  ['a&nbsp;&nbsp;&NBSP;b  c \u00a0d\n e \n', 'a&nbsp;b c&nbsp;d\n e'],
  [
    '<p>if a:</p><p>&nbsp; &nbsp; b&nbsp; c</p><div>\u00a0\u00a0<b>&nbsp;d</b></div>e<br>&nbsp;&nbsp; f',
    '<p style="margin:0;">if a:</p><p style="margin:0;">&nbsp;&nbsp;&nbsp;&nbsp;b&nbsp;c</p><div>&nbsp;&nbsp;<b>&nbsp;d</b></div>e<br>&nbsp;&nbsp;&nbsp;f',
  ],
  ['<div>   a</div>\n  <b>b</b>&nbsp;&nbsp;c', '<div> a</div>\n <b>b</b>&nbsp;c'],
  ['<code>a  b</code>  c<code>  d', '<code>a  b</code> c<code> d'],
  [
    '<p>a</p><pre><p id="x">b  c</p></pre>',
    '<p style="margin:0;">a</p><pre><p id="x" style="margin:0;">b  c</p></pre>',
  ],
  ["<p style='margin : 4px'>a</p>", "<p style='margin:0;'>a</p>"],
  [
    '<p style="color:red;margin-top:4px" class="a">a</p><param>',
    '<p class="a" style="margin:0;color:red;">a</p><param>',
  ],
])('%j is sent as %j', (html, sent) => expect(prepareComposerMainHtmlForEmail(html)).toBe(sent));

// The double blank and the leading line feed would not survive the preparation that the main part
// goes through.
test('a quote is sent unchanged', () => {
  const quote = '\n<blockquote><p>a  b</p></blockquote>';
  expect(buildComposerDeliveryHtml('', quote)).toBe(quote);
  expect(buildComposerDeliveryHtml('<div>a</div>', quote)).toBe(`<div>a</div>${quote}`);
  expect(buildComposerDeliveryHtml('<div>a</div>', null)).toBe('<div>a</div>');
});

// Many pieces are unclosed or nearly match a pattern. A search that starts over at each of them
// would need work that grows with the square of the length.
test.each([
  ...[' ', '\n<br>', '<br', '<p>', '<p>&nbsp;', `${E} `, '<pre>', '<pre></pre >', '<code', '</pre', '<html>'],
  ...[
    '<p>sent from&nbsp;',
    FOOTER.slice(0, -20),
    `${FOOTER.slice(0, -4)}`,
    '&nbsp;',
    '<p style="margin',
    '</html>',
  ],
])('a long text made of %j takes no long time', (piece) => {
  // About 150,000 characters, such as 25,000 copies of "&nbsp;". The "x" separates the run from
  // the footer.
  const html = `<html>${piece.repeat(150_000 / piece.length)}x${FOOTER}`;
  const work = measureWork(() => {
    hasComposerMeaningfulContent(html);
    prepareComposerMainHtmlForEmail(html);
  });
  expect(work).toBeLessThan(1000);
});
