import { visit } from './visit.mjs';

const pages = JSON.parse(process.env.PAGES);

await visit(async (person) => {
  await person.tap('Profile');
  await person.tap('Settings');
  for (const [page, content] of pages) {
    await person.tap(page);
    await person.see(content);
    await person.tap('Back');
  }
  await person.see('Settings');
});
