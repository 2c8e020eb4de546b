import type { ThemeColors } from '@/ui/theme';

export interface EmailPageStyle {
  /** Scales content that is wider than the view down to its width. */
  mobileScale?: boolean;
  textColor?: string;
  bodyPadding?: string;
  overflowX?: string;
  overflowY?: string;
  minBodyWidth?: string;
  /** Styles the page of a quoted part. */
  blockquote?: boolean;
}

/** The page's own styles. They follow the sender's, so they win where both are equally specific. */
export function writeEmailStyles(colors: ThemeColors, style: EmailPageStyle): string {
  const surface = `var(--bg-surface, ${colors.bgSurface})`;
  const link = `var(--text-link, ${colors.textLink})`;
  const text = style.textColor || colors.textPrimary;
  const overflow = `overflow-x: ${style.overflowX || 'hidden'}; overflow-y: ${style.overflowY || 'hidden'};`;
  // The view is made as high as its content. A height of "100%" would keep it at its first height or let it grow
  // without end.
  const ownSize =
    'width: 100% !important; max-width: 100% !important; height: auto !important; min-height: 0 !important;';
  return `
body {
  margin: 0; padding: ${style.bodyPadding || '0'};
  ${overflow} min-width: ${style.minBodyWidth || 'auto'} !important; box-sizing: border-box !important;
  ${ownSize}
}
/* Phones may enlarge text by themselves. That would change the width from which the message is scaled. */
html {
  ${ownSize} color-scheme: light dark; ${overflow}
  min-width: 0 !important; -webkit-text-size-adjust: 100%; text-size-adjust: 100%;
}
/* The sender's own styles win over these. */
:where(body) {
  font-family: -apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, system-ui, sans-serif;
  font-size: 16px; line-height: 1.5; overflow-wrap: break-word;
}
:where(html) { background-color: ${surface}; }
:where(body:not([text])) { color: ${text}; }
:where(body:not([link]) a) { color: ${link}; }
/* Columns are at least as wide as their longest word: an amount broken in two would be misread. */
:where(td, th) { overflow-wrap: normal; }
td, th { word-break: normal !important; }
:where(blockquote) { margin-inline: 12px 0; }
:where(pre, code) { white-space: pre-wrap; overflow-wrap: anywhere; }
/* The wrapper's height is the message's, so it includes outer margins and absolutely placed elements. */
.reader-content-body {
  display: flow-root; position: relative; background-color: ${surface};
  width: 100%; max-width: 100%; box-sizing: border-box;
}
/* Each answer quotes the one before. On a phone, only the first levels have room for an indentation. */
blockquote blockquote { margin-inline: 0 !important; padding-inline: 12px 0 !important; }
blockquote blockquote blockquote blockquote blockquote {
  padding-inline: 0 !important; border-inline-width: 0 !important;
}
html[data-vorlix-ground="own"] .reader-content-body { background: none; }
${style.mobileScale ? SCALE_STYLES : HELD_STYLES}
${style.blockquote ? `blockquote { margin: 0; padding-left: 12px; border-left: 3px solid ${link}; color: ${text}; }` : ''}
`;
}

/** No `will-change`: a long message kept as one layer takes hundreds of megabytes. */
const SCALE_STYLES = `
html[data-vorlix-mobile-scale="true"], html[data-vorlix-mobile-scale="true"] body { overflow-x: hidden; }
html[data-vorlix-mobile-scale="true"] .reader-content-body { transform-origin: top left; }
html[data-vorlix-mobile-scale="true"] .reader-content-body.email-scaled { max-width: none; }`;

/** Without scaling, the styles alone keep the content within the page. */
const HELD_STYLES = `
img { max-width: 100% !important; height: auto !important; }
table, tbody, thead, tfoot, tr, td, th { max-width: 100%; box-sizing: border-box; }`;
