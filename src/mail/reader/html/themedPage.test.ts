/*
 * Builds whole pages from message markup, parses them again and checks the resulting elements, not
 * only the text. The first tests cover a fragment, a full document and the dark theme. The later
 * ones feed in broken or hostile markup, first chosen cases and then a repeatable random mixture,
 * and expect the application's policy, scripts, styles and wrapper to stay intact.
 */
import { expect, test } from 'vitest';
import { linkifyPlainTextUrls } from '@/html/linkify';
import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';
import { readPage } from '@/testing/readPage';
import { darkColors, lightColors } from '@/ui/theme/colorTokens';
import { buildThemedEmailWebViewHtml, type EmailPageOptions } from './themedPage';

/**
 * The dark colours are laid over the light ones, so a token that the dark set lacks keeps its
 * light value.
 */
const build = (html: string, options?: EmailPageOptions, isDark = false) =>
  buildThemedEmailWebViewHtml({
    colors: isDark ? { ...lightColors, ...darkColors } : lightColors,
    html,
    isDark,
    options,
  });

const find = (page: string, name: string) => readPage(page).filter((element) => element.name === name);

test('an HTML fragment is put into the wrapper of a themed page', () => {
  // The dollar signs are patterns that a string replacement would expand, so they must arrive
  // unchanged. The stray closing tags must not end the wrapper: the second paragraph still belongs
  // to it.
  const page = build(`<p>$1 $& $'</p></div></body><p>b</p>`, {
    cspNonce: 'abc',
    textColor: 'red',
    bodyPadding: '',
  });
  expect(page).toMatch(/^<!DOCTYPE html>\n<html /);
  expect(find(page, 'p')).toMatchObject([
    { text: `$1 $& $'`, parent: 'div' },
    { text: 'b', parent: 'div' },
  ]);
  const [html] = find(page, 'html');
  expect(html!.attributes).toEqual({
    'data-theme': 'light',
    style: expect.stringContaining('--bg-surface: #FFFFFF;'),
  });
  expect(html!.attributes.style).toMatch(/color-scheme: light;$/);
  expect(find(page, 'div')[0]!.attributes).toEqual({
    class: 'reader-content-body',
    'data-vorlix-direction': 'auto',
  });
  expect(find(page, 'script')).toEqual([]);
  // An empty padding counts as none given and becomes `0`.
  expect(find(page, 'style')[0]!.text).toContain('padding: 0;');
  expect(find(page, 'meta')[0]!.attributes.content).toContain("script-src 'nonce-abc'");
});

test('a whole document keeps its head, its doctype and its own styles', () => {
  const page = build(
    `\n<!doctype HTML PUBLIC "-//W3C//DTD HTML 4.01//EN"><html lang=en style='font:"A";--bg-surface:red' data-theme=x>
    <head><meta name="Viewport" content="width=9"><title>T</title><style>p{}</style></head>
    <body bgcolor="#eee" onload="a()"><p>a</p></body></html>`,
    { mobileScale: true },
  );
  expect(page).toMatch(/^<!doctype HTML PUBLIC/);
  // The sender's `data-theme` gives way to the page's, while the sender's inline style is kept
  // after the page's own declarations.
  expect(find(page, 'html')[0]!.attributes).toMatchObject({
    lang: 'en',
    'data-theme': 'light',
    'data-vorlix-mobile-scale': 'true',
    style: expect.stringMatching(/color-scheme: light;font:"A";--bg-surface:red$/),
  });
  const head = readPage(page).filter(({ parent }) => parent === 'head');
  // A policy in a `meta` element doesn't apply to content before it, so it has to be the first
  // element of the head.
  expect(head[0]!.attributes['http-equiv']).toBe('Content-Security-Policy');
  expect(head.filter(({ attributes }) => attributes.name === 'viewport')).toHaveLength(1);
  // The page's own styles come last, after the sender's, because the later rule wins where both
  // are equally specific.
  expect(head.slice(-3).map(({ name, text }) => [name, text.slice(0, 3)])).toEqual([
    ['title', 'T'],
    ['style', 'p{}'],
    ['style', '\nbo'],
  ]);
  // The exact comparison also proves that `onload` is gone, while the harmless `bgcolor` stays.
  expect(find(page, 'body')[0]!.attributes).toEqual({ bgcolor: '#eee' });
  expect(find(page, 'div')).toMatchObject([{ attributes: { class: 'reader-content-body' }, parent: 'body' }]);
  expect(find(build('<html><body>reader-content-body', { mobileScale: true }), 'div')).toEqual([]);
});

test('the dark theme adapts colours unless they are to be preserved, and always shows the dark logos', () => {
  const body = '<img src="https://content.vorlix.example/icons/logo.png">';
  const adapted = build(body, { scripts: [{ code: 'a()' }], cspNonce: 'abc' }, true);
  const preserved = build(body, { contentThemeMode: 'preserve' }, true);
  // The caller's script comes before the adapter, and both carry the nonce, without which the
  // policy would block them.
  expect(find(adapted, 'script').map(({ attributes }) => attributes)).toEqual([
    { nonce: 'abc' },
    { id: 'vorlix-email-dark-mode-adapter', nonce: 'abc' },
  ]);
  expect(adapted).toContain('--vm-sys-email-accent: #0df189;');
  expect(find(preserved, 'script')).toEqual([]);
  expect(preserved).not.toContain('--vm-sys-email');
  // Preserving the sender's colours switches off the adapter and its tokens, but not the exchange
  // of logos.
  for (const page of [adapted, preserved]) {
    expect(find(page, 'img')[0]!.attributes.src).toMatch('/icons/logo-dark.png');
  }
});

test.each([
  ['a viewport inside a script tag', '<scr<meta name=viewport>ipt>a()</script>'],
  ['a head inside a comment', '<!--<head>--><script>a()</script>'],
  ['a policy of the sender', `<meta http-equiv=content-security-policy content="script-src 'none'">`],
  ['an unclosed style', '<html><head><style>p{}'],
  ['an unclosed title', '<html><head><title>p{}'],
  ['an unclosed table and list', '<table><tr><td><select><option>'],
  ['an unclosed comment', '<p>a<!--'],
  ['an unclosed tag', '<p>a<b title="'],
])('%s can’t change the application’s part of the page', (_, html) => {
  const page = build(html, { cspNonce: 'abc', scripts: [{ code: 'ours()' }] });
  // Matching against an array also checks its length, so a script of the sender that survived
  // would fail here too.
  expect(find(page, 'script')).toMatchObject([{ text: expect.stringMatching(/ours\(\)$/), parent: 'head' }]);
  expect(find(page, 'meta').filter(({ attributes }) => attributes['http-equiv'])).toHaveLength(1);
  // An unclosed `style` or `title` would swallow what follows it as text. The last style being the
  // application's shows that this didn't happen.
  expect(find(page, 'style').at(-1)!.text).toContain('.reader-content-body');
});

/**
 * Fragments that switch the parser's state: quotation marks, comments, elements whose content is
 * plain text, tables, and tags cut off in the middle. Joined at random, they open in one piece
 * what another closes or leaves open.
 */
const PIECES = [
  ...['<', '>', '"', "'", ' ', '=', '-->', '<!--', '<![CDATA[', 'text', 'https://a.b/"onclick="a()'],
  ...[
    '<img src=x onerror=a()>',
    "<a title='",
    'onload=a ',
    '<svg>',
    '<style>',
    '</style>',
    '<title>',
    '<textarea>',
  ],
  ...[
    '<script>',
    '</script>',
    '<scr',
    'ipt>',
    '<select>',
    '<table>',
    '</table>',
    '<td>',
    '<div>',
    '</div>',
    '</p>',
  ],
  ...['<html style="a', '<html>', '<head>', '</head>', '<body ', '</body>', '<blockquote>', '\nOn x wrote:'],
];

test('no mixture of markup in a message breaks the application’s part of the page', () => {
  let seed = 11;
  const pick = () => {
    // A fixed seed makes every run produce the same bodies, so a failure can be repeated. The
    // first step gives 11 × 48,271 = 530,981, and its remainder by the 38 pieces is 7, which picks
    // `<!--`. The products stay far below the largest exact integer.
    seed = (seed * 48_271) % 2_147_483_647;
    return PIECES[seed % PIECES.length];
  };
  for (let round = 0; round < 400; round++) {
    const body = Array.from({ length: 10 }, pick).join('');
    // Both halves of a divided message are built as pages of their own, since the cut may fall
    // inside open markup. Without a quote, the second page is built from an empty string.
    const { html, blockquote = '' } = divideMobileQuotesHtml(body);
    for (const part of [html, blockquote]) {
      const scripts = [{ id: 'ours', code: 'b()' }];
      const elements = readPage(build(linkifyPlainTextUrls(part), { mobileScale: true, scripts }));
      // Anything that could run counts as active: script elements and event attributes on any
      // element. Only the script passed in may remain.
      const active = elements.filter(
        ({ name, attributes }) =>
          name === 'script' || Object.keys(attributes).some((key) => /^on[a-z]/.test(key)),
      );
      // The body is given as the message, so a failure shows which mixture caused it.
      expect(active, body).toMatchObject([{ attributes: { id: 'ours' }, parent: 'head' }]);
      const wrappers = elements.filter(({ attributes }) => attributes.class === 'reader-content-body');
      expect(wrappers, body).toMatchObject([{ parent: 'body' }]);
    }
  }
});
