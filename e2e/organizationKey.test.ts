/*
 * Plays an owner on two devices and a member who has not joined yet, and checks that his
 * activation waits for her key. The member's sign-in stops until the owner has uploaded the escrow
 * key, and then goes on from the same password field. At the end the test leaves the pages and
 * decrypts what the activation request carried.
 */
import { expect, test } from 'vitest';
import { ESCROW, NOAH, OLIVIA } from '../service/seed/accounts';
import { decryptECIES, deriveWorkspaceEscrowWallet, isSeedPhrase } from '../src/accounts/keys';
import { openBusiness } from './accounts';
import { getRequests, openApp } from './app';

test('after the owner has uploaded her key a new member can join, and her phrase opens his key', async () => {
  const olivia = await openBusiness('olivia', 'Users');
  const herOtherDevice = await openBusiness('olivia', 'Users');
  // Without this wait, the later check that the notice is gone could pass before it has ever been
  // drawn.
  await herOtherDevice.getByText('No escrow key yet.').waitFor();
  const noah = await openApp();
  const press = (name: string) => noah.getByRole('button', { name, exact: true }).last().click();
  await noah.getByLabel('Email address').fill(NOAH.address);
  await noah.keyboard.press('Enter');
  await noah.getByLabel('Your password').fill(NOAH.oneTimePassword);
  await noah.keyboard.press('Enter');
  await noah.getByText('Activation is impossible until the owner uploads the escrow key.').waitFor();

  await olivia.getByRole('button', { name: 'Upload escrow key' }).click();
  await olivia.getByLabel('Account password').fill(OLIVIA.password);
  await olivia.getByRole('button', { name: 'Submit' }).click();
  await olivia.getByText('Organization escrow key uploaded').waitFor();
  for (const device of [olivia, herOtherDevice]) {
    await device.getByText('No escrow key yet.').waitFor({ state: 'detached' });
  }

  // The field still holds the password of the attempt that was stopped, so Enter alone repeats it.
  await noah.getByLabel('Your password').press('Enter');
  await noah.getByLabel('Password', { exact: true }).fill('Riverbed#31');
  await noah.getByLabel('Confirm').fill('Riverbed#31');
  await press('Continue');
  await press("I understand Seed Phrase's importance");
  await press('Download & Proceed');
  await press('OK');
  await press('Remind me later');
  await noah.getByRole('button', { name: 'Compose' }).waitFor();

  const activation = (await getRequests()).find(({ path }) => path === '/v1/auth/member/activate');
  const copy = (activation?.body as Record<string, string> | undefined)?.encryptedByWorkspaceKeySeedPhrase;
  // The private key comes from the owner's phrase and the path alone, so a readable seed phrase
  // shows that the copy was encrypted for her.
  const owner = deriveWorkspaceEscrowWallet(OLIVIA.phrase, ESCROW.derivePath);
  expect(isSeedPhrase(decryptECIES(copy ?? '', owner.privateKey))).toBe(true);
});
