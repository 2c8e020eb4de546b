/*
 * Drives the picture viewer through touch, keyboard and device events and checks what a user would
 * see. The tests sign in as alice, open a message by its subject, and open a picture by the button
 * of its file; the small helpers at the top read the viewer's state from the dialog named
 * "Images". Where a test needs its own mail or a fault of the service, it orders that through
 * control before the message is opened, because files are fetched ahead. Moving or late results
 * are polled, since the viewer slides, grows and loads while the test runs.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createPinVerifier } from '@/auth/lock/pin';
import { control, signIn } from './app';
import { doubleTap, swipe } from './touch';

/**
 * The exact match matters because Playwright otherwise accepts a part of a name in any case. The
 * search covers the whole page, not just the viewer.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const getViewer = (page: Page) => page.getByRole('dialog', { name: 'Images' });
const getTitle = (page: Page) => getViewer(page).getByRole('heading').innerText();
/**
 * Reads the aria-label attribute itself, so a focused element that is named by its text alone
 * gives null.
 */
const getFocused = (page: Page) => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));

/** Opens a message and the list of its files. */
async function openMessage(page: Page, subject: string): Promise<void> {
  // The subject can stand in several places on the page, so the first match is taken.
  await page.getByText(subject, { exact: true }).first().click();
  await page.getByRole('button', { name: /^Attachments, / }).click();
}

/** The width of the picture as a multiple of the screen's width. */
const getZoom = async (page: Page, name: string) => {
  // An invisible picture has no box and counts as width 0, which lets a poll go on instead of
  // throwing.
  const box = await getViewer(page).getByRole('img', { name }).boundingBox();
  // Rounds to one decimal: a picture 980 pixels wide on a screen of 392 gives 9800 / 392 = 25, and
  // so 2.5.
  return Math.round((10 * (box?.width ?? 0)) / page.viewportSize()!.width) / 10;
};

const DANA = { name: 'Dana Fox', address: 'dana@fox.example' };
const GREY_SQUARE =
  'iVBORw0KGgoAAAANSUhEUgAAAAgAAAAICAAAAADhZOFXAAAADklEQVR42mNogAIGyhgAgIQgARDoahcAAAAASUVORK5CYII=';
const MIDDLE = { x: 196, y: 425 };

test('a picture opens out of its thumbnail, and fingers turn, enlarge and throw it away', async () => {
  const page = await signIn('alice');
  await openMessage(page, 'Sunday');
  // The thumbnail shows that the file has been fetched ahead.
  await page.getByRole('button', { name: 'Open sunday-2.png' }).locator('img').waitFor();
  await press(page, 'Open sunday-2.png');
  await getViewer(page).getByText('2 of 7').waitFor();
  // The picture starts at the size of its thumbnail, so the test polls until it is as wide as the
  // screen.
  await expect.poll(() => getZoom(page, 'sunday-2.png')).toBe(1);

  await swipe(page, { x: 350, y: 425 }, { x: 40 });
  await getViewer(page).getByText('3 of 7').waitFor();
  // The double tap must not fall into the slide, so the third picture first has to rest at the
  // left edge.
  await expect
    .poll(async () => (await getViewer(page).getByRole('img', { name: 'sunday-3.png' }).boundingBox())?.x)
    .toBe(0);
  await doubleTap(page, MIDDLE);
  await expect.poll(() => getZoom(page, 'sunday-3.png')).toBe(2.5);
  // A swipe moves an enlarged picture. It neither shows the next one nor closes the viewer.
  await swipe(page, MIDDLE, { x: 260, y: 700 });
  // The title is read once, without polling, because nothing may change here. It also fails if the
  // viewer has closed.
  expect(await getTitle(page)).toBe('sunday-3.png');
  await doubleTap(page, MIDDLE);
  await expect.poll(() => getZoom(page, 'sunday-3.png')).toBe(1);

  // After a short pull the picture returns to its place.
  await swipe(page, MIDDLE, { y: 470 });
  await expect.poll(() => getZoom(page, 'sunday-3.png')).toBe(1);
  // A pull of 45 pixels (425 to 470) was taken back, while this one of 215 (425 to 640) closes the
  // viewer. The enlarged picture above was moved by 275 pixels downwards without closing it.
  await swipe(page, MIDDLE, { y: 640 });
  await getViewer(page).waitFor({ state: 'detached' });
});

test('a tap hides everything but the picture, and the hidden buttons can’t be pressed', async () => {
  const page = await signIn('alice');
  await openMessage(page, 'Sunday');
  await press(page, 'Open sunday-1.png');
  const close = getViewer(page).getByRole('button', { name: 'Close' });
  // A trial click waits until the button is visible, at rest and not covered, but doesn't press
  // it. The box measured next is therefore the final one.
  await close.click({ trial: true });
  const { x, y } = (await close.boundingBox())!;
  // A computed opacity says nothing about the parents: a button in a faded bar still reports 1.
  // Multiplying the values up to the root gives what is seen, for example 1 × 0 × 1 = 0.
  const getOpacity = () =>
    close.evaluate((button) => {
      let opacity = 1;
      for (let part: Element | null = button; part; part = part.parentElement)
        opacity *= Number(getComputedStyle(part).opacity);
      return opacity;
    });
  await expect.poll(getOpacity).toBe(1);
  await page.touchscreen.tap(MIDDLE.x, MIDDLE.y);
  await expect.poll(getOpacity).toBe(0);
  // The tap goes by coordinates to where the button was. While it is hidden, the tap may just
  // bring the controls back; the same tap closes the viewer once they are visible.
  await page.touchscreen.tap(x + 24, y + 24);
  await expect.poll(getOpacity).toBe(1);
  await page.touchscreen.tap(x + 24, y + 24);
  await getViewer(page).waitFor({ state: 'detached' });
});

test('a keyboard alone opens, turns, enlarges and saves a picture, and returns to its place', async () => {
  const page = await signIn('alice');
  await openMessage(page, 'Sunday');
  const row = page.getByRole('button', { name: 'Open sunday-1.png' });
  await row.locator('img').waitFor();
  await row.focus();
  await page.keyboard.press('Enter');
  await getViewer(page).getByText('1 of 7').waitFor();
  // The first picture has nothing to its left. If the viewer went round to the seventh, the next
  // key would lead to "1 of 7" and the wait for "2 of 7" would fail.
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('ArrowRight');
  await getViewer(page).getByText('2 of 7').waitFor();
  // Nine presses go past the limit, so the poll shows that enlarging stops at 4.
  for (let count = 0; count < 9; count += 1) await page.keyboard.press('+');
  await expect.poll(() => getZoom(page, 'sunday-2.png')).toBe(4);

  await getViewer(page).getByRole('button', { name: 'Save to Downloads' }).focus();
  // Waiting for the download starts before the key is pressed, or a quick download could be
  // missed.
  const [download] = await Promise.all([page.waitForEvent('download'), page.keyboard.press('Enter')]);
  expect(download.suggestedFilename()).toBe('sunday-2.png');
  await getViewer(page).getByText('Saved to Downloads').waitFor();
  await page.keyboard.press('Escape');
  await getViewer(page).waitFor({ state: 'detached' });
  // Focus returns to the button that opened the viewer, although the second picture was the last
  // one shown.
  expect(await getFocused(page)).toBe('Open sunday-1.png');
});

test('a tap fetches a failed picture again, and a file that is no picture shows an error', async () => {
  const page = await signIn('alice');
  const picture = { contentType: 'image/png', content: GREY_SQUARE };
  const attachments = [
    { ...picture, filename: 'photo.png' },
    { ...picture, filename: 'letter.png', content: btoa('No picture') },
  ];
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Two pictures', attachments });
  // The rule has to stand before the message is opened, as the thumbnails already ask for the
  // files. Its id is kept so that the fault can be ended later.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/attachments/', status: 500 });
  await openMessage(page, 'Two pictures');
  await page.getByText('Failed · tap to retry').first().waitFor();
  await press(page, 'Open photo.png');
  await getViewer(page).getByText("Couldn't load the image. Tap to retry").first().waitFor();
  // An error in the viewer is shown above it.
  await getViewer(page).getByRole('button', { name: 'Share' }).click();
  const alert = page.getByRole('alertdialog', { name: 'Attachment' });
  // Playwright clicks a button only if nothing covers it, so this press proves that the alert lies
  // above the viewer.
  await alert.getByRole('button', { name: 'OK' }).click();
  await alert.waitFor({ state: 'detached' });
  // The fault ends before the tap, so the new attempt can succeed.
  await control('DELETE', `/rules/${id}`);
  await page.touchscreen.tap(MIDDLE.x, MIDDLE.y);
  await getViewer(page).getByRole('img', { name: 'photo.png' }).waitFor();
  await page.keyboard.press('ArrowRight');
  await getViewer(page).getByText('2 of 2').waitFor();
  // Loading works by now, but the content is plain text under the name and type of a PNG. The
  // message therefore differs from the one for a failed fetch.
  await page.touchscreen.tap(MIDDLE.x, MIDDLE.y);
  await getViewer(page).getByText("This image can't be shown").waitFor();
});

test('a picture whose file the system has removed is fetched again', async () => {
  const page = await signIn('alice');
  await openMessage(page, 'Sunday');
  // The test waits for all thumbnails, because a file that is still being written can't be removed.
  await expect
    .poll(() =>
      page
        .getByRole('button', { name: /^Open / })
        .locator('img')
        .count(),
    )
    .toBe(6);
  // Empties the origin's private file system, folders with their content included, while the
  // application still runs and believes that it has the files.
  await page.evaluate(async () => {
    const empty = async (folder: FileSystemDirectoryHandle): Promise<void> => {
      // @ts-expect-error: the types know no way through a folder
      for await (const name of folder.keys()) await folder.removeEntry(name, { recursive: true });
    };
    await empty(await navigator.storage.getDirectory());
  });
  await press(page, 'Open sunday-1.png');
  // No tap asks for another attempt here: the viewer has to notice the missing file by itself.
  await getViewer(page).getByRole('img', { name: 'sunday-1.png' }).waitFor();
});

test('behind the lock page a picture is neither seen nor reached', async () => {
  const page = await signIn('alice');
  const lock = { pinCode: createPinVerifier('2468'), isSecuritySetupCompleted: true, lockTime: 'immediate' };
  // The record is written behind the application's back, so the page is reloaded to make it take
  // effect.
  await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(lock));
  await page.reload();
  const lockPage = page.getByRole('dialog', { name: 'Enter PIN code' });
  await lockPage.waitFor();
  await page.keyboard.type('2468');
  await lockPage.waitFor({ state: 'detached' });
  await openMessage(page, 'Sunday');
  await press(page, 'Open sunday-1.png');
  await getViewer(page).getByText('1 of 7').waitFor();

  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
  await lockPage.waitFor();
  // A search by role passes over hidden elements, so zero also holds for a viewer that is still in
  // the page but hidden.
  expect(await getViewer(page).count()).toBe(0);
  const isOnTop = () =>
    lockPage.evaluate((view) => view.contains(document.elementFromPoint(innerWidth / 2, innerHeight / 2)));
  await expect.poll(isOnTop).toBe(true);
  // Had these keys reached the viewer, it would show "2 of 7" or be closed. After the PIN it still
  // shows "1 of 7".
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Escape');
  await page.keyboard.type('2468');
  await lockPage.waitFor({ state: 'detached' });
  await getViewer(page).getByText('1 of 7').waitFor();
});

test('a small file with too many pixels is only saved, since drawing it would block the browser', async () => {
  const page = await signIn('alice');
  const huge = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');
  // A GIF's header holds the width at byte 6 and the height at byte 8, each as 16 bits with the
  // low byte first. The few bytes now announce 8000 × 8000, or 64 million pixels.
  for (const place of [6, 8]) huge.writeUInt16LE(8000, place);
  // A camera's photo has as many pixels, but a large file.
  const photo = Buffer.concat([huge, Buffer.alloc(700_000)]);
  const attachments = [
    { filename: 'huge.gif', contentType: 'image/gif', content: huge.toString('base64') },
    { filename: 'photo.gif', contentType: 'image/gif', content: photo.toString('base64') },
  ];
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'A huge picture', attachments });
  await openMessage(page, 'A huge picture');
  await page.getByRole('button', { name: 'Open photo.gif' }).locator('img').waitFor();
  // A thumbnail that never came also counts as detached. Waiting for the photo's thumbnail first
  // gives this one time to appear wrongly.
  await page.getByRole('button', { name: 'Open huge.gif' }).locator('img').waitFor({ state: 'detached' });
  await press(page, 'Open huge.gif');
  await getViewer(page).getByText("This image can't be shown").waitFor();
  const save = getViewer(page).getByRole('button', { name: 'Save to Downloads' });
  const [download] = await Promise.all([page.waitForEvent('download'), save.click()]);
  expect(download.suggestedFilename()).toBe('huge.gif');
  await page.keyboard.press('ArrowRight');
  await getViewer(page).getByText('2 of 2').waitFor();
  await getViewer(page).getByRole('img', { name: 'photo.gif' }).waitFor();
});
