/*
 * Makes rows of messages for benchmarks, and expresses the time of some work as a multiple of what
 * `JSON.parse` needs for the same data. The multiple says more than the milliseconds alone, since
 * a slower machine slows both sides. A benchmark prepares its records first and then hands over
 * only the work to be timed.
 */
import type { MessageRow } from '@/mail/records';
import { median } from './measure';

/**
 * How often each side runs. The number is odd, so there is one time in the middle.
 */
const RUNS = 51;

/** A folder as the service lists it, newest first. */
export function createRows(count: number, mailbox = 'inbox'): MessageRow[] {
  // The dates start from a fixed day, so each call with the same arguments gives equal rows. Of 80
  // rows, the first has id 80 and the start of 2025, the second id 79 and a date one hour earlier.
  // Ids repeat between calls, and rows 0, 3, 6 and so on are unread.
  return Array.from({ length: count }, (_, index) => {
    const date = new Date(Date.UTC(2025, 0, 1) - index * 3_600_000).toISOString();
    return {
      id: count - index,
      mailbox,
      thread: `t_${count - index}`,
      threadSize: 1,
      idate: date,
      date,
      from: { name: 'Dana Fox', address: `dana.fox.${index}@example.com` },
      to: [{ name: 'Alice Hart', address: 'alice@vorlix.example' }],
      cc: [],
      bcc: [],
      subject: `Dinner on Friday, and what ${index} people would like to eat`,
      intro: 'Hello Alice, '.repeat(10).slice(0, 128),
      seen: index % 3 !== 0,
      flagged: false,
      answered: false,
      forwarded: false,
      encrypted: false,
      attachments: [],
    };
  });
}

/**
 * Takes the time on the clock, and only of synchronous work: a promise that `work` returns isn't
 * awaited.
 */
function time(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/**
 * Compares work on records with parsing the same records from JSON, the least that they can cost. Runs both by turns.
 */
export function besideParsing(records: unknown, work: () => unknown): string {
  // Made once and outside the timing, so only the parsing counts. The records must be something
  // that JSON can hold.
  const text = JSON.stringify(records);
  const times: number[] = [];
  const parseTimes: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    times.push(time(work));
    parseTimes.push(time(() => JSON.parse(text)));
  }
  // With medians of 3 and 2 ms the line reads "3.00 ms, 1.50 times the 2.00 ms of JSON.parse…".
  const [own, parse] = [median(times), median(parseTimes)];
  return `${own.toFixed(2)} ms, ${(own / parse).toFixed(2)} times the ${parse.toFixed(2)} ms of JSON.parse for the same data`;
}
