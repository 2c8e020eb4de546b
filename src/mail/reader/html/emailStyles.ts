import type { ThemeColors } from '@/ui/theme';

export interface EmailPageStyle {
  /** Content wider than the view is scaled down to it, tables included. */
  mobileScale?: boolean;
  textColor?: string;
  bodyPadding?: string;
  overflowX?: string;
  overflowY?: string;
  minBodyWidth?: string;
  /** For the page of a quoted part. */
  blockquote?: boolean;
}

/** The sender's styles stand before these and give way where both weigh the same. */
export function writeEmailStyles(colors: ThemeColors, style: EmailPageStyle): string {
  const surface = `var(--bg-surface, ${colors.bgSurface})`;
  const link = `var(--text-link, ${colors.textLink})`;
  const text = style.textColor || colors.textPrimary;
  const overflow = `overflow-x: ${style.overflowX || 'hidden'}; overflow-y: ${style.overflowY || 'hidden'};`;
  const tableWidth = `max-width: ${style.mobileScale ? 'none' : '100%'}; box-sizing: border-box;`;
  // The view is made as high as its content: a height of "100%" would hold it there, or let it grow without end.
  const ownHeight = 'height: auto !important; min-height: 0 !important;';
  return `
body {
  margin: 0; padding: ${style.bodyPadding || '0'};
  font-family: -apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, system-ui, sans-serif;
  font-size: 16px; line-height: 1.5; word-wrap: break-word; overflow-wrap: anywhere;
  ${overflow} min-width: ${style.minBodyWidth || 'auto'}; width: 100%; max-width: 100%; box-sizing: border-box;
  ${ownHeight}
}
/* Enlarged text, as phones like it, would change the width that the letter is scaled from. */
html {
  ${ownHeight} color-scheme: light dark; ${overflow}
  width: 100%; max-width: 100%; -webkit-text-size-adjust: 100%; text-size-adjust: 100%;
}
/* The sender's own colours win: those of page, text and links belong together. */
:where(html) { background-color: ${surface}; }
:where(body:not([text])) { color: ${text}; }
:where(body:not([link]) a) { color: ${link}; }
/* Margins of the first and last lines stay inside it, and what is placed by coordinates: its height is the letter's. */
.reader-content-body {
  display: flow-root; position: relative; background-color: ${surface};
  width: 100%; max-width: 100%; box-sizing: border-box;
}
html[data-vorlix-ground="own"] .reader-content-body { background: none; }
${style.mobileScale ? SCALE_STYLES : ''}
img { max-width: 100% !important; }
/* What has a height alone, such as a logo, would grow to its natural size. */
img:not([height]:not([width])) { height: auto !important; }
table, tbody, thead, tfoot, tr, td, th { ${tableWidth} }
/* Columns stay as wide as their words: an amount that is broken in two reads as another one. */
td, th { overflow-wrap: break-word; }
pre, code { white-space: pre-wrap; overflow-wrap: anywhere; }
${style.blockquote ? `blockquote { margin: 0; padding-left: 12px; border-left: 3px solid ${link}; color: ${text}; }` : ''}
`;
}

/**
 * Pictures hold the columns of a table open that has a width of its own: it is scaled down as a whole, not squeezed. No
 * `will-change`: a long letter kept as one layer takes hundreds of megabytes.
 */
const SCALE_STYLES = `
table[width]:not([width*="%"]) img { max-width: none !important; }
html[data-vorlix-mobile-scale="true"], html[data-vorlix-mobile-scale="true"] body { overflow-x: hidden; }
html[data-vorlix-mobile-scale="true"] .reader-content-body { transform-origin: top left; }
html[data-vorlix-mobile-scale="true"] .reader-content-body.email-scaled { max-width: none; }`;
