import { chromium } from 'playwright-core';
import { findChromium } from '../scripts/chromium.mjs';

export const PHONE = {
  viewport: { width: 392, height: 850 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
};

export const launchChromium = () =>
  chromium.launch({
    executablePath: findChromium(),
    // Chromium can't sandbox its pages when root runs it.
    chromiumSandbox: process.getuid?.() !== 0,
    // Otherwise the headless shell rounds the widths of letters, and texts that fit are cut.
    args: ['--font-render-hinting=none'],
    // Without this locale, Chromium drops all non-ASCII characters from the names of downloaded files.
    env: { ...process.env, LC_ALL: 'C.UTF-8' },
  });
