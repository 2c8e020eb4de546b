import { locateContent } from '@/deployment/environment';
import { APP_CDN } from '@/deployment/hosts';
import { splitDocument, writeAttributes } from '@/html/documentParts';
import { createEmailCspNonce } from '@/html/nonce';
import { sanitizeEmailHtml } from '@/html/sanitizer';
import { buildSecurePage, type PageScript } from '@/html/securePage';
import { answerColorScheme, releaseViewHeight } from '@/html/styles';
import { stripTrackingPixels } from '@/mailSafety/trackers';
import type { ThemeColors } from '@/ui/theme';
import adapter from './darkMode.page';
import { type EmailPageStyle, writeEmailStyles } from './emailStyles';

/** The page's script reports the size of this wrapper as the height of the message. */
const CONTENT_CLASS = 'reader-content-body';

export interface EmailPageOptions extends EmailPageStyle {
  /**
   * In the dark theme, "partial" adapts the sender's colours, "preserve" keeps them, and "readable" only changes those
   * of unreadable text.
   */
  contentThemeMode?: 'partial' | 'preserve' | 'readable';
  /** The same for all pages of a message. */
  cspNonce?: string;
  /** The application's scripts. The page gives them its nonce, so that no other script runs. */
  scripts?: readonly PageScript[];
}

interface EmailPage {
  colors: ThemeColors;
  html: string;
  isDark: boolean;
  options?: EmailPageOptions;
}

/** The colours of system messages in the dark theme, where they are adapted. */
const SYSTEM_MAIL_COLORS = [
  ['backdrop', '#212121'],
  ['surface', '#212121'],
  ['surface-code', '#303030'],
  ['text', '#eaebed'],
  ['accent', '#0df189'],
  ['text-muted', '#8e8e93'],
  ['divider', 'rgba(255, 255, 255, 0.1)'],
].map(([name, value]) => `--vm-sys-email-${name}: ${value};`);

const toVariable = ([token, value]: [string, unknown]) =>
  typeof value === 'string'
    ? [`--${token.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`)}: ${value};`]
    : [];

/** Builds the page that shows the body of a message, or its quoted part. */
export function buildThemedEmailWebViewHtml({ colors, html, isDark, options = {} }: EmailPage): string {
  const {
    contentThemeMode = 'partial',
    cspNonce = createEmailCspNonce(),
    mobileScale,
    scripts = [],
  } = options;
  const theme = isDark ? 'dark' : 'light';
  const isAdapted = isDark && contentThemeMode === 'partial';
  const hasAdapter = isDark && contentThemeMode !== 'preserve';
  const styled = answerColorScheme(releaseViewHeight(stripTrackingPixels(html).html), theme);
  const parts = splitDocument(sanitizeEmailHtml(styled));
  const body = locateImages(isDark ? swapLogos(parts.body) : parts.body);

  const htmlAttributes = new Map(parts.htmlAttributes);
  const variables = [...Object.entries(colors).flatMap(toVariable), ...(isAdapted ? SYSTEM_MAIL_COLORS : [])];
  const ownStyle = [...variables, `color-scheme: ${theme};`].join('\n');
  htmlAttributes.set('style', `${ownStyle}${parts.htmlAttributes.get('style') ?? ''}`);
  htmlAttributes.set('data-theme', theme);
  if (mobileScale) htmlAttributes.set('data-vorlix-mobile-scale', 'true');

  const needsWrapper = !parts.isDocument || (mobileScale && !body.includes(CONTENT_CLASS));
  // Mail that is written from right to left rarely declares its direction.
  const direction = parts.isDocument ? '' : ' data-vorlix-direction="auto"';
  return buildSecurePage({
    nonce: cspNonce,
    scripts: hasAdapter ? [...scripts, writeAdapter(colors, options, !isAdapted)] : scripts,
    styles: writeEmailStyles(colors, options),
    doctype: parts.doctype,
    htmlAttributes: writeAttributes(htmlAttributes),
    bodyAttributes: writeAttributes(parts.bodyAttributes),
    head: parts.head,
    body: needsWrapper ? `<div class="${CONTENT_CLASS}"${direction}>${body}</div>` : body,
  });
}

function writeAdapter(colors: ThemeColors, options: EmailPageOptions, isForText: boolean): PageScript {
  const { textPrimary, textLink, bgSurface, borderDividerStroke } = colors;
  const theme = {
    text: options.textColor || textPrimary,
    link: textLink,
    surface: bgSurface,
    border: borderDividerStroke,
    isForText,
    isQuote: options.blockquote === true,
  };
  return {
    id: 'vorlix-email-dark-mode-adapter',
    code: `(function (theme) {${adapter}})(${JSON.stringify(theme)});`,
  };
}

const LOGOS = ['logo', 'apple-icon'].map((name) => `${APP_CDN}/icons/${name}`);

const replaceAll = (text: string, searched: string, replacement: string) =>
  text.includes(searched) ? text.split(searched).join(replacement) : text;

/** Replaces the service's logos, which are drawn for white paper, by their versions for the dark theme. */
const swapLogos = (html: string) =>
  LOGOS.reduce((swapped, logo) => replaceAll(swapped, `${logo}.png`, `${logo}-dark.png`), html);

/** Points the pictures of system messages to the host that serves the service's content. */
function locateImages(html: string): string {
  const place = `${APP_CDN}/`;
  return locateContent(place) === place ? html : replaceAll(html, place, locateContent(place));
}
