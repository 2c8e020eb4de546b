import { visit } from './visit.mjs';

await visit(async ({ see, tap }) => {
  await tap('Invoice 117');
  await tap('Attachments, 7');
  await tap('Open report.pdf');
  await see('Page 1 of 2');
  await tap('Close');
});
