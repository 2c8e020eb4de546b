/*
 * Measures how fast the mail sanitizer gets through about a million characters of HTML, either a
 * newsletter or one short piece repeated without end. Each text is set beside the newsletter and
 * beside `sanitize-html`. A text that costs far more than a newsletter of its size shows up as a
 * high multiple. The benchmarks of cleaning each export one line made here.
 */
import sanitizeHtml from 'sanitize-html';
import { sanitizeEmailHtml } from '@/html/sanitizer';
import { type Line, median } from './measure';

const LENGTH = 1_000_000;
const RUNS = 9;

/** One product in a newsletter, as shops write them. */
const PRODUCT = `<tr><td align="center" valign="top" class="stack" style="padding:0 20px 20px;font-family:Arial,sans-serif;font-size:14px;line-height:20px;color:#333333;">
<a href="https://news.shop.example/click?u=abc123&amp;id=4f5e6a&amp;e=77" target="_blank" style="color:#1155cc;text-decoration:none;"><img src="https://cdn.shop.example/2027/product-42.jpg" width="280" height="180" alt="A lamp" style="display:block;border:0;"></a>
<p style="margin:0 0 8px;"><b>A lamp</b> &ndash; light, warm and made to last.<br>Now in three colours</p></td></tr>
<!--[if mso]><tr><td height="20"></td></tr><![endif]-->
`;

/**
 * Rounds up, so the text is never shorter than `LENGTH`: `<b></b>` has 7 characters and is
 * repeated 142,858 times, which makes 1,000,006.
 */
const repeat = (piece: string) => piece.repeat(Math.ceil(LENGTH / piece.length));

export const NEWSLETTER = `<html><head><style>p{margin:0}</style></head><body><table>${repeat(PRODUCT)}</table></body></html>`;

/** Milliseconds of processor time, which other work on the machine hardly changes. */
function measureWork(work: () => void): number {
  // `cpuUsage` counts microseconds for the whole process, with the time of the system. Given the
  // earlier reading, it returns the difference.
  const start = process.cpuUsage();
  work();
  const { user, system } = process.cpuUsage(start);
  return (user + system) / 1000;
}

/**
 * With these options the library lets all tags and attributes through. It still has to parse the
 * text and write it again, and that is the work to compare with; its result is no cleaned HTML.
 */
const cleanAsPeer = (html: string) =>
  sanitizeHtml(html, { allowedTags: false, allowedAttributes: false, allowVulnerableTags: true });

/**
 * Compares cleaning a text of 1 MB with a newsletter of the same size, and with a library for servers. Runs them by
 * turns.
 */
export function cleaningLine(title: string, html: string): Line {
  return {
    title,
    async measure() {
      const works: [number, number, number][] = [];
      // Each round runs all three once, so a change in the state of the process touches them
      // alike.
      for (let run = 0; run < RUNS; run++) {
        works.push([
          measureWork(() => sanitizeEmailHtml(html)),
          measureWork(() => sanitizeEmailHtml(NEWSLETTER)),
          measureWork(() => cleanAsPeer(html)),
        ]);
      }
      // Turns the rounds into one median for each kind, in the order in which they were pushed.
      // The defaults stand in only for `undefined`, not for a time of 0.
      const [own = 1, newsletter = 1, peer = 1] = [0, 1, 2].map((kind) =>
        median(works.map((work) => work[kind]!)),
      );
      // Thousands of characters per millisecond equal millions per second: 1,000,000 characters in
      // 20 ms are 50 MB/s, with a character counted as a byte.
      const toSpeed = (ms: number) => `${(html.length / 1000 / ms).toFixed()} MB/s`;
      // The newsletter beside itself would always give about 1, so its line leaves the multiple
      // out.
      const times =
        html === NEWSLETTER ? '' : `, ${(own / newsletter).toFixed(1)} times the work of a newsletter`;
      return `${toSpeed(own)}${times}; sanitize-html: ${toSpeed(peer)}`;
    },
  };
}

/**
 * `JSON.stringify` puts the piece in quotes, so that a space at its end stays visible in the
 * title.
 */
export const hostileLine = (piece: string) =>
  cleaningLine(`Cleaning 1 MB of ${JSON.stringify(piece)}`, repeat(piece));
