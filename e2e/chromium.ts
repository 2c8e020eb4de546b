import { chromium } from 'playwright-core';
import { findChromium } from '../scripts/chromium.mjs';

export const PHONE = {
  viewport: { width: 392, height: 850 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
};

/** Chromium refuses to sandbox its pages for root. */
export const launchChromium = () =>
  chromium.launch({ executablePath: findChromium(), chromiumSandbox: process.getuid?.() !== 0 });
