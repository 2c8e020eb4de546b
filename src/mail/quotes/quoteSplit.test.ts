/*
 * Checks how a message body is divided into the sender's text and the quote after it. Tables of
 * messages go through divideMobileQuotesHtml: some compare both parts exactly, some demand the
 * message back whole, and some look only at what landed on which side. Two further tests use
 * repetitive input of about a million characters and random broken markup, whose result is
 * compared with the tree that parse5 builds. The tests share only constants and small helpers, so
 * their order doesn't matter.
 */
import { type DefaultTreeAdapterTypes, parse } from 'parse5';
import { expect, test } from 'vitest';
import { createDice } from '@/testing/dice';
import { measureWork } from '@/testing/measureWork';
import { divideMobileQuotesHtml } from './quoteSplit';

/**
 * Stands after a quote as the sender's own text, which keeps that quote unfolded. It also fills a
 * style element, where the same words mustn't count as visible.
 */
const LONG = 'This paragraph is much longer than a name under a letter.';
/**
 * The address is a link, so the text comes in pieces between tags. The outline joins them into one
 * line, and the search between "On" and "wrote:" accepts inline tags but gives up at a block
 * element.
 */
const ATTRIBUTION =
  'On Tue, Mar 5, 2024 at 3:07 PM Ann &lt;<a href="mailto:a@b.example">a@b.example</a>&gt; wrote:';

/**
 * The type marks this as a quote without any attribution. A bare blockquote with neither an
 * attribution nor a marked frame around it counts as indented text of the sender.
 */
const QUOTE = '<blockquote type="cite">';

// Rows hold a name, the message, the expected text and the expected quote. The quote reaches to
// the end, including blank markup. Styles and a body tag that end before it are repeated in front
// of it, while later styles are already part of it. If nothing visible precedes the quote, the
// text gets an empty paragraph. In the plain text row, the div holds both parts, so its tag is
// opened again for the quote.
test.each<[string, string, string, string | undefined]>([
  ['nothing', '', '', undefined],
  ['no quote', '<p>a</p>', '<p>a</p>', undefined],
  [
    'a quote of a known class',
    '<p>a</p><div class="x gmail_quote"><div>b</div></div><br>&nbsp;',
    '<p>a</p>',
    '<div class="x gmail_quote"><div>b</div></div><br>&nbsp;',
  ],
  ['a quote alone', ` ${QUOTE}b</blockquote>`, '<p></p>', `${QUOTE}b</blockquote>`],
  [
    'the quote that ends the message',
    `${QUOTE}a</blockquote><p>${LONG}</p>${QUOTE}b<blockquote>c</blockquote></blockquote>`,
    `${QUOTE}a</blockquote><p>${LONG}</p>`,
    `${QUOTE}b<blockquote>c</blockquote></blockquote>`,
  ],
  [
    'a quote before a picture',
    `${QUOTE}a</blockquote><img src=b>`,
    `${QUOTE}a</blockquote><img src=b>`,
    undefined,
  ],
  [
    'a quote that styles follow',
    `${QUOTE}a</blockquote><style>${LONG}</style>&nbsp;`,
    '<p></p>',
    `${QUOTE}a</blockquote><style>${LONG}</style>&nbsp;`,
  ],
  ['a quote that nothing closes', `a${QUOTE}b<p>c`, 'a', `${QUOTE}b<p>c`],
  [
    'the styles of the message',
    `<style>p{}</style>a${QUOTE}b`,
    '<style>p{}</style>a',
    `<style>p{}</style>\n${QUOTE}b`,
  ],
  [
    'the colours of the message',
    `<body bgcolor="#000" text="#fff">a${QUOTE}b`,
    '<body bgcolor="#000" text="#fff">a',
    `<body bgcolor="#000" text="#fff">\n${QUOTE}b`,
  ],
  [
    'an attribution',
    `<p>a</p><div> ${ATTRIBUTION}<br>&gt; b</div>`,
    '<p>a</p>',
    `<div> ${ATTRIBUTION}<br>&gt; b</div>`,
  ],
  [
    'an attribution in plain text',
    `<div style="white-space: pre-wrap;">Hi On\n\n${ATTRIBUTION}\n&gt; b</div>`,
    '<div style="white-space: pre-wrap;">Hi On',
    `<div style="white-space: pre-wrap;">${ATTRIBUTION}\n&gt; b</div>`,
  ],
  [
    'an attribution across paragraphs',
    '<p>On Monday</p><p>Ann wrote: b</p>',
    '<p>On Monday</p><p>Ann wrote: b</p>',
    undefined,
  ],
  [
    'an attribution that is too long',
    `\nOn ${'x'.repeat(301)}wrote:`,
    `\nOn ${'x'.repeat(301)}wrote:`,
    undefined,
  ],
  ['a sentence', 'He said: On Monday she wrote: yes', 'He said: On Monday she wrote: yes', undefined],
])('divides %s', (_, html, main, blockquote) => {
  // toEqual ignores properties that are undefined, so a row without a quote also matches a result
  // that has no blockquote key.
  expect(divideMobileQuotesHtml(html)).toEqual({ html: main, blockquote });
});

/** A reply with a quote in Gmail's markup. */
const GMAIL = (answers: string) =>
  `<div>Hi</div><div class="gmail_quote"><div class="gmail_attr">${ATTRIBUTION}</div>${answers}</div>`;

// These messages must come back whole. An answer after a quote moves the end of the sender's text
// behind that quote, and only quotes starting at or after this end are folded. In the list, a
// blank line keeps "for the boat:" from being joined to the line with the date; in the sentence
// above a name, the full stop after 15:07 does.
test.each([
  [
    'a sentence with "On" and "wrote:"',
    '<p>Hello!</p><p>On Friday I met Jonas. He wrote: the offer ends tonight</p>',
  ],
  ['an answer below a quote', `<p>${ATTRIBUTION}</p><blockquote>Coffee?</blockquote><p>Yes!</p>`],
  ['an answer below plain lines', `<div>${ATTRIBUTION}\n&gt; Coffee?\n\nYes!</div>`],
  ['an answer between quotes', GMAIL('<blockquote>One?</blockquote><div>Yes.</div>')],
  [
    'the text of a forwarded message',
    '<p>FYI</p><div class="gmail_quote">---------- Forwarded<p>Text</p></div>',
  ],
  ['an original without any mark', `<p>Yes!</p><p>${ATTRIBUTION}</p><p>Coffee?</p>`],
  ['an answer behind a quote that its frame ends', '<div><blockquote>One?</div><p>Yes.</p>'],
  ['a digest', `<pre>${ATTRIBUTION}\nFirst\n\n${ATTRIBUTION}\nSecond</pre>`],
  ['a list with a time above it', 'On 5.3.2024 at 15:07 we need\n\nfor the boat:\n&gt; ropes'],
  ['a sentence above a name', 'We met on 5.3.2024 at 15:07.\nAnn:\n&gt; Yes'],
  ['a menu', '<p>More of us:</p><p>&gt; Shop</p><p>&gt; Help</p>'],
  ['a name below a quote', '<p>a</p><blockquote type="cite">b</blockquote><p>Ann</p>'],
])('shows %s', (_, html) => expect(divideMobileQuotesHtml(html)).toEqual({ html }));

// In the second row only "Two?" folds, because "Yes." is an answer to the first quote. The French
// attribution is wrapped: "écrit :" has the colon, and one line break above it stands the line
// with date and time. In the last row the picture of width 1 isn't content, so it can't hold the
// quote open.
test.each([
  [GMAIL('<blockquote>One?</blockquote>'), 'Hi'],
  [GMAIL('<blockquote>One?</blockquote><div>Yes.</div><blockquote>Two?</blockquote>'), 'Yes.'],
  [`Yes.<br>${ATTRIBUTION}<br>&gt; <b>One?</b> Or<br>&gt;&gt; two<br><br>`, 'Yes.'],
  ['Gern!\n\nAm 05.03.24 um 15:07 schrieb Ann:\n&gt; Um sechs?\n&gt;\n', 'Gern!'],
  ['Oui !\n\nLe mar. 5 mars 2024 à 15:07, Ann &lt;a@b.example&gt; a\nécrit :\n\n&gt; Six heures ?', 'Oui !'],
  ['はい\r\n\r\n2024年3月5日(火) 15:07 Ann &lt;a@b.example&gt;:\r\n&gt; 明日は？', 'はい'],
  [
    'כן<div class="gmail_quote"><div>‫בתאריך 5 במרץ 2024 מאת ‪Ann‬‏&gt;:‬<br></div><blockquote>?</blockquote></div>',
    'כן',
  ],
  [`<p>Hi</p>${QUOTE}a<img src=b></blockquote><img src="https://a.example/b" width="1">`, 'Hi'],
])('folds a quote at the end: %s', (html, lastWords) => {
  const { html: main, blockquote } = divideMobileQuotesHtml(html);
  expect(main.replace(/<[^>]*>/g, '')).toMatch(new RegExp(`${lastWords}$`));
  // Nothing may be lost or doubled. Blanks are left out because both parts are trimmed. This works
  // only for rows without styles, body attributes or a tag that is opened again, as those are
  // copied into the quote.
  expect((main + blockquote).replace(/\s/g, '')).toBe(html.replace(/\s/g, ''));
});

/**
 * The escaped bracket before the address matters: together with a date, it makes a line that ends
 * with a colon an attribution in any language.
 */
const PERSON = 'Ann &lt;<a href="mailto:a@b.example">a@b.example</a>&gt;';
/**
 * Four labels, where three are enough for the head of a forwarded message. Only the labels are
 * counted, so the same value serves for all.
 */
const HEAD_LINES = ['From', 'Date', 'To', 'Subject'].map((name) => `<b>${name}:</b> ${PERSON}`);

/** Forwarded messages as different programs write them, and indented texts. */
test.each([
  `FYI<div><br>${QUOTE}<div>Begin forwarded message:</div><br>${HEAD_LINES.map((line) => `<div>${line}</div>`).join('')}<br><div>The text</div></blockquote></div>`,
  `<div dir="ltr">FYI<br><br>Begin forwarded message:<br><br></div>${QUOTE}<div dir="ltr">${HEAD_LINES.join('<br>')}<br><br></div></blockquote>${QUOTE}<div dir="ltr">The text</div></blockquote>`,
  `FYI<div class="gmail_quote"><div class="gmail_attr">---------- Forwarded message ---------<br>${HEAD_LINES.join('<br>')}</div>The text: <blockquote>4711</blockquote></div>`,
  `FYI<br>============ Forwarded message ============<br>${HEAD_LINES.join('<br>')}<br>${QUOTE}The text</blockquote>`,
  'The code for the door:<blockquote style="margin:0 0 0 40px;border:none;padding:0">4711</blockquote>',
  '<p>Friday 5.3.2024, 15:07:</p><blockquote>Bring the ropes.</blockquote>',
  '<blockquote>Be yourself; everyone else is already taken.</blockquote>',
])('shows forwarded and indented texts: %s', (html) =>
  expect(divideMobileQuotesHtml(html)).toEqual({ html }),
);

// Two labels are too few for a head, so the announcement itself must be recognised. The French row
// needs its character references decoded first, and the Japanese one ends with a full-width colon.
test.each([
  ['Begin forwarded message:', 'From', 'Subject'],
  ['Anfang der weitergeleiteten Nachricht:', 'Von', 'Betreff'],
  ['Début du message r&eacute;exp&eacute;di&eacute;&nbsp;:', 'De', 'Objet'],
  ['Začátek přeposílané zprávy:', 'Od', 'Předmět'],
  ['Начало переадресованного сообщения:', 'От', 'Тема'],
  ['転送されたメッセージ：', '差出人', '件名'],
])('shows a forwarded message with only two lines below %j', (line, from, subject) => {
  const head = `<b>${from}: </b>${PERSON}<br><b>${subject}: </b>Six<br><br>`;
  // The announcement stands inside the blockquote or above it. In the second form the text has a
  // blockquote of its own, which is shown because it directly follows a forwarded one.
  for (const html of [
    `FYI<div><br>${QUOTE}<div>${line}</div><br><div>${head}</div><div>The text</div></blockquote></div>`,
    `<div dir="ltr">FYI<br><br>${line}<br><br></div>${QUOTE}<div dir="ltr">${head}</div></blockquote>${QUOTE}<div>The text</div></blockquote>`,
  ])
    expect(divideMobileQuotesHtml(html)).toEqual({ html });
});

/** Replies as different programs write them. */
test.each([
  `Yes!<div><br>${QUOTE}<div>On 5 Mar 2024, at 15:07, ${PERSON} wrote:</div><br><div>Name: Ann<br>Town: Oslo<br>At: six</div></blockquote></div>`,
  `<div dir="ltr">Yes!</div>${QUOTE}On 5 Mar 2024, at 15:07, ${PERSON} wrote:<br><br></blockquote>${QUOTE}Six?</blockquote>`,
  `<div>Yes!</div><div>05.03.2024, 15:07, "Ann" ${PERSON}:</div><blockquote><p>Six?</p></blockquote>`,
  `<p>Yes!</p><blockquote>Вторник, 5 марта 2024, 15:07 +03:00 от ${PERSON}:<br><div>Six?</div></blockquote>`,
  `<p>Yes!</p><div class="moz-cite-prefix">Am 05.03.24 um 15:07 schrieb Ann:<br></div><blockquote type="cite" cite="mid:1@b.example">Six?</blockquote>`,
  `<p>Yes!</p><p>On Tuesday Ann wrote:</p><blockquote>Six?</blockquote>`,
  `<p>Yes!</p>${QUOTE}Look: <blockquote>4711</blockquote> and more</blockquote>`,
])('folds the answered message: %s', (html) => {
  const { html: main, blockquote } = divideMobileQuotesHtml(html);
  expect(main).toContain('Yes!');
  // The attribution isn't checked, as it may stay in the main text when it stands above the
  // blockquote.
  expect(main).not.toMatch(/Six\?|six|4711/);
  expect(blockquote).toMatch(/Six\?|six|4711/);
});

/**
 * The earlier message that some rows below repeat, with other tags or as plain text.
 */
const ASKED = '<div><p>Shall we meet at six &amp; eat?</p><p>Ann</p></div>';
const HEAD = '<b>From:</b> Ann &lt;a@b.example&gt;<br>\n<b>Sent:</b> 5 March<br><b>Subject:</b> Six';
const WORD = "<div style='border:none;border-top:solid #E1E1E1 1.0pt'>";

// The second value is how the quote must begin, or undefined if nothing may fold. An added "At
// eight." is enough to prevent folding.
test.each([
  [
    `<div class=x><p>Yes.</p>${WORD}<p>${HEAD}</p></div><p>Shall we meet<br>at six &amp; eat?</p><p>Ann</p></div>`,
    WORD,
  ],
  [`<p>Yes.</p><hr><div>${HEAD}</div>${ASKED}`, '<hr>'],
  [
    'Yes.\n\n-----Original Message-----\nFrom: Ann\nSent: Monday 3:07 PM\n\nShall we meet at six &amp; eat?\n\nAnn\n',
    '-----Original',
  ],
  [
    `<p>Yes.</p><hr><div>${HEAD}</div><p>Shall we meet at six &amp; eat?</p><p>At eight.</p><p>Ann</p>`,
    undefined,
  ],
  [`<p>FYI</p>---------- Forwarded message ---------<br>${HEAD}<br>${ASKED}`, undefined],
  [`<p>Yes.</p>${ASKED}`, undefined],
  [`<p>Yes.</p><hr><p>I will bring some bread: that is all.</p>${ASKED}`, undefined],
])('folds an unmarked quote only if its text is unchanged: %s', (html, start) => {
  const { blockquote } = divideMobileQuotesHtml(html, undefined, () => ['<p>Hello</p>', ASKED]);
  // Without an expected start, slice would return the whole quote, so this passes only if there is
  // none.
  expect(blockquote?.slice(0, start?.length)).toBe(start);
  // Without earlier messages the same input stays whole, which shows that the fold rests on the
  // comparison.
  expect(divideMobileQuotesHtml(html)).toEqual({ html });
});

test.each([
  '<blockquote>',
  '<div class=gmail_quote>',
  '<div class=gmail_quote>a</div>',
  '</div>',
  '<p>On wrote:',
  '<blockquote></blockquote>',
  '<blockquote>a</blockquote><img>',
  '\nOn ',
  '<p>On ',
  '\n',
  '&nbsp;',
  '<div ',
  '-----a',
])('divides a long message of %j quickly', (piece) => {
  // repeat drops the fraction: 12 characters give 83,333 copies. At this length, restarting a
  // search at each character would take about a trillion steps, a single pass about a million.
  const html = piece.repeat(1_000_000 / piece.length);
  // A picture at the end counts as the sender's own, so no marked quote can follow it and the
  // search among earlier messages gets its turn. It is offered the same huge text.
  const divide = () => divideMobileQuotesHtml(`${html}<hr><img>`, undefined, () => [html]);
  expect(measureWork(divide)).toBeLessThan(2000);
});

/**
 * Browsers repair these in different ways: a paragraph ends at the next block, and a cell outside
 * a table is dropped.
 */
const TAGS = ['blockquote', 'div', 'section', 'ul', 'li', 'table', 'td', 'tr', 'p', 'pre', 'h1', 'b', 'form'];
/**
 * Repeated entries take more of the 35 places: "word" has four, the marked blockquote two.
 */
const PIECES = [
  ...TAGS.flatMap((tag) => [`<${tag}>`, `</${tag}>`]),
  ...[QUOTE, QUOTE, '</blockquote>', '<div class="gmail_quote">', '<br>', 'word', 'word', 'word', 'word'],
];

/** The words that a browser shows outside of all quotes. */
function findOwnWords(node: DefaultTreeAdapterTypes.Node): string[] {
  if (node.nodeName === '#text' && 'value' in node) return node.value.match(/word\d+;/g) ?? [];
  const isMarked = 'attrs' in node && node.attrs.some(({ value }) => value === 'gmail_quote');
  // Stops at any blockquote, even a bare one that the division may show as indented text, so words
  // inside aren't checked.
  if (isMarked || node.nodeName === 'blockquote' || !('childNodes' in node)) return [];
  return node.childNodes.flatMap(findOwnWords);
}

// The check goes one way: the sender's words must stay in the main text, but quoted words may stay
// there too.
test('the quote contains no word of the sender, even if the markup is broken', () => {
  const dice = createDice(20);
  // Messages without a quote are skipped, so this count keeps the test from passing when hardly
  // anything folds. More than 1000 of 20,000 must.
  let folded = 0;
  for (let count = 0; count < 20_000; count++) {
    const pieces = Array.from({ length: 3 + Math.floor(12 * dice.roll()) }, (_, place) => {
      const piece = dice.pick(PIECES);
      // The place makes each word unique, and the semicolon keeps "word1;" from being found in
      // "word12;".
      return piece === 'word' ? `word${place};` : piece;
    });
    const html = pieces.join('');
    const { html: main, blockquote } = divideMobileQuotesHtml(html);
    if (blockquote === undefined) continue;
    folded++;
    // The doctype avoids quirks mode, in which a table wouldn't close an open paragraph.
    const lost = findOwnWords(parse(`<!doctype html><body>${html}`)).filter((word) => !main.includes(word));
    expect(lost, html).toEqual([]);
  }
  expect(folded).toBeGreaterThan(1000);
});
