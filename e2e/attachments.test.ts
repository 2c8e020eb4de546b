/*
 * Checks the panel that lists the files of a message, both in received mail and in a letter being
 * written. `openLetter` brings a received message on screen and `attach` starts a new letter with
 * files; from either, the panel opens by the button whose name holds the number of files. Where a
 * test has to act during a download, a rule with `hold` keeps the service from answering, and the
 * download goes on once that rule is deleted. Clicks that cause a popup, a download or a file
 * chooser are paired with a wait for that event.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createPinVerifier } from '@/auth/lock/pin';
import { control, signIn } from './app';
import { findMiddle, readTarget } from './touch';

/**
 * Without `exact`, a name also matches inside longer ones: 'Attach' would fit 'Attachments, 2' as
 * well, and Playwright refuses a click that has two targets.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const getPanel = (page: Page) => page.getByRole('dialog', { name: 'Attachments' });
/**
 * Gives the `aria-label` alone, so a focused element that is named by its text yields null here.
 */
const getFocused = (page: Page) => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));

/**
 * Works only for a message with files: the button with their number has to appear, or the wait
 * runs into its timeout. `first()` allows for a subject that is on screen more than once.
 */
async function openLetter(page: Page, subject: string): Promise<void> {
  await page.getByText(subject, { exact: true }).first().click();
  await page.getByRole('button', { name: /^Attachments, / }).waitFor();
}

test('a tap or a key unfolds the list of a message’s files', async () => {
  const page = await signIn('alice');
  await openLetter(page, 'Invoice 117');
  await page.getByRole('button', { name: 'Attachments, 7' }).focus();
  await page.keyboard.press('Enter');
  await getPanel(page).getByText('PDF · 15 KB').waitFor();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  expect(await getFocused(page)).toBe('Open report.pdf');
  // Tab stays inside the panel: behind the first control comes the last one.
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Shift+Tab');
  expect(await getFocused(page)).toBe('Save constructor');
  await page.keyboard.press('Escape');
  await getPanel(page).waitFor({ state: 'hidden' });
  // Closing the panel gives the focus back to the button that opened it, so someone with a
  // keyboard goes on from the same place.
  expect(await getFocused(page)).toBe('Attachments, 7');
});

test('a screen reader that goes to a file moves the list, and not the whole screen', async () => {
  const page = await signIn('alice');
  await openLetter(page, 'Invoice 117');
  await press(page, 'Attachments, 7');
  const lastFile = getPanel(page).getByRole('button', { name: 'Open constructor' });
  // `scrollIntoView` scrolls every scrollable ancestor, the document too if it can move. The last
  // file needs the longest way, so a screen that isn't fixed would show it in `scrollTop`.
  await lastFile.evaluate((row) => row.scrollIntoView({ block: 'center' }));
  expect(await page.evaluate(() => document.scrollingElement?.scrollTop)).toBe(0);
});

test('a download is shown while it runs, and its button ends it', async () => {
  const page = await signIn('alice');
  await control('POST', '/rules', { path: '/attachments/', hold: true });
  await openLetter(page, 'Invoice 117');
  await press(page, 'Attachments, 7');
  await press(page, 'Save backup.tar.gz');
  await press(page, 'Save to Downloads');
  await getPanel(page).getByText('Downloading…').last().waitFor();
  await press(page, 'Cancel download of backup.tar.gz');
  // The rule still holds the answer, so the type and size can only have come back because of the
  // cancelling.
  await getPanel(page).getByText('GZ · 1.9 MB').waitFor();
});

test('a file that finishes loading behind the lock is saved once the PIN is typed', async () => {
  const page = await signIn('alice');
  const record = {
    pinCode: createPinVerifier('2468'),
    isSecuritySetupCompleted: true,
    lockTime: 'immediate',
  };
  // Replaces the record that `signIn` stored to do without a lock. The application is loaded anew
  // after that, so it starts with the PIN, and the lock has to be opened once before the test
  // proper begins.
  await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(record));
  await page.reload();
  const lock = page.getByRole('dialog', { name: 'Enter PIN code' });
  await lock.waitFor();
  await page.keyboard.type('2468');
  await lock.waitFor({ state: 'detached' });

  await control('POST', '/rules', { path: '/attachments/', hold: true });
  await openLetter(page, 'Invoice 117');
  await press(page, 'Attachments, 7');
  await press(page, 'Save backup.tar.gz');
  await press(page, 'Save to Downloads');
  await getPanel(page).getByText('Downloading…').last().waitFor();
  // With `lockTime` at 'immediate', a moment in the background is enough to bring the lock up
  // while the download is still held.
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
  await lock.waitFor();

  // Logs the order of two events. A file saved behind the lock would come before 'PIN' and give
  // ['backup.tar.gz', 'PIN'], which fails the comparison below.
  const happened: string[] = [];
  page.on('download', (download) => happened.push(download.suggestedFilename()));
  await control('DELETE', '/rules');
  // The file must have finished loading before the PIN is typed. Otherwise it could be saved late
  // just because it arrived late, and the test would prove nothing.
  await page.getByText('Downloading…').first().waitFor({ state: 'detached' });
  happened.push('PIN');
  await page.keyboard.type('2468');
  await expect.poll(() => happened).toEqual(['PIN', 'backup.tar.gz']);
});

/**
 * Starts a new letter and attaches one text file for each name. The content of a file is its own
 * name, so 'one.txt' has 7 bytes, the size that the list shows as 'TXT · 7 B'.
 */
async function attach(page: Page, ...names: string[]): Promise<void> {
  await press(page, 'Compose');
  await press(page, 'Attach');
  // The wait for the chooser begins along with the click; begun afterwards, it could miss the
  // event.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('menuitem', { name: /file/i }).click(),
  ]);
  await chooser.setFiles(names.map((name) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })));
}

test('the device keeps no file that the letter has refused', async () => {
  const page = await signIn('alice');
  // Notes the object URL of each file on the root element, under the first three letters of its
  // name: 'one.txt' is found as `data-one`. This has to be in place before the files are attached,
  // as an earlier URL would go unnoticed.
  await page.evaluate(() => {
    const create = URL.createObjectURL;
    URL.createObjectURL = (file) => {
      const address = create(file);
      if (file instanceof File) document.documentElement.dataset[file.name.slice(0, 3)] = address;
      return address;
    };
  });
  await attach(page, 'one.txt', 'two.exe');
  await page.getByText('Unsupported attachment file format').waitFor();
  const isKept = (name: string) =>
    page.evaluate((key) => {
      const { [key]: address = '' } = document.documentElement.dataset;
      // A blob address can be fetched only until it is revoked, so a failed fetch means that the
      // page has let go of the file.
      return fetch(address).then(
        () => true,
        () => false,
      );
    }, name);
  expect([await isKept('one'), await isKept('two')]).toEqual([true, false]);
});

test('files of a new letter are listed and can be removed', async () => {
  const page = await signIn('alice');
  await attach(page, 'one.txt', 'two.txt');
  await press(page, 'Attachments, 2');
  await getPanel(page).getByText('TXT · 7 B').first().waitFor();
  // Measured before the tap, because afterwards the button is gone and has no place any more.
  const finger = await findMiddle(page.getByRole('button', { name: 'Remove one.txt' }));
  await page.touchscreen.tap(finger.x, finger.y);
  // The second tap of a double tap would hit no other button, so it removes no second file.
  expect(await readTarget(page, finger)).toBe('');
  await page.getByRole('button', { name: 'Attachments, 1' }).waitFor();
  await press(page, 'Remove two.txt');
  await page.getByRole('button', { name: /^Attachments, / }).waitFor({ state: 'detached' });
  // Removing the last file closes the panel, and the letter can be written on.
  await getPanel(page).waitFor({ state: 'detached' });
  await page.getByLabel('Subject').fill('Nothing attached');
});

test('a file opens as what its name says, and is saved with the ending of its type', async () => {
  const page = await signIn('alice');
  // `btoa` turns each character into one byte. The first text is thus Latin-1 under a type that
  // names no charset, and the second is KOI8-R, as its type says. Read as UTF-8, neither would
  // give the words expected below.
  const attachments = [
    {
      filename: 'notes.txt',
      contentType: 'application/octet-stream',
      content: btoa('Sch\u00f6ne Gr\u00fc\u00dfe'),
    },
    {
      filename: 'letter.txt',
      contentType: 'text/plain; charset=koi8-r',
      content: btoa('\xf0\xd2\xc9\xd7\xc5\xd4'),
    },
    { filename: 'page.html', contentType: 'application/octet-stream', content: btoa('<script></script>') },
    { filename: 'recording', contentType: 'video/quicktime', content: btoa('A film') },
  ];
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Four files', attachments });
  await openLetter(page, 'Four files');
  // The list closes when a file opens.
  const open = async (name: string) => {
    await press(page, 'Attachments, 4');
    await press(page, `Open ${name}`);
  };
  for (const [name, text] of [
    ['notes.txt', 'Schöne Grüße'],
    ['letter.txt', 'Привет'],
  ] as const) {
    const [tab] = await Promise.all([page.waitForEvent('popup'), open(name)]);
    await tab.getByText(text).waitFor();
    await tab.close();
  }

  // In a tab, the scripts of a foreign page could read the mail.
  await open('page.html');
  // An HTML file brings up a question instead of a tab. It is cancelled here, which leaves the
  // letter free for the next file.
  await page.getByRole('alertdialog', { name: 'page.html' }).getByRole('button', { name: 'Cancel' }).click();
  await open('recording');
  // The name 'recording' has no ending, so the saved file gets '.mov' from its type,
  // video/quicktime.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Save to Downloads')]);
  expect(download.suggestedFilename()).toBe('recording.mov');
});
