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
    // It refuses to sandbox its pages for root.
    chromiumSandbox: process.getuid?.() !== 0,
    // Without a language it writes no letter beyond English into the names of files.
    env: { ...process.env, LC_ALL: 'C.UTF-8' },
  });
