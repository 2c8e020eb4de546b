/*
 * Shows the assistant's HTML in a web page of its own while it is being written. The page is built
 * once for each theme and gets the text by messages, so a new piece doesn't reload it. The text
 * passes through `cleanAssistantHtml` first, and `show` posts the result whenever it changes and
 * whenever the page sends a message.
 */
import { useEffect, useMemo, useRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { createEmailCspNonce } from '@/html/nonce';
import { buildSecurePage } from '@/html/securePage';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import { WebPage, type WebPageHandle } from '@/platform/webPage';
import { Touchable } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { type ThemeColors, useTheme } from '@/ui/theme';
import { cleanAssistantHtml } from './assistantHtml';
import previewScript from './preview.page';

interface WritingAssistantPreviewProps {
  /** The HTML as far as the assistant has written it. */
  text: string;
  /**
   * Controls only the spinner in the corner. The placeholder depends on `isLoading` instead.
   */
  isStreaming: boolean;
  isLoading: boolean;
  onClose: () => void;
}

/**
 * The page loads no pictures, and its links don't open. The answered message could have made the assistant write
 * pictures or links that report to its sender.
 */
const buildPreviewPage = ({ bgSurface, textPrimary, textLink }: ThemeColors, isDark: boolean) =>
  buildSecurePage({
    nonce: createEmailCspNonce(),
    title: 'Suggested text',
    viewport: 'width=device-width, initial-scale=1.0, maximum-scale=1.0, user-scalable=no',
    scripts: [{ code: PAGE_POST_SCRIPT }, { code: previewScript }],
    policy: { 'img-src': "'none'" },
    hasOwnStylesOnly: true,
    styles: `
:root { color-scheme: ${isDark ? 'dark' : 'light'}; }
body { margin: 0; padding: 16px 40px 16px 16px; font: 12px/1.5 -apple-system, BlinkMacSystemFont, sans-serif, 'Inter'; background: ${bgSurface}; overflow-wrap: anywhere; }
#content { color: ${textPrimary}; }
p { margin: 0 0 8px; }
a { color: ${textLink}; }
`,
    body: '<div id="content" dir="auto"></div>',
  });

export function WritingAssistantPreview({
  text,
  isStreaming,
  isLoading,
  onClose,
}: WritingAssistantPreviewProps) {
  const { colors, isDark } = useTheme();
  const page = useRef<WebPageHandle>(null);
  // A nonce is created at each build, so without the memo every render would hand the page a
  // different document. A page rebuilt for another theme starts empty, and the effect below
  // doesn't run for it as the content is the same; it is filled when it sends a message.
  const html = useMemo(() => buildPreviewPage(colors, isDark), [colors, isDark]);
  // The whole text is cleaned each time and not just the new piece, since a tag may be cut in two
  // between pieces. The placeholder gives way to the first text even while loading goes on.
  const content = useMemo(
    () => (isLoading && !text ? '<p>Generating...</p>' : cleanAssistantHtml(text)),
    [isLoading, text],
  );
  // Sends nothing while no page is mounted.
  const show = useStableCallback(() => page.current?.post(content));
  // biome-ignore lint/correctness/useExhaustiveDependencies: shows each new piece of the text
  useEffect(show, [content]);
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurface }]}>
      <WebPage
        ref={page}
        html={html}
        title="Suggested text"
        onMessage={show}
        scrollEnabled
        style={styles.page}
      />
      <Touchable
        accessibilityLabel="Discard suggested text"
        hitSlop={10}
        onPress={onClose}
        style={styles.close}
      >
        <Glyph name="cross" size={16} color={colors.iconSecondary} />
      </Touchable>
      {isStreaming && (
        <View style={[styles.chip, { backgroundColor: colors.bgSurface }]}>
          <ActivityIndicator size="small" color={colors.buttonPrimary} accessibilityLabel="Writing" />
        </View>
      )}
    </View>
  );
}

/**
 * The close button takes up 16 + 16 = 32 at the right edge, which the page's right padding of 40
 * keeps free of text. The chip lets touches through, so the text below it can still be scrolled.
 */
const styles = StyleSheet.create({
  card: { flex: 1, borderRadius: 24, overflow: 'hidden' },
  page: { flex: 1 },
  close: { position: 'absolute', top: 14, right: 16 },
  chip: { position: 'absolute', bottom: 16, right: 16, padding: 8, borderRadius: 20, pointerEvents: 'none' },
});
