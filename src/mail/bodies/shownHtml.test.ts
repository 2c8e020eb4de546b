/*
 * Checks when a message is shown as HTML and when an empty result leaves it to the plain text.
 * Each HTML is tried with words in the text, with a blank text and as sealed mail.
 */
import { expect, test } from 'vitest';
import type { FullMessage } from '@/mail/records';
import { getShownHtml } from './shownHtml';

const PIXEL = '<img src="https://news.example/wf/open?u=1" width="1" height="1">';

test.each([
  ['<p>Hello</p>', true],
  ['', false],
  ['<html><head><title>News</title><style>p{background:url(a.png)}</style></head><body><br></body>', false],
  [`<div dir="ltr">&nbsp;<p>&#8203;</p></div>${PIXEL}`, false],
  [`<p style="background:url('${'https://news.example/pixel.gif'}')"></p>`, false],
  [`${PIXEL}<img src="https://news.example/poster.jpg" width="600">`, true],
  ['<div><img src="attachment:a1"></div>', true],
  ['<table><tr><td background="https://news.example/hero.jpg" height="300">', true],
  ['<div style="height:300px;background-image:url(https://news.example/hero.jpg)"></div>', true],
])('the HTML %j is shown, and not the plain text: %s', (html, isShown) => {
  const message = { html: [html], text: 'Hello' } as FullMessage;
  expect(getShownHtml(message)).toBe(isShown ? html : '');
  // A text of blanks is no alternative, so the HTML comes back even if it shows nothing.
  expect(getShownHtml({ ...message, text: ' \n' })).toBe(html);
  // The text 'Hello' doesn't count here, because a sealed message is taken to have no words.
  expect(getShownHtml({ ...message, encryptionType: 'password' })).toBe(html);
});
