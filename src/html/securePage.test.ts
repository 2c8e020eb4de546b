/*
 * Checks three promises of the page builder: nonces don't repeat and fit a policy, escaping holds
 * in text and in quoted values, and hostile input can't break the page's structure. The last test
 * reads the built page back into elements, so it compares what a parser sees and not the raw
 * string.
 */
import { expect, test } from 'vitest';
import { readPage } from '@/testing/readPage';
import { escapeHtml } from './escapeHtml';
import { createEmailCspNonce } from './nonce';
import { buildSecurePage } from './securePage';

test('each nonce is different and valid in a policy', () => {
  // The set drops duplicates, so a size of 500 means that no two calls agreed.
  const nonces = new Set(Array.from({ length: 500 }, createEmailCspNonce));
  expect(nonces.size).toBe(500);
  for (const nonce of nonces) expect(nonce).toMatch(/^[a-z0-9]{24}$/);
});

test('escaped text shows as text between tags and in quoted values', () => {
  // The ampersand of an existing `&amp;` is escaped too, giving `&amp;amp;`. The apostrophe stays,
  // so attribute values need double quotes.
  expect(escapeHtml(`<b title="1">&amp; it's`)).toBe("&lt;b title=&quot;1&quot;&gt;&amp;amp; it's");
});

test('the policy comes first, and a value cannot end its script', () => {
  // `$&` and `$1` would change if a part were inserted as the replacement string of `replace`.
  const page = buildSecurePage({
    nonce: 'abc',
    title: '</title><b>',
    scripts: [{ id: 'bridge', code: `run(${JSON.stringify('$& </SCRIPT><!-- <script>')})` }],
    styles: 'p{}',
    policy: { 'img-src': 'data:' },
    head: '<style>a{}</style>',
    body: '<p>$1</p>',
  });
  const elements = readPage(page).map(({ name, attributes, text, parent }) => [
    parent,
    name,
    attributes,
    text.trim(),
  ]);
  // The order matters: the policy precedes all scripts and styles, and `p{}` follows the foreign
  // `a{}`.
  expect(elements.slice(2)).toEqual([
    [
      'head',
      'meta',
      {
        'http-equiv': 'Content-Security-Policy',
        content:
          "default-src 'none'; script-src 'nonce-abc'; style-src 'unsafe-inline' https:; img-src data:; " +
          "font-src data: https:; media-src data: https:; connect-src 'none'; form-action 'none'; " +
          "base-uri 'none'; frame-src 'none'; object-src 'none'",
      },
      '',
    ],
    ['head', 'meta', { name: 'viewport', content: 'width=device-width, initial-scale=1.0' }, ''],
    ['head', 'meta', { charset: 'UTF-8' }, ''],
    ['head', 'meta', { name: 'color-scheme', content: 'light dark' }, ''],
    ['head', 'meta', { name: 'supported-color-schemes', content: 'light dark' }, ''],
    ['head', 'title', {}, '</title><b>'],
    [
      'head',
      'script',
      { id: 'bridge', nonce: 'abc' },
      String.raw`document.currentScript.removeAttribute('nonce');run("$& \x3C/SCRIPT>\x3C!-- \x3Cscript>")`,
    ],
    ['head', 'style', {}, 'a{}'],
    ['head', 'style', {}, 'p{}'],
    ['html', 'body', {}, ''],
    ['body', 'p', {}, '$1'],
  ]);
});
