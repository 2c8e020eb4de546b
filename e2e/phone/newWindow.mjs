import { visit } from './visit.mjs';

await visit(async ({ see, tap }, phone) => {
  await tap('Invoice 117');
  phone.renewWindow('vorlixmail');
  await see('Key handover');
  phone.share('content://photos.example/1');
  await see('harbour.jpg');
  phone.pressBack();
  await tap('Sent');
  await see('The code for the gate');
});
