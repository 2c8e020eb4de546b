/*
 * Checks that both rewrites touch CSS only and leave the same words alone in visible text.
 */
import { expect, test } from 'vitest';
import { answerColorScheme, releaseViewHeight } from './styles';

// `10vw` already depends on the width. `3vh` follows a slash and `9vhx` runs on, so neither counts
// as a length.
test.each([
  ['<p style="height:100vh">100vh</p>', '<p style="height:100vw">100vh</p>'],
  [
    '<style>p{min-height:calc(100dvh - 1.5VMAX);width:10vw}</style>',
    '<style>p{min-height:calc(100vw - 1.5vw);width:10vw}</style>',
  ],
  ['<p style="background:url(a/3vh.png) 9vhx">', '<p style="background:url(a/3vh.png) 9vhx">'],
])('%s becomes %s', (html, released) => expect(releaseViewHeight(html)).toBe(released));

// On light, the question for dark becomes false and the one for light true, while `width>9px`
// stays.
test.each([
  [
    '<style>@media (prefers-color-scheme:dark) and (width>9px){p{color:#fff}}</style>',
    '<style>@media (max-width: 0px) and (width>9px){p{color:#fff}}</style>',
  ],
  [
    '<source media="(Prefers-Color-Scheme: LIGHT)">prefers-color-scheme: dark',
    '<source media="(min-width: 0px)">prefers-color-scheme: dark',
  ],
])('on a light background %s becomes %s', (html, answered) =>
  expect(answerColorScheme(html, 'light')).toBe(answered),
);
