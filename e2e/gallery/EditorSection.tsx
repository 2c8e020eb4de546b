/*
 * Places the composer's editor above a few action buttons and the HTML it produces. The HTML runs
 * in a circle: edits and the Sign action both set the same state, which goes back into the editor
 * and into the text below. The quote travels separately from it.
 */
import { useRef, useState } from 'react';
import { Pressable, useWindowDimensions, View } from 'react-native';
import { ComposerEditor, type ComposerEditorHandle } from '@/mail/composer/editor/ComposerEditor';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import { insertComposerSignatureBlock } from '@/mail/outbox/html/signatureBlock';
import { Typography } from '@/ui/typography';

/**
 * Besides the nested quote markup, this holds a script element and an inline black text colour,
 * both of which can occur in received mail.
 */
const QUOTE = `<div class="gmail_quote"><div class="gmail_attr">On Monday Ann wrote:</div>
<blockquote class="gmail_quote"><p style="color:#000">Are you coming?</p><script>alert(1)</script></blockquote></div>`;

/** The editor on an otherwise empty screen, which shows the resulting text below. */
export function EditorSection() {
  const { height } = useWindowDimensions();
  const editor = useRef<ComposerEditorHandle>(null);
  // The initialiser function runs only on mount, so later renders do not build the signature
  // again.
  const [html, setHtml] = useState(() => insertComposerSignatureBlock(COMPOSER_DEFAULT_HTML, '<p>Bob</p>'));
  const [quote, setQuote] = useState<string | null>(null);
  const actions = {
    // The updater form starts from the latest HTML, including what was typed, which normally holds
    // the first signature block already.
    Sign: () => setHtml((text) => insertComposerSignatureBlock(text, '<p>Bob Smith</p>')),
    Quote: () => setQuote(QUOTE),
    Focus: () => editor.current?.focusEditor(),
    Blur: () => editor.current?.blurEditor(),
  };
  return (
    <View style={{ height: height - 32 }}>
      <ComposerEditor
        ref={editor}
        html={html}
        onHtmlChange={setHtml}
        blockquoteHtml={quote}
        contentBottomInset={64}
      />
      <View style={{ flexDirection: 'row', gap: 16 }}>
        {Object.entries(actions).map(([name, act]) => (
          <Pressable key={name} accessibilityRole="button" onPress={act} style={{ padding: 8 }}>
            <Typography>{name}</Typography>
          </Pressable>
        ))}
      </View>
      <Typography testID="html" numberOfLines={4}>
        {html}
      </Typography>
    </View>
  );
}
