/*
 * Types, pastes and taps in the message editor, which runs in a frame of its own, and compares the
 * HTML that the composer receives. `startWriting` gives each test a focused, empty letter, and
 * `expectText` polls the composer's copy, since it arrives some time after the keystroke. That
 * copy is cut off at the signature's marker, so the tests can tell the user's text from the
 * signature. What the composer can't show, such as the caret, the focus or the quote, is checked
 * inside the frame.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { countWork } from '../countWork';
import { paste, pastePhoto } from '../paste';
import { openGallery } from './openGallery';

/** Taps into the empty text, which focuses the editor. */
async function startWriting() {
  const page = await openGallery('editor');
  const editor = page.frameLocator('iframe').getByRole('textbox', { name: 'Message' });
  // The name is part of the signature. Once it is there, the editor has loaded and can take a tap.
  await editor.getByText('Bob').waitFor();
  await editor.tap({ position: { x: 200, y: 300 } });
  return { page, editor, keyboard: page.keyboard };
}

/** Checks the text that the composer receives, without the signature and the empty lines above it. */
const expectText = (page: Page) =>
  expect.poll(async () =>
    (await page.getByTestId('html').textContent())!
      .replace(/\s*(<p><br><\/p>\s*)*<!--vm-signature.*/s, '')
      .replaceAll('&nbsp;', ' '),
  );

const writeLink = (target: string, text: string) =>
  `<a href="${target}" style="color:#5383EC;text-decoration:underline;">${text}</a>`;

test('paragraphs, emphasis and addresses arrive as they are typed, and can be undone', async () => {
  const { page, keyboard } = await startWriting();
  await keyboard.type('Hello Ann,');
  await keyboard.press('Enter');
  await keyboard.type('mail ann@example.co');
  await keyboard.type('m or ');
  await keyboard.press('Control+b');
  await keyboard.type('call');
  await keyboard.press('Enter');
  const mail = `mail ${writeLink('mailto:ann@example.com', 'ann@example.com')}`;
  // Enter keeps bold switched on, so the new, empty paragraph has a `<b>` around its line break.
  // Control+b below switches it off before the next text.
  await expectText(page).toBe(`<p>Hello Ann,</p><p>${mail} or <b>call</b></p><p><b><br></b></p>`);

  await keyboard.press('Control+b');
  await keyboard.type('שלום 🙂');
  // The direction is set for this paragraph alone, because its text is Hebrew.
  await expectText(page).toBe(`<p>Hello Ann,</p><p>${mail} or <b>call</b></p><p dir="rtl">שלום 🙂</p>`);

  for (let step = 0; step < 12; step++) await keyboard.press('Control+z');
  await expectText(page).toBe('');
  // Text that looks like JSON must arrive as the characters that were typed.
  await keyboard.type('{"type":"focus"}');
  await expectText(page).toBe('<p>{"type":"focus"}</p>');
});

test('a link whose address is corrected leads where it says, or nowhere', async () => {
  const { page, keyboard } = await startWriting();
  const goBack = async (steps: number) => {
    for (let step = 0; step < steps; step++) await keyboard.press('ArrowLeft');
  };
  await keyboard.type('ann@example.co ');
  // Twelve steps to the left put the caret right behind `ann`. The `a` typed there has to change
  // the target along with the text.
  await goBack('@example.co '.length);
  await keyboard.type('a');
  await expectText(page).toBe(`<p>${writeLink('mailto:anna@example.co', 'anna@example.co')} </p>`);
  await keyboard.press('End');
  await goBack(1);
  await keyboard.type('m');
  await expectText(page).toBe('<p>anna@example.com </p>');
});

test('the last address becomes a link when the user leaves the text, and stays plain after an undo', async () => {
  const { page, editor, keyboard } = await startWriting();
  const press = async (name: 'Focus' | 'Blur') => {
    await page.getByRole('button', { name }).click();
    // Waits until the frame's document has really gained or lost the focus, so that the next keys
    // don't go to the wrong place.
    await expect.poll(() => editor.evaluate(() => document.hasFocus())).toBe(name === 'Focus');
  };
  await keyboard.type('Ann is at example.com');
  // ArrowDown moves to an empty line that is already in the letter, where Enter would add one.
  await keyboard.press('ArrowDown');
  await keyboard.type('Or at example.org');
  await press('Blur');
  const links = ['example.com', 'example.org'].map((host) => writeLink(`https://${host}`, host));
  await expectText(page).toBe(`<p>Ann is at ${links[0]}</p>\n<p>Or at ${links[1]}</p>`);

  // The caret is where it was.
  await press('Focus');
  await keyboard.type('/map');
  await press('Blur');
  await expectText(page).toContain(writeLink('https://example.org/map', 'example.org/map'));
  await press('Focus');
  // The undo takes back the link but not the typed `/map`. Leaving the text once more must not
  // make the link again, or the user could never get rid of it.
  await keyboard.press('Control+z');
  await press('Blur');
  await expectText(page).toBe(`<p>Ann is at ${links[0]}</p>\n<p>Or at example.org/map</p>`);
});

test('pasted text keeps its structure and takes the look of the letter', async () => {
  const { page, editor, keyboard } = await startWriting();
  // The style sheet, the class, the colours, the `onclick`, the font and the `javascript:` target
  // must all disappear. The list and the bold weight stay.
  await paste(editor, {
    'text/html': `<html><style>p{color:red}</style><!--StartFragment--><ul class="gmail_quote">
      <li style="color:black;background:white;font-weight:700" onclick="alert(1)">one</li>
      <li><font face="Arial"><a href="javascript:alert(1)">two</a></font></li></ul><!--EndFragment-->`,
    'text/plain': 'one two',
  });
  // Enter directly after pasting shows that the caret is at the end of the last item: `three`
  // becomes an item of the same list.
  await keyboard.press('Enter');
  await keyboard.type('three');
  await expectText(page).toMatch(
    /^<ul>\s*<li style="font-weight:700">one<\/li>\s*<li>two<\/li><li>three<\/li><\/ul>$/,
  );
  // The first Enter adds an empty item, the second one leaves the list.
  await keyboard.press('Enter');
  await keyboard.press('Enter');
  await paste(editor, { 'text/plain': 'See https://example.com/a?b=1 or\nwww.example.co' });
  await keyboard.type('m too');
  const links =
    `<p>See ${writeLink('https://example.com/a?b=1', 'https://example.com/a?b=1')} or</p>` +
    `<p>${writeLink('https://www.example.com', 'www.example.com')} too</p>`;
  await expectText(page).toContain(links);

  await editor.evaluate((element) => {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['picture'], 'picture.png', { type: 'image/png' }));
    // The event has to be cancelable, so that the editor can handle the file itself and keep the
    // browser's own pasting away.
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  await expectText(page).toContain(`<img src="data:image/png;base64,${btoa('picture')}"`);
});

/** Texts as programs copy them, and how they are in the letter when the user goes on writing. */
test.each([
  [
    'a word processor',
    `<html><style><!-- p.MsoNormal, li.MsoNormal {margin:0cm;margin-bottom:8.0pt;font-size:11.0pt;} .Tight {margin:0cm;} --></style>
<body lang=EN><!--StartFragment--><p class=MsoNormal>One<o:p></o:p></p>

<p class=MsoNormal>Two</p>

<p class=Tight>Three</p>

<p class=Tight>Four</p>

<p class=Tight><o:p>&nbsp;</o:p></p>

<p class=MsoNormal>Five <img width=9 src="file:///C:/Temp/clip_image001.png"></p>`,
    '<p>One</p><p><br></p><p>Two</p><p><br></p><p>Three</p><p>Four</p><p><br></p><p>Five!</p>',
  ],
  [
    'a word processor in the browser',
    `<meta charset='utf-8'><b style="font-weight:normal;"><p dir="ltr" style="margin-top:0pt;margin-bottom:0pt;"><span style="font-weight:400;white-space:pre-wrap;">One</span></p><br /><p dir="ltr" style="margin-top:0pt;margin-bottom:0pt;"><span style="font-weight:700;">Two</span></p><ul style="margin-top:0;margin-bottom:0;"><li>Three</li></ul><p dir="ltr" style="margin-top:0pt;margin-bottom:12pt;">Four</p><p dir="ltr" style="margin-top:0pt;">Five</p></b><br class="Apple-interchange-newline">`,
    '<p>One</p><p><br></p><p><span style="font-weight:700">Two</span></p>' +
      '<ul style="margin-top:0px;margin-bottom:0px"><li>Three</li></ul><p>Four</p><p><br></p><p>Five!</p>',
  ],
  [
    'a website',
    `<h2 style="margin: 0px 0px 0.5em;">One</h2><p style="margin: 0px 0px 1em; font-weight: 400;">Two</p><section style="margin-bottom: 16px"><div>Three</div></section><div><p style="margin: 0">Four</p></div><p>Five</p>`,
    '<h2>One</h2><p>Two</p><p><br></p><div>Three</div><p><br></p><p>Four</p><p><br></p><p>Five!</p>',
  ],
  [
    'a mail program',
    '<div dir="ltr"><div>One</div><div><br></div><div>at example.com <img src="https://a.example/2.png" alt="👩‍🚀"></div></div>',
    `<div>One</div><div><br></div><div>at ${writeLink('https://example.com', 'example.com')} 👩‍🚀!</div>`,
  ],
  [
    'a list of a word processor',
    `<style>ul {margin-bottom:0cm;}</style>${[
      ['level1', '·', 'One'],
      ['level2', 'o', 'Two'],
      ['level1', '§', '<b>Three</b>'],
      ['level1', 'a)', 'Four'],
    ]
      .map(
        ([level, sign, text]) =>
          `<p style='margin:0cm;mso-list:l0 ${level} lfo1'><![if !supportLists]><span style='font-family:Symbol'><span style='mso-list:Ignore'>${sign}<span>&nbsp; </span></span></span><![endif]>${text}<o:p></o:p></p>`,
      )
      .join('\n\n')}`,
    '<ul><li>One<ul><li>Two</li></ul></li><li><b>Three</b></li></ul><p>a)  Four!</p>',
  ],
  [
    'a checklist in the browser',
    '<ul style="margin:0"><li role="checkbox"><img alt="done" src="https://a.example/1.png" style="width:18px"><p style="margin:0">One</p><ul><li>Two</li></ul></li></ul>',
    '<ul><li><img alt="done" src="https://a.example/1.png" width="18" style="max-width:100%;height:auto;">One<ul><li>Two!</li></ul></li></ul>',
  ],
  [
    'a spreadsheet',
    '<style>td {border:.5pt solid windowtext}</style><table width=64><tr>\n <td height=20><p>One</p></td><td>2</td></tr></table>',
    '<table width="64" border="1" cellpadding="4" style="border-collapse:collapse"><tbody><tr><td height="20"><p>One</p></td><td>2</td></tr></tbody></table><p>!</p>',
  ],
  [
    'a cell of a spreadsheet',
    '<table width=64><tr>\n <td height=20 align=right>One</td></tr></table>',
    '<div>One!</div>',
  ],
])('a text pasted from %s reads as it did there', async (_source, html, written) => {
  const { page, editor, keyboard } = await startWriting();
  // Space between paragraphs becomes an empty paragraph, as letters have no margins of their own.
  // In the first case, `One` has a margin of 8pt and is followed by `<p><br></p>`, while `Three`
  // has none and `Four` comes directly after it. In the copied list, `level1` and `level2` turn
  // into nested lists, but the item marked `a)` stays a paragraph with its sign. A table of one
  // cell becomes plain text.
  await paste(editor, { 'text/html': html, 'text/plain': '' });
  // The mark shows where the caret is after pasting: at the end of the last text, or in a new
  // paragraph below a table.
  await keyboard.type('!');
  await expectText(page).toBe(written);
});

test('the last column of a wide table can be read and written', async () => {
  const { page, editor, keyboard } = await startWriting();
  // Ten columns are too wide for the window unless the table is made to fit or scrolls.
  const row = `<tr>${'<td>December</td>'.repeat(9)}<td>Total</td></tr>`;
  await paste(editor, { 'text/html': `<table>${row}${row}</table>`, 'text/plain': '' });
  const cell = editor.getByText('Total').last();
  await cell.click();
  await keyboard.press('End');
  await keyboard.type('s');
  await expectText(page).toContain('Totals');
  const box = await editor.getByText('Totals').boundingBox();
  // The right edge must be less than 392 pixels from the left of the window. The height below 40
  // shows that the word hasn't been broken into several lines to make it fit.
  expect(box!.x + box!.width).toBeLessThan(392);
  expect(box!.height).toBeLessThan(40);
});

test('pasted code keeps its indentation', async () => {
  const { editor } = await startWriting();
  // Each line arrives in its own `div`, and only the outer one asks for blanks to be kept. The tab
  // is expected to come out as four blanks.
  const lines = ['if wet:', '    if cold:', '\tstay()'];
  const html = lines.map((line) => `<div><span style="color:#00f">${line}</span></div>`).join('');
  await paste(editor, {
    'text/html': `<div style="white-space: pre;">${html}</div>`,
    'text/plain': lines.join('\n'),
  });
  // `innerText` has only visible blanks. Browsers drop ordinary ones at the beginning of a line.
  await expect
    .poll(async () => (await editor.innerText()).replaceAll('\u00a0', ' '))
    .toMatch(/^if wet:\n {4}if cold:\n {4}stay\(\)/);
});

const LINES = Array.from({ length: 4000 }, (_, line) => `Line ${line}`);
const PLAIN = { 'text/plain': LINES.join('\n') };
/**
 * A single word of 100,000 characters with an `@` in every second place, which is hard work for a
 * search that looks for addresses.
 */
const KEY = 'a@'.repeat(50_000);

test.each([
  ['article', { 'text/html': LINES.map((line) => `<p><b>${line}</b></p>`).join(''), ...PLAIN }],
  ['text without any markup', { 'text/plain': `${KEY} ${PLAIN['text/plain']}` }],
])('a long %s is pasted into an empty letter at once, and taken out by one undo', async (_kind, content) => {
  const { page, editor, keyboard } = await startWriting();
  // Counting starts before the paste, in the editor's frame, which comes after the main one.
  const getWork = await countWork(page, page.frames()[1]);
  await paste(editor, content);
  // Without the editor's own code for pasting, the browser takes more than ten times as long.
  expect(await getWork()).toBeLessThan(4000);
  await expectText(page).toMatch(/<p>(<b>)?Line 3999/);
  await keyboard.press('Control+z');
  await expectText(page).toBe('');
});

test('a pasted photo that would be too large for its readers becomes smaller', async () => {
  const { editor } = await startWriting();
  // 3.4 MB.
  await pastePhoto(editor, { width: 2500, height: 450 });
  const photo = editor.locator('img[src^="data:image/jpeg"]');
  // The width shrinks from 2500 to 2400 pixels, and the picture is now a JPEG. A data URL needs
  // four characters for three bytes, so the limit below amounts to about 2.25 MB.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(2400);
  expect((await photo.getAttribute('src'))!.length).toBeLessThan(3_000_000);
});

test('a picture that is a file of the letter can be cut out and pasted elsewhere', async () => {
  const { page, editor } = await startWriting();
  // The tag is left open, so the comparison allows for attributes that the editor adds behind
  // these.
  const picture = '<img src="attachment:file_1" alt="Plan"';
  await paste(editor, { 'text/html': `${picture}>`, 'text/plain': '' });
  await expectText(page).toContain(picture);
});

test('a signature that changes while a word is composed takes nothing from it', async () => {
  const { page, editor, keyboard } = await startWriting();
  const { send } = await page
    .context()
    .newCDPSession(page)
    .then((session) => ({
      // Sets the unfinished word as an on-screen keyboard does, with the caret at its end. Each
      // call replaces the word of the previous one.
      send: (text: string) =>
        session.send('Input.imeSetComposition', {
          text,
          selectionStart: text.length,
          selectionEnd: text.length,
        }),
    }));
  await send('Hel');
  // Clicking by script sends no touch to the page, which could move the focus and so end the word.
  await page.getByRole('button', { name: 'Sign' }).evaluate((button: HTMLElement) => button.click());
  await send('Hello');
  // `insertText` completes the word. `Hello ` takes the place of the unfinished `Hello` and isn't
  // added to it.
  await keyboard.insertText('Hello ');
  await keyboard.type('Ann');
  // The new signature is awaited before more is typed, so the last character shows that the caret
  // is still in the text afterwards.
  await editor.getByText('Bob Smith').waitFor();
  await keyboard.type('!');
  await expectText(page).toBe('<p>Hello Ann!</p>');
  // A word that arrives together with its blank is complete.
  await send(' example.com');
  await keyboard.insertText(' example.com ');
  const link = writeLink('https://example.com', 'example.com');
  await expectText(page).toBe(`<p>Hello Ann! ${link} </p>`);

  // Text that the user writes into a signature becomes part of the letter and stays when the signature changes. The
  // change also works if the keyboard doesn't report the end of a word.
  await keyboard.press('Control+End');
  await editor.dispatchEvent('compositionstart');
  await keyboard.type(', Rome');
  await page.getByRole('button', { name: 'Sign' }).tap();
  // `exact` tells the new signature from the line that the user has changed to `Bob Smith, Rome`.
  await editor.getByText('Bob Smith', { exact: true }).waitFor();
  // `expectText` cuts off everything from the signature's marker on, so this line can only be
  // found if it now stands above it.
  await expectText(page).toContain('<p>Bob Smith, Rome</p>');
});

test('the quote is visible and never part of the text', async () => {
  const { page, editor, keyboard } = await startWriting();
  await keyboard.type('On Monday Ann wrote: ok');
  await page.getByRole('button', { name: 'Quote' }).tap();
  // The quote has a frame of its own inside the editor's frame.
  const quote = page.frameLocator('iframe').frameLocator('iframe').getByText('Are you coming?');
  const toggle = page.getByRole('button', { name: 'Toggle quoted text' });
  await toggle.tap();
  await quote.waitFor();
  await editor.getByText('On Monday').tap();
  // Selecting everything must cover the user's text alone. The quote is still visible after `Yes`
  // has replaced the selection, and the composer gets nothing of it.
  await keyboard.press('Control+a');
  await keyboard.type('Yes');
  await quote.waitFor();
  await expectText(page).toBe('<p>Yes</p>');
  await toggle.tap();
  await quote.waitFor({ state: 'hidden' });
});

test('the caret stays above the keyboard and what covers the text', async () => {
  const { page, editor, keyboard } = await startWriting();
  // Thirty lines push the caret far enough down that the editor has to scroll.
  for (let line = 0; line < 30; line++) await keyboard.press('Enter');
  const findRoomBelowCaret = () =>
    editor.evaluate(() => {
      const { focusNode } = document.getSelection()!;
      // The caret is usually in a text node, which has no box to measure, so its parent element is
      // taken.
      const element = focusNode instanceof Element ? focusNode : focusNode!.parentElement!;
      return window.innerHeight - element.getBoundingClientRect().bottom;
    });
  await expect.poll(findRoomBelowCaret).toBeGreaterThanOrEqual(64);
  // The lower window stands for the room that is left when a keyboard opens.
  await page.setViewportSize({ width: 392, height: 450 });
  await expect.poll(findRoomBelowCaret).toBeGreaterThanOrEqual(64);
  await keyboard.type('x');
  // The upper limit makes sure that typing doesn't scroll the line much further up than needed.
  expect(await findRoomBelowCaret()).toBeLessThan(300);
});

test('the editor’s page restarts with its text after a crash, also a second time', async () => {
  const { page, editor, keyboard } = await startWriting();
  await keyboard.type('An hour of work');
  await expectText(page).toBe('<p>An hour of work</p>');
  const lose = () => page.evaluate(() => window.vorlixDevice!.loseWebPages!());
  for (const word of [' and', ' more']) {
    await lose();
    // Tapping the old text shows that it is back in the restarted page, and typing after it shows
    // that the new page is connected to the composer.
    await editor.getByText('An hour of work').tap();
    await keyboard.press('End');
    await keyboard.type(word);
    await expectText(page).toContain(word);
  }
  // The third loss isn't followed by a restart but by an error message. The composer's copy must
  // still hold all that was written.
  await lose();
  await page.getByText('Error loading content in editor').waitFor();
  await expectText(page).toBe('<p>An hour of work and more</p>');
});
