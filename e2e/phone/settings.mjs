/*
 * Opens each settings page listed in PAGES, waits for its text and goes back.
 */
import { visit } from './visit.mjs';

const pages = JSON.parse(process.env.PAGES);

await visit(async ({ see, tap }) => {
  await tap('Profile');
  await tap('Settings');
  for (const [page, content] of pages) {
    await tap(page);
    await see(content);
    await tap('Back');
  }
  await see('Settings');
});
