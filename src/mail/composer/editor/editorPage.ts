import { buildSecurePage } from '@/html/securePage';
import { describePictures, isAnswered } from '@/mail/quotes/quotedMessage';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import type { ThemeColors } from '@/ui/theme';
import editorScript from './page/editor.page';

/** The line height is a factor: with a height in pixels, the lines of larger text would overlap. */
const FONT = 'font: 16px/1.375 system-ui, -apple-system, Roboto, "Segoe UI", sans-serif;';

/** Paragraphs have no margins, so that the letter looks here as it does to its recipient. */
const LAYOUT = `
html { -webkit-text-size-adjust: 100%; text-size-adjust: 100%; scroll-padding-bottom: calc(16px + var(--free-below, 0px)); }
body { display: flex; flex-direction: column; box-sizing: border-box; min-height: 100vh; margin: 0; padding: 0 0 var(--free-below, 0px); overflow-x: hidden; ${FONT} }
#editor { flex: 1 0 auto; box-sizing: border-box; min-height: 240px; padding: 14px 12px 16px; outline: none; overflow-x: auto; overflow-wrap: anywhere; }
/* A wide table is scrolled sideways. Otherwise its columns would become as narrow as a letter. */
#editor td, #editor th { overflow-wrap: break-word; }
#editor p { margin: 0; }
#editor pre { white-space: pre-wrap; }
#editor blockquote { margin: 1em 0 1em 10px; padding-left: 10px; border-left: 2px solid; }
.quoted #editor { flex-grow: 0; min-height: 40vh; }
#quote { position: relative; flex: 1 0 60vh; }
#quote[hidden] { display: none; }
#quote iframe { position: absolute; width: 100%; height: 100%; border: 0; }
/* Until the letter has scrolled to its end, a finger on the quote moves the letter. */
#quote.below::after { content: ""; position: absolute; inset: 0; }
img { max-width: 100%; height: auto; }
`;

/** In the dark theme, our colours replace those of a text that was written elsewhere. */
export function buildEditorTheme(colors: ThemeColors, isDark: boolean): string {
  const foreign = isDark
    ? '#editor * { color: inherit !important; background-color: transparent !important; }'
    : '';
  return `
:root { color-scheme: ${isDark ? 'dark' : 'light'}; }
body { color: ${colors.textComposer} !important; background: ${colors.bgSurface} !important; }
${foreign}
#editor a { color: ${colors.textLink} !important; }
::highlight(grammar-error) { text-decoration: underline 2px ${colors.textLink}; }
blockquote { border-left-color: ${colors.borderDividerInSettings} !important; }
#editor:not(.unquoting) blockquote { color: ${colors.textSecondary} !important; }
`;
}

/** The page starts without a text. The text follows as a message, so that its markup can't break out of the editor. */
export const buildEditorPage = (theme: string, nonce: string) =>
  buildSecurePage({
    nonce,
    title: 'Message',
    viewport: 'width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no',
    scripts: [{ code: PAGE_POST_SCRIPT }, { code: editorScript }],
    hasOwnStylesOnly: true,
    head: ['theme', 'pictures']
      .map(
        (name) =>
          `<style id="vm-composer-editor-${name}" nonce="${nonce}">${name === 'theme' ? theme : ''}</style>`,
      )
      .join('\n'),
    styles: LAYOUT,
    body: `<div id="editor" role="textbox" aria-multiline="true" aria-label="Message" spellcheck="true" autocapitalize="sentences"></div>
<section id="quote" hidden><iframe title="Quoted text" sandbox=""></iframe></section>`,
  });

/** The quote is only shown here, not edited, so our colours may replace its sender's. */
export const buildQuoteTheme = (colors: ThemeColors, isDark: boolean) => `
:root { color-scheme: ${isDark ? 'dark' : 'light'}; }
body { margin: 0; padding: 0 12px 16px; overflow-wrap: anywhere; ${FONT} color: ${colors.textSecondary}; background: ${colors.bgSurface}; }
body * { color: inherit !important; background-color: transparent !important; }
a { color: ${colors.textLink} !important; }
img { max-width: calc(100vw - 48px); height: auto; }
table, td, th { width: auto !important; min-width: 0 !important; }
.gmail_quote { margin-top: 10px; padding-top: 10px; border-top: 1px solid ${colors.borderDividerInSettings}; }
.gmail_attr { margin-bottom: 5px; }
.gmail_quote blockquote { margin: 0 0 0 10px !important; padding: 0 0 0 10px !important; border: 0 !important; border-left: 2px solid ${colors.textLink} !important; }
`;

const isWithin = (source: string) => source.startsWith('data:');

/**
 * A quote is foreign HTML and gets a page of its own inside the editor's. The editor page's policy applies to it too,
 * and no script runs in it. Its links would open new windows, which this page forbids. In an answer, its remote
 * pictures are not loaded: that would tell the sender that the user is answering.
 */
export const buildQuotePage = (quoteHtml: string, styles: string, nonce: string) =>
  buildSecurePage({
    nonce,
    title: 'Quoted text',
    hasOwnStylesOnly: true,
    head: '<base target="_blank">',
    styles,
    body: isAnswered(quoteHtml) ? describePictures(quoteHtml, isWithin) : quoteHtml,
  });
