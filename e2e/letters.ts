import type { Page } from 'playwright-core';
import type { MessageRow } from '@/mail/records';
import { control, service } from './app';

/** How tests write letters, and see what has become of them. */

export const BOB = 'bob@vorlix.example';

export const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click();

/** The frame with the text, in the composer as well as in the reader. A message that is answered may lie below. */
export const getLetter = (page: Page) => page.frameLocator('iframe[title="Message"]').last();

/** The text of the letter that is being written. */
export const getText = (page: Page) => getLetter(page).locator('[contenteditable="true"]');

export async function write(page: Page, text: string): Promise<void> {
  await getText(page).click();
  await page.keyboard.type(text);
}

export async function addRecipient(page: Page, address: string): Promise<void> {
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(address);
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'To', exact: true }).waitFor({ state: 'detached' });
}

export async function startLetter(page: Page, subject: string, text: string, to = BOB): Promise<void> {
  await press(page, 'Compose');
  await addRecipient(page, to);
  await page.getByLabel('Subject').fill(subject);
  await write(page, text);
}

/** Orders a fault of the service, which lasts until the returned function is called. */
export async function order(rule: {
  path: string;
  status?: number;
  hold?: true;
}): Promise<() => Promise<void>> {
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  return () => control('DELETE', `/rules/${id}`);
}

/** Alice's messages with that subject, as the service has them. */
export async function findIn(folder: 'sent' | 'drafts', subject: string): Promise<MessageRow[]> {
  const alice = await service.signedIn('alice');
  const { results } = (await alice.get(`/v1/mailboxes/alice-${folder}/messages`)).body;
  return results.filter((message: MessageRow) => message.subject === subject);
}

export const countIn = async (folder: 'sent' | 'drafts', subject: string) =>
  (await findIn(folder, subject)).length;

/** The letters that this device still has to look after, encrypted. */
export const readKept = (page: Page) =>
  page.evaluate(async () => {
    const answerTo = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const database = await answerTo(indexedDB.open('vorlix-letters', 1));
    const letters = await answerTo<string[]>(database.transaction('records').objectStore('records').getAll());
    database.close();
    return letters;
  });
export const countKept = async (page: Page) => (await readKept(page)).length;

export async function encryptByPassword(page: Page, password: string): Promise<void> {
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Encrypt by password' }).click();
  await page.getByLabel('Create password').fill(password);
  await press(page, 'Set encryption');
  await page.getByRole('button', { name: 'Encrypt: Encrypt by password' }).waitFor();
}
