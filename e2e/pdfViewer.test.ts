/*
 * Opens attachments in the PDF viewer and checks what it draws, what it requests and what it says
 * when a file fails. The viewer is a dialog with the document in an iframe: getViewer reaches the
 * messages and buttons around the pages, getDocument the pages themselves. Where no seeded file
 * fits, writeDocument builds a small PDF and openDocument delivers it in a new letter. Listeners,
 * rules and routes are set before the requests they are meant for.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, signIn } from './app';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const getViewer = (page: Page) => page.getByRole('dialog', { name: 'Document' });
const getDocument = (page: Page) => getViewer(page).locator('iframe').contentFrame();

async function openLetter(page: Page, subject: string): Promise<void> {
  await page.getByText(subject, { exact: true }).first().click();
  await page.getByRole('button', { name: /^Attachments, / }).click();
}

const DANA = { name: 'Dana Fox', address: 'dana@fox.example' };

test('a document shows its pages and the current page’s number', async () => {
  const page = await signIn('alice');
  const requested: string[] = [];
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByText('Page 1 of 5').waitFor();
  // Asks only that the text is in the frame, not that Playwright counts it as visible.
  await getDocument(page).getByText('Page 1 of 5').waitFor({ state: 'attached' });

  // Listening starts when the first page is up, so fetching the file itself isn't counted.
  page.on('request', (request) => requested.push(request.url()));
  await page.keyboard.press('End');
  await getViewer(page).getByText('Page 5 of 5').waitFor();
  const getWidth = async () => (await getDocument(page).locator('.page').last().boundingBox())?.width;
  const whole = (await getWidth())!;
  await page.keyboard.press('+');
  // One press on + makes the page half as wide again, from 300 to 450 for example. The width is
  // polled because the pages are laid out anew after the key.
  await expect.poll(getWidth).toBeCloseTo(whole * 1.5);

  // The viewer requests nothing from the network, which could tell others what is read.
  expect(requested.filter((url) => !url.startsWith('blob:'))).toEqual([]);
  await page.keyboard.press('Escape');
  await getViewer(page).waitFor({ state: 'detached' });
});

test('a document keeps its page when the phone is turned', async () => {
  const page = await signIn('alice');
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByText('Page 1 of 5').waitFor();
  // Counting starts at 0, so nth(2) is page 3. It is scrolled within the frame, and the number
  // outside has to follow.
  await getDocument(page)
    .locator('.page')
    .nth(2)
    .evaluate((sheet) => sheet.scrollIntoView({ block: 'center' }));
  await getViewer(page).getByText('Page 3 of 5').waitFor();
  const isInMiddle = () =>
    getDocument(page)
      .locator('.page')
      .nth(2)
      .evaluate((sheet) => {
        const { top, bottom } = sheet.getBoundingClientRect();
        // In a frame 800 high, a sheet from 100 to 720 has its middle at 410, which is 10 from the
        // centre and passes. One from 140 to 720 is 30 off and fails.
        return Math.abs((top + bottom) / 2 - innerHeight / 2) < 20;
      });
  for (const size of [
    { width: 850, height: 392 },
    { width: 392, height: 850 },
  ]) {
    await page.setViewportSize(size);
    await expect.poll(isInMiddle).toBe(true);
    expect(await getViewer(page).getByText('Page 3 of 5').isVisible()).toBe(true);
  }
});

test('a file that is no document can still be saved, and a failed one is fetched again', async () => {
  const page = await signIn('alice');
  // The space, # and % have a meaning in URLs, and a % without two hex digits after it can't be
  // decoded. The name must still reach the download unchanged.
  const broken = {
    filename: 'broken #1 50%.pdf',
    contentType: 'application/pdf',
    content: btoa('No document'),
  };
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Broken', attachments: [broken] });
  // Only the first fetch fails. The second one gets the file, which is no PDF, so the two messages
  // come from two different causes.
  await control('POST', '/rules', { path: '/attachments/', status: 404, times: 1 });
  await openLetter(page, 'Broken');
  await press(page, 'Open broken #1 50%.pdf');
  await getViewer(page).getByText('This attachment is no longer available.').waitFor();
  await press(page, 'Try again');
  await getViewer(page).getByText("This PDF can't be displayed. Try saving it instead.").waitFor();

  await press(page, 'Save or share PDF');
  // The download is awaited together with the click, or its event could be over before anyone
  // listens.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Save to Downloads')]);
  expect(download.suggestedFilename()).toBe('broken #1 50%.pdf');
  await page
    .getByRole('alertdialog', { name: 'Saved to Downloads' })
    .getByRole('button', { name: 'OK' })
    .click();
});

test('closing a document stops its download', async () => {
  const page = await signIn('alice');
  // The answer is held back, so the progress bar stays and the document is surely closed in the
  // middle of its download.
  await control('POST', '/rules', { path: '/attachments/', hold: true });
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByRole('progressbar').waitFor();
  await press(page, 'Close');
  await getViewer(page).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: /^Attachments, / }).click();
  await page.getByText('PDF · 15 KB').waitFor();
});

/** A page of 200 by 200 with a grey picture below on the left, a black one on the right, and Chinese and Greek letters above. */
function writeDocument(lock = ''): string {
  const greySquare =
    '/0//UQApAAAAAAAIAAAACAAAAAAAAAAAAAAACAAAAAgAAAAAAAAAAAABBwEB/1IADAAAAAEAAAQEAAH/XAAEQED/kAAKAAAAAAAkAAH/k8+wTBFQVK/5zYAAAYSEvAFoAAMJCX//2Q==';
  const blackSquare =
    'AAAAADAAAQAAABMAAAAIAAAACAAAAAAAAAAAAAAAAAAAASYAAQAAABkAAAAIAAAACAAAAAAAAAAAAAEmov/+ACAC';
  // The length counts characters. It is right in bytes as well, because atob yields one character
  // for each byte and the final btoa turns each back into one. A character above 255 would make
  // btoa throw.
  const writeStream = (facts: string, content: string) =>
    `<< ${facts} /Length ${content.length} >>\nstream\n${content}\nendstream`;
  const writePicture = (filter: string, bits: number, base64: string) =>
    writeStream(
      `/Subtype /Image /Width 8 /Height 8 /ColorSpace /DeviceGray /BitsPerComponent ${bits} /Filter /${filter}`,
      atob(base64),
    );
  // The place in this list gives an object its number, so 5 0 R is the fifth entry, and inserting
  // one earlier would shift the references. In the page's contents y grows upwards: the pictures,
  // 100 by 100, stand at (0, 0) and (100, 0), the texts start at (0, 120) and (100, 120). Each of
  // the four thus has a quarter of its own.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Count 1 /Kids [3 0 R] >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 200 200] /Contents 4 0 R /Resources << /XObject << /Grey 5 0 R /Black 6 0 R >> /Font << /Chinese 7 0 R /Greek 8 0 R >> >> >>',
    writeStream(
      '',
      'q 100 0 0 100 0 0 cm /Grey Do Q q 100 0 0 100 100 0 cm /Black Do Q BT /Chinese 50 Tf 0 120 Td <4E2D6587> Tj /Greek 50 Tf 100 0 Td (ab) Tj ET',
    ),
    writePicture('JPXDecode', 8, greySquare),
    writePicture('JBIG2Decode', 1, blackSquare),
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> /DW 1000 /FontDescriptor << /Type /FontDescriptor /FontName /STSong-Light /Flags 4 >> >>] >>',
    '<< /Type /Font /Subtype /Type1 /BaseFont /Symbol >>',
  ];
  // No table of offsets is written. pdf.js finds the objects by searching the file, which spares
  // counting bytes.
  const body = objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('');
  return btoa(`%PDF-1.7\n${body}trailer\n<< /Root 1 0 R ${lock} >>\n`);
}

/** Which quarters of the page are drawn on: above and below, on the left and on the right. */
const readQuarters = (page: Page) =>
  getDocument(page)
    .locator('canvas')
    .evaluate((canvas: HTMLCanvasElement) => {
      const { width, height } = canvas;
      // Takes the corner as a share of the canvas, so (0.5, 0) is the upper right quarter. White
      // paper is 255 in all four channels, and one value below 128 counts as drawn. A canvas not
      // painted yet consists of zeros and would count too, so the tests first wait for the page's
      // text or notice.
      const isDrawnOn = (left: number, top: number) =>
        canvas
          .getContext('2d')!
          .getImageData(left * width, top * height, width / 2, height / 2)
          .data.some((value) => value < 128);
      return [isDrawnOn(0, 0), isDrawnOn(0.5, 0), isDrawnOn(0, 0.5), isDrawnOn(0.5, 0.5)];
    });

async function openDocument(page: Page, content = writeDocument()): Promise<void> {
  const scan = { filename: 'scan.pdf', contentType: 'application/pdf', content };
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Scan', attachments: [scan] });
  await openLetter(page, 'Scan');
  await press(page, 'Open scan.pdf');
}

test('letters without a font and pictures of scanners appear, and only our own files are loaded', async () => {
  const page = await signIn('alice');
  const requested: string[] = [];
  // Set before the document is opened, so that the fonts and decoders it loads are all recorded.
  page.on('request', (request) => requested.push(request.url()));
  await openDocument(page);
  await getDocument(page).getByText('中文αβ').waitFor({ state: 'attached' });
  expect(await readQuarters(page)).toEqual([true, true, true, true]);
  expect(await getDocument(page).getByText("can't be displayed").count()).toBe(0);

  const files = requested.filter((url) => url.includes('pdfjs-dist')).map((url) => new URL(url));
  // Splits at slashes and dots and takes the third piece from the end: a/b.c.d gives b. Sorting
  // makes the order of loading irrelevant, while a file loaded twice would still fail the
  // comparison.
  expect(files.map(({ pathname }) => pathname.split(/[/.]/).at(-3)).sort()).toEqual([
    'Adobe-GB1-UCS2',
    'FoxitSymbol',
    'UniGB-UCS2-H',
    'jbig2',
    'openjpeg',
  ]);
  expect(new Set(files.map(({ origin }) => origin))).toEqual(new Set([new URL(page.url()).origin]));
});

test('a page says that parts of it are missing', async () => {
  const page = await signIn('alice');
  // Blocks the decoder of the grey picture and a table for the Chinese letters. Both stand on the
  // left, hence false for the two left quarters below. UniGB-UCS2-H doesn't contain GB1 and still
  // loads.
  await page.route(/openjpeg|GB1/, (route) => route.abort());
  await openDocument(page);
  await getDocument(page).getByText("Parts of this page can't be displayed.").waitFor();
  expect(await readQuarters(page)).toEqual([false, true, false, true]);
});

test('a document with a password says how to read it', async () => {
  const page = await signIn('alice');
  // The standard handler of PDF expects 32 bytes for each of these two entries. The contents stay
  // unencrypted, as the test only goes as far as the question for a password.
  const key = `(${'k'.repeat(32)})`;
  const lock = `/Encrypt << /Filter /Standard /V 1 /R 2 /P -1 /O ${key} /U ${key} >> /ID [(a) (a)]`;
  await openDocument(page, writeDocument(lock));
  await getViewer(page).getByText('This PDF is protected by a password. Save it').waitFor();
});
