/*
 * Collects the request for the assistant and passes it on trimmed. Without an earlier prompt the
 * row starts with the suggestion wheel; a choice there fills the prompt and swaps the wheel for
 * the text field. The keyboard's send key and the button both run `submit`, which ignores a blank
 * prompt and does nothing while a text is being written.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, type View } from 'react-native';
import Animated from 'react-native-reanimated';
import { moveFocus } from '@/platform/keyboardFocus';
import { Touchable, turning } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { AssistantIcon } from './AssistantIcon';
import { SuggestionWheel } from './SuggestionWheel';
import { REPLY_PROMPT_SUGGESTIONS, WRITING_PROMPT_SUGGESTIONS } from './suggestions';

interface PromptRowProps {
  /** The user's last prompt, to be changed. Empty the first time. */
  lastPrompt: string;
  isReplyMode: boolean;
  isLoading: boolean;
  onGenerate: (prompt: string) => void;
  onCancel: () => void;
}

const LONGEST_PROMPT = 500;

/** The field for what the assistant is to write. The first time, suggestions lie over it. */
export function PromptRow({ lastPrompt, isReplyMode, isLoading, onGenerate, onCancel }: PromptRowProps) {
  const { colors } = useTheme();
  // Turns false once the parent has stored a sent prompt. The two states below read their initial
  // values only on mounting, so a row that is mounted again later starts with the old prompt in
  // the field and without the wheel.
  const isFirst = lastPrompt === '';
  const [prompt, setPrompt] = useState(lastPrompt);
  const [isSuggesting, setSuggesting] = useState(isFirst);
  const closeButton = useRef<View>(null);
  // The wheel has no field to take the focus, so it goes to the close button. With an earlier
  // prompt the field's `autoFocus` does this instead.
  useEffect(() => {
    if (isFirst) moveFocus(closeButton.current);
  }, [isFirst]);
  // "  Say thanks " is sent as "Say thanks", and a prompt of spaces counts as empty.
  const request = prompt.trim();
  const submit = () => {
    // The keyboard's send key stays usable during loading, so the check stands here and not just
    // on the button.
    if (request && !isLoading) onGenerate(request);
  };
  return (
    <>
      <Touchable
        ref={closeButton}
        accessibilityLabel="Close writing assistant"
        hitSlop={10}
        onPress={onCancel}
      >
        <Glyph name="cross" size={20} color={colors.staticBlackToWhite} />
      </Touchable>
      {isSuggesting ? (
        <SuggestionWheel
          suggestions={isReplyMode ? REPLY_PROMPT_SUGGESTIONS : WRITING_PROMPT_SUGGESTIONS}
          onChoose={(suggestion) => {
            // An empty suggestion opens an empty field. React batches both updates, so the field
            // mounts with the chosen text already in it.
            setPrompt(suggestion);
            setSuggesting(false);
          }}
        />
      ) : (
        <TextInput
          autoFocus
          accessibilityLabel="What shall be written?"
          allowFontScaling={false}
          enterKeyHint="send"
          maxLength={LONGEST_PROMPT}
          onChangeText={setPrompt}
          onSubmitEditing={submit}
          returnKeyType="send"
          submitBehavior="submit"
          style={[styles.input, { color: colors.textPrimary }]}
          value={prompt}
        />
      )}
      <Touchable
        accessibilityLabel={isLoading ? 'Writing' : 'Generate'}
        aria-disabled={!request || isLoading}
        hitSlop={10}
        onPress={submit}
      >
        <GenerateIcon isLoading={isLoading} isReady={request !== ''} />
      </Touchable>
    </>
  );
}

/**
 * Loading is checked first, because the prompt is still filled in while its text is being written.
 */
function GenerateIcon({ isLoading, isReady }: { isLoading: boolean; isReady: boolean }) {
  const { colors } = useTheme();
  if (isLoading) {
    return (
      <Animated.View style={TURNING}>
        <AssistantIcon name="loading-rays" />
      </Animated.View>
    );
  }
  return isReady ? (
    <Glyph name="arrow-up" size={20} color={colors.buttonPrimary} />
  ) : (
    <AssistantIcon name="pencil-sparkle" />
  );
}

const TURNING = turning(900);

const styles = StyleSheet.create({
  input: { flex: 1, minWidth: 0, height: '100%', padding: 0, fontFamily: 'Inter_18pt-Regular', fontSize: 13 },
});
