/*
 * Draws one mail page for each entry of a table of HTML fragments and prints what the pages
 * report. Each letter wraps its fragment in a secure page with its own nonce and bridge script,
 * then turns ready heights, copy requests and link presses into lines of text. The section
 * collects these lines in one list and shows it above the letters. A link with the address CHANGE
 * adds no line: it swaps the body of its own letter, which leads to a newly built page.
 */
import { useMemo, useState } from 'react';
import { createEmailCspNonce } from '@/html/nonce';
import { buildSecurePage } from '@/html/securePage';
import { buildEmailWebViewBridge, MailPage } from '@/mail/reader';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { OneScreen } from './OneScreen';

/**
 * The width carries its own unit while the height is in pixels, so bar('100%', 500) follows the
 * width of the page and bar('900px', 600) does not.
 */
const bar = (width: string, height: number, color = '#767bed') =>
  `<div style="width: ${width}; height: ${height}px; background: ${color}"></div>`;

const CHANGE = 'change:text';

const LETTERS = {
  Short: `<p style="margin: 0">One <a href="${CHANGE}">line</a></p>`,
  // The margin of the last paragraph counts for the height of the message.
  Long: `${bar('100%', 500)}<p style="margin: 30px 0">The last line</p>`,
  Wide: `<table width="900" style="border-collapse: collapse"><tr><td style="padding: 0">${bar('900px', 600)}</td></tr></table>`,
  'Hardly wide': bar('380px', 400),
  'With a late part': `${bar('100%', 350)}<details><summary>More</summary>${bar('100%', 400)}</details>`,
  Template: `${bar('100%', 300)}<a class="vm-copy-btn" href="https://example.test" data-copy-target="code"><span class="vm-copy-label">Copy code</span></a>`,
  // This one is last, because it grows and moves everything below it.
  'Growing with its view': `<div style="height: calc(100vh + 40px); background: #767bed"></div>`,
};

function Letter({ name, onTell }: { name: keyof typeof LETTERS; onTell: (text: string) => void }) {
  const { colors } = useTheme();
  const [isChanged, setChanged] = useState(false);
  // Each report renders the section again and all letters with it. The memo hands MailPage the
  // same string then; without it each report would ask for another nonce and build the page anew.
  const html = useMemo(
    () =>
      buildSecurePage({
        nonce: createEmailCspNonce(),
        scripts: buildEmailWebViewBridge({
          source: name,
          readyTimeoutMs: 1200,
          backgroundColor: colors.bgSurface,
        }),
        styles: '.reader-content-body { display: flow-root }',
        htmlAttributes: 'data-vorlix-mobile-scale="true"',
        body: `<div class="reader-content-body">${isChanged ? 'Another text' : LETTERS[name]}</div>`,
      }),
    [name, colors, isChanged],
  );
  return (
    <MailPage
      html={html}
      title={name}
      minHeight={100}
      onReady={(height) => onTell(`${name} is ready at ${height}`)}
      onCopyTemplate={(target) => onTell(`copy ${target}`)}
      onLink={(url) => (url === CHANGE ? setChanged(true) : onTell(`open ${url}`))}
    />
  );
}

/** Messages of many shapes below each other, each at its full height. */
export function MailPagesSection() {
  const [told, setTold] = useState<string[]>([]);
  // Several pages can report before the next render. The updater form adds to the latest list,
  // where spreading told would drop all but the last of such reports.
  const tell = (text: string) => setTold((before) => [...before, text]);
  return (
    <OneScreen height={4000}>
      <Typography>{told.join('\n')}</Typography>
      {(Object.keys(LETTERS) as (keyof typeof LETTERS)[]).map((name) => (
        <Letter key={name} name={name} onTell={tell} />
      ))}
    </OneScreen>
  );
}
