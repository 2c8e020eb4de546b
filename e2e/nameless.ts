import type { Page } from 'playwright-core';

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

/** The controls without a name, for which a screen reader would announce only the role. */
export async function findNameless(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = (await session.send('Accessibility.getFullAXTree')) as { nodes: AccessibilityNode[] };
  return nodes
    .filter(({ ignored, role, name }) => !ignored && mustHaveNames.has(role?.value ?? '') && !name?.value)
    .map(({ role }) => role!.value);
}
