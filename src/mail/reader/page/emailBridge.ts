import type { PageScript } from '@/html/securePage';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import bridge from './emailBridge.page';
import type { EmailBridgeOptions } from './types';

export const EMAIL_WEBVIEW_READY_TIMEOUT_MS = 1200;

/** The scripts with which a mail page says how high it is. They go into the page as it is written. */
export const buildEmailWebViewBridge = (options: EmailBridgeOptions): PageScript[] => [
  { code: PAGE_POST_SCRIPT },
  {
    id: 'vorlix-email-bridge',
    code: `(function (options) {${bridge}})(${JSON.stringify(options)});`,
  },
];
