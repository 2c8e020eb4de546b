/*
 * Makes the page builds a command that checks can run.
 */
import { buildTestedPages } from './page.mjs';

await buildTestedPages();
