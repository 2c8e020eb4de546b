import { visit } from './visit.mjs';

await visit(async (person) => {
  await person.swipeLeft('Invoice 117', 120);
  await person.see('More options');
  await person.swipeLeft('Booking X7K2QP', 340);
  await person.see('Moved to Trash');
});
