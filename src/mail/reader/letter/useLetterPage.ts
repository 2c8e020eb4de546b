/*
 * Turns a part of a letter into a complete HTML document, written in the colours of the current
 * theme and carrying the bridge scripts.
 */
import { useMemo } from 'react';
import { useTheme } from '@/ui/theme';
import { buildThemedEmailWebViewHtml } from '../html/themedPage';
import { buildEmailWebViewBridge, EMAIL_WEBVIEW_READY_TIMEOUT_MS } from '../page/emailBridge';

interface LetterPageOptions {
  /** One for all pages of a letter. */
  nonce: string;
  /**
   * True leaves the sender's colours alone in the dark theme: no adapter script is added to the
   * page.
   */
  keepsColors: boolean;
  isQuote?: boolean;
}

/** The document that shows a part of a letter. Takes the longer the longer the letter is. */
export function useLetterPage(
  html: string,
  { nonce, keepsColors, isQuote = false }: LetterPageOptions,
): string {
  const { colors, isDark } = useTheme();
  // A change of theme writes the whole document anew, as the colours are part of its text.
  return useMemo(() => {
    // Both the bridge and the page's styles get these values, so they are kept in one place to
    // agree.
    const quoteLook = { bodyPadding: '12px', textColor: colors.textSecondary };
    const scripts = buildEmailWebViewBridge({
      source: isQuote ? 'reader-quote' : 'reader-bridge',
      readyTimeoutMs: EMAIL_WEBVIEW_READY_TIMEOUT_MS,
      backgroundColor: colors.bgSurface,
      ...(isQuote && { bodyPadding: quoteLook.bodyPadding, bodyColor: quoteLook.textColor }),
    });
    return buildThemedEmailWebViewHtml({
      colors,
      html,
      isDark,
      options: {
        contentThemeMode: keepsColors ? 'preserve' : 'partial',
        mobileScale: true,
        cspNonce: nonce,
        scripts,
        ...(isQuote && { ...quoteLook, blockquote: true, minBodyWidth: '100%' }),
      },
    });
  }, [html, nonce, keepsColors, isQuote, colors, isDark]);
}
