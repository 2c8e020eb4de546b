import { chromium } from 'playwright-core';
import { findChromium } from '../scripts/chromium.mjs';

/** Chromium refuses to sandbox its pages for root. */
export const launchChromium = () =>
  chromium.launch({ executablePath: findChromium(), chromiumSandbox: process.getuid?.() !== 0 });
