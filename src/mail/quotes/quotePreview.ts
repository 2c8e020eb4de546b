/*
 * Builds the complete pages that show a quoted message below its heading, for a reply or a
 * forward. Both builders pass their HTML to one shared step, which prepares the body, calls back
 * for the markup around it and puts the result into a page with its own nonce and the common
 * styles.
 */
import { createEmailCspNonce } from '@/html/nonce';
import { buildSecurePage } from '@/html/securePage';
import {
  type QuotedForward,
  type QuotedReply,
  quoteBody,
  writeAttribution,
  writeForwardLines,
} from './quotedMessage';

/** The pages in which the composer shows the quote of a reply or a forwarded message. */

const SHARED_STYLES = `
html, body { margin: 0; padding: 0; background: transparent; }
body { overflow-x: hidden; }
img { max-width: 100%; height: auto; }
.vm-quote-shell, .vm-forward-shell { color: #111111; }
.vm-quote-meta, .vm-forward-meta {
  margin: 0 0 12px; font-family: -apple-system, BlinkMacSystemFont, "Segoe UI", sans-serif;
  font-size: 16px; line-height: 1.45; color: #111111;
}
.vm-quote-block { margin: 0px 0px 0px 0.8ex; border-left: 1px solid rgb(204, 204, 204); padding-left: 1ex; }
`;

/**
 * Missing HTML goes to quoteBody as it is. The callback gets the prepared body and must use that,
 * not the HTML of the message.
 */
const buildPreview = (html: string | undefined, writeBody: (body: string) => string): string =>
  buildSecurePage({
    nonce: createEmailCspNonce(),
    viewport: 'width=device-width, initial-scale=1.0, maximum-scale=1.0',
    styles: SHARED_STYLES,
    body: writeBody(quoteBody(html)),
  });

export const mobileBuildReplyQuotePreviewHtml = (reply: QuotedReply): string =>
  buildPreview(
    reply.html,
    (body) => `<div class="vm-quote-shell">
<div class="vm-quote-meta">${writeAttribution(reply)}</div>
<blockquote class="vm-quote-block"><div dir="ltr">${body}</div></blockquote>
</div>`,
  );

/**
 * Unlike a reply, the body gets no blockquote and so no line at its left.
 */
export const mobileBuildForwardQuotePreviewHtml = (forward: QuotedForward): string =>
  buildPreview(
    forward.html,
    (body) => `<div class="vm-forward-shell">
<div class="vm-forward-meta">${writeForwardLines(forward)}</div>
<div dir="ltr">${body}</div>
</div>`,
  );
