/*
 * Swipes one row a short way to show its buttons, and another far enough to trash it.
 */
import { visit } from './visit.mjs';

await visit(async ({ see, swipeLeft }) => {
  await swipeLeft('Invoice 117', 120);
  await see('More options');
  await swipeLeft('Booking X7K2QP', 340);
  await see('Moved to Trash');
});
