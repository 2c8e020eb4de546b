/*
 * Draws a field of several lines for a seed phrase, tidies what is typed, offers words and checks
 * the phrase. The parent owns the text: an edit goes through editPhrase to change, which reports
 * it with onChangeText, and the new value comes back as a prop. A picked suggestion enters change
 * directly. judgePhrase runs when a space follows enough words and when the field loses the focus,
 * and its verdict feeds both the message here and onValidChange.
 */
import { useEffect, useId, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { KEEPS_FIELD_FOCUSED } from '@/platform/keyboardFocus';
import { hideInRecentApplications } from '@/platform/recentApplications';
import { Touchable } from '../controls';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { getInterFontName } from '../typography/fontFaces';
import { completeLastWord, editPhrase, judgePhrase, splitWords, suggestWords } from './seedPhraseText';

const REFOCUS_DELAY_MS = 50;

export interface SeedPhraseInputProps extends Pick<TextInputProps, 'onFocus' | 'onBlur' | 'autoFocus'> {
  value: string;
  onChangeText: (text: string) => void;
  /** Called with the result of each validation. */
  onValidChange?: (isValid: boolean) => void;
  placeholder?: string;
  label?: string;
  error?: string;
  /**
   * Also the number of words from which a typed space starts a check.
   */
  minWords?: number;
  validateOnBlur?: boolean;
  /** In a sheet the field doesn't take the focus back by itself. */
  isBottomSheet?: boolean;
}

export function SeedPhraseInput({
  value,
  onChangeText,
  onValidChange,
  placeholder = 'orbit lemon candle shadow maple ticket...',
  label = 'Seed Phrase',
  error = '',
  minWords = 12,
  onFocus,
  onBlur,
  autoFocus = false,
  validateOnBlur = true,
  isBottomSheet = false,
}: SeedPhraseInputProps) {
  const { colors } = useTheme();
  const field = useRef<TextInput>(null);
  const refocus = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops a waiting refocus when the component goes away.
  useEffect(() => () => clearTimeout(refocus.current), []);
  // Passed directly as the effect, so it runs on mount, and a function it returns would run on
  // unmount.
  useEffect(hideInRecentApplications, []);
  const [isFocused, setFocused] = useState(false);
  /** Set only until the field has applied it. Kept longer, it would hold the caret in that place. */
  const [caret, setCaret] = useState<number>();
  // The gap from the last edit, which editPhrase needs with the next one. A ref is enough, as
  // nothing drawn depends on it.
  const gap = useRef<number>(undefined);
  const suggestions = useMemo(() => suggestWords(value), [value]);

  const [ownMessage, setOwnMessage] = useState(error);
  const [lastError, setLastError] = useState(error);
  // Setting state during render makes React render again at once. lastError must be set in the
  // same step, or the condition would stay true and the renders would not end.
  if (error !== lastError) {
    setLastError(error);
    // An error that the parent clears leaves the present message until the next edit or check, so
    // it can't wipe out a message from judgePhrase.
    if (error) setOwnMessage(error);
  }
  // An edit clears only ownMessage, so an error from the parent stays visible until the parent
  // takes it back.
  const message = ownMessage || error;
  const noteId = useId();

  /**
   * A space after enough words may complete the phrase. It is then checked at once, and not only when the user leaves
   * the field.
   */
  const change = (text: string) => {
    onChangeText(text);
    setOwnMessage('');
    // Edits that stop here report no verdict. With minWords at 12, the first check comes with the
    // space after the twelfth word.
    if (!text.endsWith(' ') || splitWords(text).length < minWords) return;
    const verdict = judgePhrase(text, minWords);
    // An unfinished phrase gets no message while the user is still typing, but its validity is
    // reported all the same.
    if (!verdict.isUnfinished) setOwnMessage(verdict.message);
    onValidChange?.(verdict.isValid);
  };

  const pick = (word: string) => {
    // The completed text ends with a space: "abandon abil" becomes "abandon ability ". Picking the
    // twelfth word therefore passes the test in change, and the phrase is checked at once.
    change(completeLastWord(value, word));
    if (isBottomSheet) return;
    // After several quick picks only the last timer remains.
    clearTimeout(refocus.current);
    refocus.current = setTimeout(() => field.current?.focus(), REFOCUS_DELAY_MS);
  };

  // A message wins over the focus, so a faulty phrase keeps its error colour while the user
  // corrects it.
  const borderColor = message
    ? colors.statusErrorMessage
    : isFocused
      ? colors.borderActiveStroke
      : colors.borderDividerInSettings;
  return (
    <View style={styles.control}>
      {label !== '' && (
        <View style={styles.labelRow}>
          <Typography variant="body2" weight="600" style={styles.label}>
            {label}
          </Typography>
        </View>
      )}
      <TextInput
        ref={field}
        accessibilityLabel={label || 'Seed Phrase'}
        allowFontScaling={false}
        accessibilityHint={message}
        aria-describedby={noteId}
        aria-invalid={message !== ''}
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect={false}
        autoFocus={autoFocus}
        cursorColor={colors.textLink}
        importantForAutofill="no"
        multiline
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
          // A blank field is not judged, so passing through it shows no new error. The caller's
          // onBlur has already run in either case.
          if (!validateOnBlur || value.trim() === '') return;
          const verdict = judgePhrase(value, minWords);
          // Unlike in change, an unfinished phrase gets its message here, because the user has
          // left the field.
          setOwnMessage(verdict.message);
          onValidChange?.(verdict.isValid);
        }}
        onChangeText={(text) => {
          // value is the text before the edit and text is what the field holds after it. Pasting
          // the whole saved file into an empty field yields only the phrase, with the caret at its
          // end.
          const edit = editPhrase(value, text, gap.current);
          gap.current = edit.gap;
          // An undefined caret leaves the position to the field itself.
          setCaret(edit.caret);
          change(edit.text);
        }}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onSelectionChange={() => setCaret(undefined)}
        placeholder={placeholder}
        placeholderTextColor={colors.textTertiary}
        selection={caret === undefined ? undefined : { start: caret, end: caret }}
        selectionColor={colors.textLink}
        spellCheck={false}
        style={[styles.field, { borderColor, color: colors.textPrimary }]}
        value={value}
      />
      <View id={noteId} aria-live="polite">
        {message !== '' ? (
          <Typography variant="caption" color={colors.statusErrorMessage} style={styles.note}>
            {message}
          </Typography>
        ) : (
          suggestions.length === 0 && (
            <Typography variant="caption" color={colors.textTertiary} style={styles.note}>
              Typically 12 (sometimes 18, 24) words separated by single spaces
            </Typography>
          )
        )}
      </View>
      {suggestions.length > 0 && <Suggestions words={suggestions} onPick={pick} />}
    </View>
  );
}

/**
 * The words serve as keys, so they must differ from each other. The "always" setting lets a tap
 * reach a word while the keyboard is open.
 */
function Suggestions({ words, onPick }: { words: string[]; onPick: (word: string) => void }) {
  const { colors } = useTheme();
  return (
    // Pressing a suggestion must not take the focus from the field: that would check the phrase before the word is
    // inserted.
    <View {...KEEPS_FIELD_FOCUSED} style={[styles.bar, { backgroundColor: colors.bgSurface }]}>
      <ScrollView horizontal keyboardShouldPersistTaps="always" showsHorizontalScrollIndicator={false}>
        <View style={styles.words}>
          {words.map((word) => (
            <Touchable
              key={word}
              android_ripple={{ color: colors.bgSurfaceHovered }}
              hitSlop={{ top: 8, bottom: 8 }}
              onPress={() => onPick(word)}
              style={[
                styles.word,
                { backgroundColor: colors.bgSurfaceHovered, borderColor: colors.borderDividerInSettings },
              ]}
            >
              <Typography style={styles.wordText}>{word}</Typography>
            </Touchable>
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  control: { marginBottom: 24 },
  labelRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: 6,
  },
  label: { fontSize: 17 },
  field: {
    minHeight: 120,
    padding: 16,
    borderWidth: 1.5,
    borderRadius: 12,
    fontFamily: getInterFontName('400'),
    fontSize: 16,
    textAlignVertical: 'top',
  },
  note: { marginTop: 8 },
  bar: { height: 46, justifyContent: 'center' },
  words: { flexDirection: 'row', alignItems: 'center' },
  word: {
    marginHorizontal: 4,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: 6,
  },
  wordText: { fontSize: 15 },
});
