/*
 * Has a letter read aloud, then closes the player and leaves.
 */
import { visit } from './visit.mjs';

await visit(async ({ tap }) => {
  await tap('Invoice 117');
  await tap('More actions');
  await tap('Read aloud');
  await tap('Close player');
  await tap('Back');
});
