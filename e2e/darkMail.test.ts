/*
 * Checks how a letter designed for white paper looks on a dark screen. The tests build its page
 * with `buildThemedEmailWebViewHtml`, load it into an empty browser page and compare computed
 * colours, so they see the result of styles and scripts together. Colours can change after
 * loading, once a script has run or a picture has arrived, and for that reason many checks poll.
 * The same few values come back throughout: `rgb(234, 235, 237)` is light text for the dark
 * screen, a fully transparent ground lets the screen show through, and `rgb(34, 34, 34)` is a
 * sender's `#222` left as it was.
 */
import { expect, test } from 'vitest';
import { escapeHtml } from '@/html/escapeHtml';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { darkColors, lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/**
 * A background repeats unless told otherwise, so this one covers its whole box.
 */
const PICTURE = 'url(data:image/gif;base64,R0lGODlhAQABAAAAACw=)';
/**
 * Ends with `no-repeat`, so that each use can add a place and a size: ` right` puts it beside the
 * words, ` 0 0/300px 80px` fills a box of that size.
 */
const ARROW = 'url(data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7) no-repeat';
/**
 * One letter with many cases, each found by its id. The colours of a box and of the words in it
 * are chosen together, because what happens to the words depends on the ground below them.
 */
const LETTER = `<body background="paper.gif">
<p id="plain" style="color:#000">black</p>
<div style="background:#fff;border:1px solid #000" id="paper"><p id="onPaper" style="color:#111">black on white</p></div>
<div style="background:#fff3b0" id="yellow"><p id="onYellow" style="color:#000">black on yellow</p><i id="label" style="background:#fff">label</i></div>
<a id="button" style="background:#2b6;border:9px solid #2b6;border-left-color:#f60;border-bottom-width:0">button</a>
<img id="missing" src="https://a.example/a.png" alt="A picture" style="color:#333">
<div style="background:#003080"><p id="onBlue" style="color:#fff">white on blue</p></div>
<div style="background:${PICTURE}"><p id="onPicture" style="color:#111">on a picture</p></div>
<div style="color:#222">around<div style="background:${PICTURE}"><p id="withinDark">dark on a picture</p></div></div>
<div style="background:${PICTURE}"><p id="plainOnPicture">without a colour on a picture</p></div>
<p style="background:${ARROW} right" id="besideArrow">beside an arrow</p>
<div style="background:${ARROW} 0 0/300px 80px;width:300px;height:80px"><p id="onPhoto" style="color:#222">on a photograph</p></div>
<div style="background:rgba(255,255,255,0.3)" id="veil"><a id="link" href="https://a.example" style="color:#400">link</a></div>`;

test('a message for white paper is readable in the dark, also in parts that load later', async () => {
  const page = await openPage('about:blank');
  // The order counts: dark values replace the light ones, and a name that only the light set has
  // keeps its light value.
  const colors = { ...lightColors, ...darkColors };
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html: LETTER, isDark: true }));
  // The function given to `evaluate` runs in the page and can't see variables of the test, so the
  // property is passed as an argument.
  const getColor = (id: string, property = 'color') =>
    page
      .locator(`#${id}`)
      .evaluate((element, name) => getComputedStyle(element).getPropertyValue(name), property);

  await expect.poll(() => getColor('plain')).toBe('rgb(234, 235, 237)');
  // White paper turns transparent, while the yellow box below keeps its hue as a dark tone.
  expect(await getColor('paper', 'background-color')).toBe('rgba(0, 0, 0, 0)');
  expect(await getColor('paper', 'border-top-color')).toBe('rgb(55, 55, 55)');
  expect(await getColor('onPaper')).toBe('rgb(234, 235, 237)');
  expect(await getColor('yellow', 'background-color')).toBe('rgb(95, 92, 73)');
  expect(await getColor('onYellow')).toBe('rgb(234, 235, 237)');
  // The white label lies on yellow. If it were cleared like the paper, the yellow would show
  // through, so it gets a dark ground of its own.
  expect(await getColor('label', 'background-color')).toBe('rgb(33, 33, 33)');
  // The button's border and ground began as the same `#2b6` and must stay equal, or an edge would
  // appear around it.
  expect(await getColor('button', 'border-top-color')).toBe(await getColor('button', 'background-color'));
  expect(await getColor('button', 'border-left-color')).toBe('rgb(255, 171, 115)');
  expect(await getColor('missing')).toBe('rgb(234, 235, 237)');
  expect(await getColor('onBlue')).toBe('rgb(255, 255, 255)');
  // On a picture the words keep the sender's `#111`, since the picture isn't darkened either. The
  // next two cases do the same with an inherited colour and with none, which gives black.
  expect(await getColor('onPicture')).toBe('rgb(17, 17, 17)');
  expect(await getColor('withinDark')).toBe('rgb(34, 34, 34)');
  expect(await getColor('plainOnPicture')).toBe('rgb(0, 0, 0)');
  // This picture stands only at the right edge, so the words beside it are on the dark screen and
  // become light.
  expect(await getColor('besideArrow')).toBe('rgb(234, 235, 237)');
  await expect.poll(() => getColor('onPhoto')).toBe('rgb(34, 34, 34)');
  expect(await getColor('veil', 'background-color')).toBe('rgba(255, 255, 255, 0.3)');

  const changes = await page.evaluate(async () => {
    document
      .querySelector('#plain')!
      .insertAdjacentHTML('afterend', '<p id="late" style="color:#000">late</p>');
    let changes = 0;
    // Starts in the same step as the insertion, before a reaction to it can run. Only attributes
    // are watched, so the insertion itself isn't counted.
    new MutationObserver((records) => (changes += records.length)).observe(document, {
      attributes: true,
      subtree: true,
    });
    // Ten frames give a loop time to show itself: a repaint that set off the next one would raise
    // the count above one.
    for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame);
    return changes;
  });
  expect(await getColor('late')).toBe('rgb(234, 235, 237)');
  // The late element is repainted once, and no endless loop follows.
  expect(changes).toBe(1);
});

test('in the dark the grey margin of a newsletter takes the colour of the screen, and a grey box inside stays', async () => {
  const page = await openPage('about:blank');
  const colors = { ...lightColors, ...darkColors };
  // Table and body have slightly different greys, and a hidden text stands before the table. The
  // same grey `#f4f4f7` occurs three times: as the margin, in the foot outside the white paper,
  // and in a box on the paper.
  const html = `<body style="background:#f4f4f7"><i style="display:none">News</i>
    <table id="around" bgcolor="#f2f4f6"><tr><td>
      <div id="paper" style="background:#fff">News<div id="box" style="background:#f4f4f7">€24</div></div>
      <div id="foot" style="background:#f4f4f7">Unsubscribe</div></td></tr></table>`;
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true }));
  const grounds = ['around', 'paper', 'box', 'foot'].map((id) =>
    page.locator(`#${id}`).evaluate((element) => getComputedStyle(element).backgroundColor),
  );
  const clear = 'rgba(0, 0, 0, 0)';
  // Margin, paper and foot are cleared to the colour of the screen. Only the box keeps a visible
  // grey, because there it sets something apart from the paper.
  expect(await Promise.all(grounds)).toEqual([clear, clear, 'rgb(63, 63, 63)', clear]);

  // Here the body alone is grey and the table is the paper. The tags left open are closed by the
  // browser's parser.
  const single = `<body bgcolor="#f4f4f7"><table bgcolor="#fff"><tr><td><div id="box" style="background:#f4f4f7">€24`;
  const other = await openPage('about:blank');
  await other.setContent(buildThemedEmailWebViewHtml({ colors, html: single, isDark: true }));
  const box = other.locator('#box').evaluate((element) => getComputedStyle(element).backgroundColor);
  expect(await box).toBe('rgb(63, 63, 63)');
});

test('in the dark a quote has its own colour of text and line, whatever its sender chose', async () => {
  const page = await openPage('about:blank');
  const colors = { ...lightColors, ...darkColors };
  const html =
    '<blockquote style="border-left:1px solid #ccc">On Sunday<p style="color:#000">Are you coming?</p>';
  // The quote's text colour comes from these options and wins over the black that the sender gave
  // the paragraph. The grey line is replaced as well.
  const options = { blockquote: true, textColor: colors.textSecondary };
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true, options }));
  const read = (name: string, property: string) =>
    page
      .locator(name)
      .evaluate((element, property) => getComputedStyle(element).getPropertyValue(property), property);
  await expect.poll(() => read('p', 'color')).toBe('rgb(170, 170, 170)');
  expect(await read('blockquote', 'color')).toBe('rgb(170, 170, 170)');
  expect(await read('blockquote', 'border-left-color')).toBe('rgb(95, 124, 255)');
});

const PAINT = 'url(data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7)';
/**
 * This address contains double quotes, which would end a `style` attribute early. That is why the
 * boxes below are built with `escapeHtml`.
 */
const DRAWING = `url('data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')`;
/**
 * All boxes measure 300 by 200 pixels, and the cases count on it. With 60px of padding, words
 * begin below a strip 40px high.
 */
const ROOM = 'width:300px;height:200px;margin:0';
/**
 * Name, background, further style, and whether the words lie on a picture. In the corner case the
 * picture is 150 by 100 pixels, covering 140 to 290 across and 100 to 200 down, while the words
 * end 30 pixels from the top: not on it. A gradient over the whole box counts as a picture, but
 * one drawn as a line of 3px at the bottom doesn't reach the words.
 */
const PARTS = [
  ['a strip at the top', `${PAINT} no-repeat top/100% 40px`, 'padding-top:60px', false],
  ['words on that strip', `${PAINT} no-repeat top/100% 40px`, '', true],
  ['a strip that is repeated', `${PAINT} repeat-x top/40px 40px`, 'padding-top:60px', false],
  ['a picture at the right', `${PAINT} no-repeat right/30% 100%`, '', false],
  ['a picture that fits into its box', `${PAINT} no-repeat left top/contain`, 'padding-left:210px', false],
  ['words on that picture', `${PAINT} no-repeat left top/contain`, '', true],
  ['a picture in the corner', `${PAINT} no-repeat calc(100% - 10px) 100%/50% 50%`, '', false],
  ['a picture that never loads', 'url(https://a.example/never.png) center/cover', '', false],
  ['a gradient', 'linear-gradient(#fff,#eee)', '', true],
  ['a line drawn by a gradient', 'linear-gradient(#f90,rgb(9,9,9)) no-repeat bottom/100% 3px', '', false],
  ['pictures at both sides', `${PAINT} no-repeat left/9px, ${PAINT} no-repeat right/9px`, '', false],
  ['words on the second picture', `${PAINT} no-repeat right/9px, ${PAINT} no-repeat left/cover`, '', true],
  ['a drawing', `${DRAWING} no-repeat right`, '', false],
] as const;

test('in the dark words keep their colour only on a picture, not below, beside or without it', async () => {
  const page = await openPage('about:blank');
  // The index in the id ties each box to its entry. The fixed height of 30px makes the area of the
  // words independent of the font.
  const boxes = PARTS.map(
    ([, background, padding], index) =>
      `<div style="${escapeHtml(`${ROOM};background:${background};${padding}`)}"><span id="w${index}" style="color:#222;display:inline-block;height:30px">Words</span></div>`,
  );
  // The heading fills exactly the 150px of the picture, so the paragraph begins where the picture
  // ends, within the same box.
  const title = `<div style="${ROOM};background:${PAINT} no-repeat top/100% 150px">
    <h1 style="margin:0;height:150px">Spring</h1><p id="below" style="margin:0">Below the picture</p></div>`;
  const colors = { ...lightColors, ...darkColors };
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html: boxes.join('') + title, isDark: true }));
  const read = (selector: string) =>
    page.locator(selector).evaluate((words) => getComputedStyle(words).color);
  const readAll = async () => {
    const found = await Promise.all(PARTS.map((_, index) => read(`#w${index}`)));
    // The name goes along with the result, so that a failed comparison tells which case is wrong.
    return found.map((color, index) => [PARTS[index]![0], color === 'rgb(34, 34, 34)']);
  };
  await expect.poll(readAll).toEqual(PARTS.map(([name, , , isOnPicture]) => [name, isOnPicture]));
  await expect.poll(() => read('h1')).toBe('rgb(0, 0, 0)');
  expect(await read('#below')).toBe('rgb(234, 235, 237)');
});

test('in the dark colours in newer notations are adapted too', async () => {
  const page = await openPage('about:blank');
  const black = ['oklch(0.2 0 0)', 'lab(10 0 0)', 'color(srgb 0.1 0.1 0.1)', 'oklab(0.2 0 0 / 0.9)'];
  const html = `${black.map((color) => `<p style="color:${color}">Words</p>`).join('')}
    <div style="background:oklch(1 0 0)"><p style="color:#111">Words</p></div>
    <div style="background:color(srgb 0 0.1 0.4)"><b style="color:oklch(1 0 0)">Words</b></div>`;
  const colors = { ...lightColors, ...darkColors };
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true }));
  const read = (selector: string, property: 'color' | 'backgroundColor') =>
    page
      .locator(selector)
      .evaluateAll(
        (elements, property) => elements.map((element) => getComputedStyle(element)[property]),
        property,
      );
  // Five paragraphs: the four dark notations, and the `#111` one on white paper that is itself
  // written as `oklch`.
  await expect.poll(() => read('p', 'color')).toEqual(Array(5).fill('rgb(234, 235, 237)'));
  // White on dark blue is readable already, so it stays as it is, even in its notation.
  expect(await read('b', 'color')).toEqual(['oklch(1 0 0)']);
  expect(await read('div > *, div', 'backgroundColor')).toContain('rgba(0, 0, 0, 0)');
});

test('in the dark text on white paper is dark again when a picture above it has loaded', async () => {
  const page = await openPage('about:blank');
  // The function given to a promise runs at once, so the real `deliver` is in place before the
  // route can need it.
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => (deliver = resolve));
  await page.route('https://a.example/strip.gif', async (route) => {
    await delivery;
    // The slice cuts off the 24 characters up to the comma of the data address and the quote and
    // bracket at its end, which leaves the bare drawing.
    await route.fulfill({ contentType: 'image/svg+xml', body: decodeURIComponent(DRAWING.slice(24, -2)) });
  });
  const colors = { ...lightColors, ...darkColors };
  const html = `<div style="background:#fff url(https://a.example/strip.gif) repeat-x top/40px 150px">
    <h1 style="margin:0;height:150px">Spring</h1><div><p style="margin:0;color:#222">Below the picture`;
  // By default this would wait for the page to load, and so for the picture that is held back
  // until `deliver` is called: the test would hang.
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true }), { waitUntil: 'commit' });
  const readColor = () => page.locator('p').evaluate((text) => getComputedStyle(text).color);
  await expect.poll(readColor).toBe('rgb(234, 235, 237)');
  deliver();
  // The paragraph begins below the 150px of the strip, on the white of the same box. With the
  // picture there, that white counts again, and light words on it could not be read.
  await expect.poll(readColor).toBe('rgb(34, 34, 34)');
});

// In the first case the colour is read from the list item, since the number takes its colour from
// there and not from the paragraph inside. On the green label the default black is readable and
// stays. A veil of 30% white leaves the dark screen dark, so the grey words on it have to become
// light.
test.each([
  ['the numbers of a list', '<ol><li id="words"><p>First of all</p></ol>', 'rgb(234, 235, 237)'],
  ['dark words on a green label', 'New: <b id="words" style="background:#2a4">sale</b>', 'rgb(0, 0, 0)'],
  [
    'words on a tinted box',
    '<p id="words" style="background:rgba(255,255,255,0.3);color:#888">Terms',
    'rgb(234, 235, 237)',
  ],
])('in the dark %s are readable', async (_, html, color) => {
  const page = await openPage('about:blank');
  const colors = { ...lightColors, ...darkColors };
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true }));
  const readColor = () => page.locator('#words').evaluate((words) => getComputedStyle(words).color);
  await expect.poll(readColor).toBe(color);
});

test('in the dark a large first letter has the colour of its text', async () => {
  const page = await openPage('about:blank');
  const colors = { ...lightColors, ...darkColors };
  // The first letter has a colour of its own, given by a rule inside a media query. A style set on
  // the paragraph wouldn't override it, so the rule itself has to be dealt with, and its size of
  // 50px must survive.
  const html = `<style>@media screen { p::first-letter { font-size: 50px; color: #111 } }</style><p>Once upon a time`;
  await page.setContent(buildThemedEmailWebViewHtml({ colors, html, isDark: true }));
  const readLetter = () =>
    page.locator('p').evaluate((text) => {
      // The first letter is no element that a locator could find. Its style is read through the
      // paragraph, with the second argument.
      const { color, fontSize } = getComputedStyle(text, '::first-letter');
      return [color, fontSize];
    });
  await expect.poll(readLetter).toEqual(['rgb(234, 235, 237)', '50px']);
});
