import { type Line, measureFirstFrame, median, servePage } from '../measure';
import { FIRST_ROW, readMailOnce } from '../readMailOnce';

const RUNS = 21;

/**
 * Compares the inbox with an application of the same libraries and plain rows. They run by turns, so that a busy
 * machine slows both.
 */
export const line: Line = {
  title: 'Opening to the first frame with the rows of the inbox',
  async measure(browser) {
    const url = await servePage();
    const plainUrl = await servePage('bench/rows');
    const memory = await readMailOnce(browser, url);
    const works: number[] = [];
    const plainWorks: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      works.push(await measureFirstFrame(browser, url, FIRST_ROW, memory));
      plainWorks.push(await measureFirstFrame(browser, plainUrl, 'Letter 1'));
    }
    const [work, plain] = [median(works), median(plainWorks)];
    return `${work.toFixed()} ms of work, ${(work / plain).toFixed(2)} times the ${plain.toFixed()} ms of as many plain rows`;
  },
};
