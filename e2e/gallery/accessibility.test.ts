import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

interface AccessibilityNode {
  ignored: boolean;
  role?: { value: string };
  name?: { value: string };
}

const mustHaveNames = new Set(
  'alertdialog button checkbox dialog image link menuitem progressbar radio slider switch tab textbox'.split(
    ' ',
  ),
);

/** What a screen reader would announce by its role alone. */
async function findNameless(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = (await session.send('Accessibility.getFullAXTree')) as { nodes: AccessibilityNode[] };
  return nodes
    .filter(({ ignored, role, name }) => !ignored && mustHaveNames.has(role?.value ?? '') && !name?.value)
    .map(({ role }) => role!.value);
}

test.each([
  ['controls', 'Continue'],
  ['inputs', 'Seed Phrase'],
  ['settings', 'Delete account'],
  ['icons', 'Registry'],
  ['toasts', 'Message sent', 'Undo send'],
  ['toasts', 'One moment', 'Spinner'],
  ['sheets', 'Row 1', 'Half or whole'],
  ['alerts', 'Keep editing', 'Three buttons'],
  ['menus', 'Reply', 'Message'],
])('nothing is without a name: %s with "%s"', async (section, text, ...openers) => {
  const page = await openGallery(section);
  for (const name of openers) await page.getByRole('button', { name, exact: true }).click();
  await page.getByText(text, { exact: true }).last().waitFor();
  expect(await findNameless(page)).toEqual([]);
});
