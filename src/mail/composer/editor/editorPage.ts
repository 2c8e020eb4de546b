import { createEmailCspNonce } from '@/html/nonce';
import { buildSecurePage } from '@/html/securePage';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import type { ThemeColors } from '@/ui/theme';
import editorScript from './page/editor.page';

/** Paragraphs have no margins: the letter looks as it will at its reader's. */
const LAYOUT = `
html { -webkit-text-size-adjust: 100%; text-size-adjust: 100%; scroll-padding-bottom: calc(16px + var(--free-below, 0px)); }
body { display: flex; flex-direction: column; box-sizing: border-box; min-height: 100vh; margin: 0; padding: 0 0 var(--free-below, 0px); overflow-x: hidden; font: 16px/22px system-ui, -apple-system, Roboto, "Segoe UI", sans-serif; }
#editor { flex: 1 0 auto; box-sizing: border-box; min-height: 240px; padding: 14px 12px 16px; outline: none; overflow-wrap: anywhere; }
#editor p { margin: 0; }
#editor pre { white-space: pre-wrap; }
.quoted #editor { flex-grow: 0; }
#quote { flex: 1 0 auto; padding: 0 12px 16px; overflow-x: auto; overflow-wrap: anywhere; }
#quote[hidden] { display: none; }
blockquote { margin: 0 0 0 10px; padding-left: 10px; border-left: 2px solid; }
.gmail_quote { margin-top: 10px; padding-top: 10px; border-top: 1px solid; }
.gmail_attr { margin-bottom: 5px; }
.gmail_quote blockquote { margin: 0 0 0 10px; padding: 0 0 0 10px; border-top: 0; border-left: 2px solid; }
img { max-width: 100%; height: auto; }
`;

/** The quote is only looked at here, so its sender's colours may give way to ours. So may those of a letter at night. */
export function buildEditorTheme(colors: ThemeColors, isDark: boolean): string {
  const foreign = isDark ? '#editor *, #quote *' : '#quote *';
  return `
:root { color-scheme: ${isDark ? 'dark' : 'light'}; }
body { color: ${colors.textComposer} !important; background: ${colors.bgSurface} !important; }
${foreign} { color: inherit !important; background-color: transparent !important; }
#editor a, #quote a { color: ${colors.textLink} !important; }
#quote { color: ${colors.textSecondary} !important; }
blockquote { color: ${colors.textSecondary} !important; border-left-color: ${colors.borderDividerInSettings} !important; }
.gmail_quote { color: ${colors.textSecondary} !important; border-top-color: ${colors.borderDividerInSettings} !important; }
.gmail_attr { color: ${colors.textSecondary} !important; }
.gmail_quote blockquote { color: ${colors.textSecondary} !important; border-left-color: ${colors.textLink} !important; }
`;
}

/** A page without a text: that comes with the first message, when foreign markup can no longer reach around it. */
export const buildEditorPage = (theme: string) =>
  buildSecurePage({
    nonce: createEmailCspNonce(),
    title: 'Message',
    viewport: 'width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no',
    scripts: [{ code: PAGE_POST_SCRIPT }, { code: editorScript }],
    head: `<style id="vm-composer-editor-theme">${theme}</style>`,
    styles: LAYOUT,
    body: `<div id="editor" role="textbox" aria-multiline="true" aria-label="Message" spellcheck="true" autocapitalize="sentences"></div>
<section id="quote" aria-label="Quoted text" hidden></section>`,
  });
