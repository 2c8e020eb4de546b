import type { PageScript } from '@/html/securePage';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import bridge from './emailBridge.page';
import type { EmailBridgeOptions } from './types';

export const EMAIL_WEBVIEW_READY_TIMEOUT_MS = 1200;

/** The scripts that report the height of a mail page and the presses on it. */
export const buildEmailWebViewBridge = (options: EmailBridgeOptions): PageScript[] => [
  { code: PAGE_POST_SCRIPT },
  {
    id: 'vorlix-email-bridge',
    code: `(function (options) {${bridge}})(${JSON.stringify(options)});`,
  },
];
