import { expect, test } from 'vitest';
import { processHtmlForEmail, removeElementsByTag, safeComposerWebViewHtml } from './quotedHtml';

const WIDTH = 'max-width:100%;height:auto;';

test.each([
  ['a<form><input></form>b<form>c', 'a<!-- removed form -->b<!-- removed form -->c'],
  ['<p onclick=a()>b</p><iframe src=x></iframe>', '<p>b</p><!-- removed iframe -->'],
  ['<img src=a>', `<img src=a style="${WIDTH}" >`],
  ['<img src=a/><img src="a"/>', `<img src=a/ style="${WIDTH}" ><img src="a" style="${WIDTH}" />`],
  ['<img style="border:0">', `<img style="border:0;${WIDTH}">`],
  [`<img style='border:0; '><img style="">`, `<img style='border:0; ${WIDTH}'><img style="${WIDTH}">`],
  ['<img style="max-width:9px"><img style>', '<img style="max-width:9px"><img style>'],
  [
    '<style>a{POSITION : fixed}</style><b style="position:fixed">position:fixed</b>',
    '<style>a{position: static}</style><b style="position: static">position:fixed</b>',
  ],
])('%s is quoted as %s', (html, quoted) => expect(processHtmlForEmail(html)).toBe(quoted));

test('an element is known by its whole name and ends where it is closed', () => {
  expect(removeElementsByTag('<format>a</format><FORM a=">">b</form x>c', 'form')).toBe(
    '<format>a</format><!-- removed form -->c',
  );
});

test.each([
  ['', ''],
  ['a<script>b</script>c<img src=x onerror=d()>', `a<!-- script removed -->c<img src=x style="${WIDTH}" >`],
  ['a<script>b<i>c</i>', 'a<!-- script removed -->'],
])('the composer shows %s as %s', (html, safe) => expect(safeComposerWebViewHtml(html)).toBe(safe));
