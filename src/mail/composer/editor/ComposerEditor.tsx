import { memo, type Ref, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import { WebPage, type WebPageHandle } from '@/platform/webPage';
import { useTheme } from '@/ui/theme';
import { BlockquoteButton } from './BlockquoteButton';
import { EditorError } from './EditorError';
import { buildEditorTheme, buildQuoteTheme } from './editorPage';
import type { GrammarMessage, GrammarOrder } from './protocol';
import { useEditorBridge } from './useEditorBridge';

export interface ComposerEditorHandle {
  focusEditor: () => void;
  blurEditor: () => void;
  setHtml: (html: string) => void;
  /** Gives the main part with what was typed and not reported yet. */
  finishTyping: () => Promise<string>;
  /** The next text that comes from elsewhere can be taken back like a typed one. */
  offerUndo: () => void;
  /** Underlines mistakes, or does something about one. */
  markGrammar: (order: GrammarOrder) => void;
}

export interface ComposerEditorProps {
  ref?: Ref<ComposerEditorHandle>;
  /** The main part. The editor follows it and reports every change of it. */
  html: string;
  onHtmlChange: (html: string) => void;
  /** The quoted part, which is shown but never edited or reported. */
  blockquoteHtml?: string | null;
  /** There is a quote that has to be unlocked before it can be shown. */
  isQuoteLocked?: boolean;
  onUnlockQuote?: () => void;
  /** From `writePictureStyles`. */
  pictures?: string;
  onEditorFocus?: () => void;
  onEditorBlur?: () => void;
  onGrammar?: (message: GrammarMessage) => void;
  /** Pixels that something covers below the text. */
  contentBottomInset?: number;
}

const ignore = () => {};

export const ComposerEditor = memo(function ComposerEditor({
  ref,
  html,
  onHtmlChange,
  blockquoteHtml = null,
  isQuoteLocked = false,
  onUnlockQuote = ignore,
  pictures = '',
  onEditorFocus = ignore,
  onEditorBlur = ignore,
  onGrammar = ignore,
  contentBottomInset = 0,
}: ComposerEditorProps) {
  const { colors, isDark } = useTheme();
  const page = useRef<WebPageHandle>(null);
  // A quote that comes later stays folded until the user asks for it.
  const [isQuoteShown, setQuoteShown] = useState(!!blockquoteHtml);
  const themes = useMemo(
    () => ({ theme: buildEditorTheme(colors, isDark), quoteTheme: buildQuoteTheme(colors, isDark) }),
    [colors, isDark],
  );
  const { document, error, send, hear, handleLost, finishTyping } = useEditorBridge(
    page,
    html || COMPOSER_DEFAULT_HTML,
    { ...themes, pictures, quoteHtml: (isQuoteShown && blockquoteHtml) || '', freeBelow: contentBottomInset },
    { onHtmlChange, onFocus: onEditorFocus, onBlur: onEditorBlur, onGrammar },
  );

  useImperativeHandle(ref, () => ({
    focusEditor: () => send({ type: 'focus' }),
    blurEditor: () => send({ type: 'blur' }),
    setHtml: onHtmlChange,
    finishTyping,
    offerUndo: () => send({ type: 'offer-undo' }),
    markGrammar: send,
  }));

  const toggleQuote = () => {
    setQuoteShown(isQuoteLocked || !isQuoteShown);
    if (isQuoteLocked) onUnlockQuote();
  };

  return (
    <View style={styles.container}>
      {error ? (
        <EditorError message={error} />
      ) : (
        <WebPage
          key={document.number}
          ref={page}
          html={document.html}
          title="Message"
          onMessage={hear}
          onLost={handleLost}
          scrollEnabled
          style={styles.page}
        />
      )}
      {(!!blockquoteHtml || isQuoteLocked) && !error && (
        <View style={[styles.quoteToggle, { bottom: 16 + contentBottomInset }]}>
          <BlockquoteButton isActive={isQuoteShown && !!blockquoteHtml} onPress={toggleQuote} />
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  container: { flex: 1, minHeight: 0 },
  page: { flex: 1, minHeight: 240 },
  quoteToggle: { position: 'absolute', right: 16, pointerEvents: 'box-none' },
});
