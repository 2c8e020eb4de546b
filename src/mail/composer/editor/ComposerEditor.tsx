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
  /** Returns the main part, with what the user typed and the page had not reported yet. */
  finishTyping: () => Promise<string>;
  /** Lets the user undo the next text that the application inserts. */
  offerUndo: () => void;
  /** Underlines mistakes; opens, corrects or dismisses one of them. */
  markGrammar: (order: GrammarOrder) => void;
}

interface ComposerEditorProps {
  ref?: Ref<ComposerEditorHandle>;
  /** The main part, without the quote. The editor shows this text and reports each change that the user makes. */
  html: string;
  onHtmlChange: (html: string) => void;
  /** The quoted part. The editor shows it; the user can't edit it. */
  blockquoteHtml?: string | null;
  /** The user must unlock the quote before the editor can show it. */
  isQuoteLocked?: boolean;
  onUnlockQuote?: () => void;
  /** Styles from `writePictureStyles`. */
  pictures?: string;
  onEditorFocus?: () => void;
  onEditorBlur?: () => void;
  onGrammar?: (message: GrammarMessage) => void;
  /** Height in pixels of what covers the end of the text. */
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
  // A quote that loads later stays folded until the user opens it.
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
