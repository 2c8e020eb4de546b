import { useCallback } from 'react';
import type { MessageRow } from '@/mail/records';
import { MOST_PIXELS } from '@/platform/picture';
import { useTheme } from '@/ui/theme';
import { buildThemedEmailWebViewHtml, type EmailPageOptions } from '../html/themedPage';
import { buildEmailWebViewBridge, EMAIL_WEBVIEW_READY_TIMEOUT_MS } from '../page/emailBridge';
import { useTextWork } from './useTextWork';

export type ColorMode = NonNullable<EmailPageOptions['contentThemeMode']>;

/**
 * System messages have colours for both themes. Sealed messages keep their colours except where text would be
 * unreadable.
 */
export function getColorMode({ templateType, encrypted, encryptionType }: MessageRow): ColorMode {
  if (templateType) return 'preserve';
  return encrypted || encryptionType ? 'readable' : 'partial';
}

interface BodyPageOptions {
  /** The same for all pages of a message. */
  nonce: string;
  colorMode: ColorMode;
  isQuote?: boolean;
}

/** The HTML document that shows a part of a message. Null while that of a long message is being built. */
export function useBodyPage(
  html: string | null,
  { nonce, colorMode, isQuote = false }: BodyPageOptions,
): string | null {
  const { colors, isDark } = useTheme();
  const keepsColors = colorMode !== 'partial';
  const write = useCallback(
    (part: string) => {
      const quoteLook = { bodyPadding: '12px', textColor: colors.textSecondary };
      const textColor = isQuote ? quoteLook.textColor : colors.textPrimary;
      const scripts = buildEmailWebViewBridge({
        source: isQuote ? 'reader-quote' : 'reader-bridge',
        readyTimeoutMs: EMAIL_WEBVIEW_READY_TIMEOUT_MS,
        backgroundColor: colors.bgSurface,
        mostPixels: MOST_PIXELS,
        keepsGround: !isDark || keepsColors,
        ...(isQuote && { bodyPadding: quoteLook.bodyPadding }),
        // The sender's text colour was chosen for white paper. Where the colours aren't adapted, it could be invisible.
        ...(isDark && keepsColors && { bodyColor: textColor }),
      });
      return buildThemedEmailWebViewHtml({
        colors,
        html: part,
        isDark,
        options: {
          contentThemeMode: colorMode,
          mobileScale: true,
          cspNonce: nonce,
          scripts,
          ...(isQuote && { ...quoteLook, blockquote: true, minBodyWidth: '100%' }),
        },
      });
    },
    [nonce, colorMode, keepsColors, isQuote, colors, isDark],
  );
  return useTextWork(html, write);
}
