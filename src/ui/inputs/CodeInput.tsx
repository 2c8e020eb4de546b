/*
 * Draws a one-time code as a row of cells and takes the input through a nearly transparent text
 * field. Text from the field is reduced to digits and cut to length, then goes through `enter` to
 * the owner; the clipboard autofill uses the same way in. The owner holds the value and must pass
 * it back to have it drawn, while `latest` mirrors it for code that runs between two renders.
 */
import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, TextInput, View, type ViewStyle } from 'react-native';
import { onAppStateChange } from '@/platform/appState';
import { readClipboard } from '@/platform/clipboard';
import { useStableCallback } from '../hooks/useStableCallback';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { createCodeAutofill, keepDigits } from './codeAutofill';

/**
 * All that a parent can do through `ref`; the native field itself is not handed out.
 */
export interface CodeInputHandle {
  focus: () => void;
  blur: () => void;
}

interface CodeInputProps {
  /**
   * The owner's state. A typed digit appears in its cell only once the owner has passed it back
   * here.
   */
  value: string;
  onChange: (value: string) => void;
  /** Called with the code each time a change completes it. */
  onComplete?: (value: string) => void;
  /** Called when the user presses the keyboard's "send" key. */
  onSubmitEditing?: () => void;
  hasError?: boolean;
  /**
   * The number of cells, and the length at which a code counts as complete.
   */
  length?: number;
  clipboardAutofill?: boolean;
  editable?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<CodeInputHandle>;
}

/** One invisible field above the drawn cells. Typing, pasting and the phone's autofill so work as in any field. */
export function CodeInput({
  value,
  onChange,
  onComplete,
  onSubmitEditing,
  hasError = false,
  length = 6,
  clipboardAutofill = true,
  editable = true,
  style,
  ref,
}: CodeInputProps) {
  const { colors } = useTheme();
  const field = useRef<TextInput>(null);
  const [isFocused, setFocused] = useState(false);
  useImperativeHandle(ref, () => ({
    focus: () => field.current?.focus(),
    blur: () => field.current?.blur(),
  }));

  // The current text: after a wait the drawn value may be out of date.
  const latest = useRef(value);
  // The owner may also change the value by itself, for instance clear it. If the mirror did not
  // follow, typing the same code again would look like no change and would not be reported.
  useLayoutEffect(() => {
    latest.current = value;
  }, [value]);
  // `latest` is set before the owner is told, so that a further event with the same text, arriving
  // before the next render, is seen as unchanged and does not complete the code twice.
  const enter = useStableCallback((code: string) => {
    latest.current = code;
    onChange(code);
    if (code.length === length) onComplete?.(code);
  });

  // Made once for the component's life, so it must not capture values of the first render. It
  // reads the text through the ref, and `enter` is a stable callback that reaches the current
  // `onChange`, `onComplete` and `length`.
  const [autofill] = useState(() =>
    createCodeAutofill(readClipboard, { getValue: () => latest.current, enter }),
  );
  // The effect depends on this flag and not on the function. A parent that passes a new
  // `onComplete` in each render would otherwise restart the effect, and its first step, every
  // time.
  const completesByItself = onComplete !== undefined;
  useEffect(() => {
    if (!clipboardAutofill) return;
    // With `onComplete`, a full code entered by the autofill is reported as complete at once, so
    // the first step differs here. The later attempts, on focus and on return to the foreground,
    // are the same in both cases.
    if (completesByItself) autofill.skipPresentCode(length);
    else autofill.attempt(length);
    return onAppStateChange((state) => {
      if (state === 'active') autofill.attempt(length);
    });
  }, [autofill, clipboardAutofill, completesByItself, length]);

  // Marks the last filled cell, not the next empty one: with 3 of 6 digits that is index 2. The
  // bounds give index 0 for an empty value and index 5 for a value of 8 digits.
  const current = Math.min(Math.max(value.length - 1, 0), length - 1);
  return (
    <View style={[styles.box, style]}>
      <View aria-hidden style={styles.cells}>
        {Array.from({ length }, (_, index) => {
          const isCurrent = isFocused && index === current;
          // An error colours every cell and wins over the focus colour; the current cell then
          // differs only by its thicker border.
          const borderColor = hasError
            ? colors.statusErrorMessage
            : isCurrent
              ? colors.textLink
              : colors.borderDividerInSettings;
          return (
            <View
              // biome-ignore lint/suspicious/noArrayIndexKey: a cell is identified by its position
              key={index}
              style={[
                styles.cell,
                { backgroundColor: colors.bgSurface, borderColor },
                isCurrent && styles.current,
              ]}
            >
              <Typography font="secondary" weight="400" style={styles.digit}>
                {value[index] ?? ''}
              </Typography>
            </View>
          );
        })}
      </View>
      <TextInput
        ref={field}
        accessibilityLabel={`Code of ${length} digits`}
        allowFontScaling={false}
        aria-invalid={hasError}
        autoComplete="one-time-code"
        blurOnSubmit={false}
        caretHidden
        editable={editable}
        importantForAutofill="yes"
        keyboardType="number-pad"
        onBlur={() => setFocused(false)}
        onChangeText={(text) => {
          // Shortened here, because `maxLength` would cut a pasted "123 456" before the space is removed.
          const code = keepDigits(text).slice(0, length);
          // A seventh digit after a full code of six is cut off and leaves the code as it was.
          // Without this check it would call `onComplete` again.
          if (code !== latest.current) enter(code);
        }}
        onFocus={() => {
          setFocused(true);
          if (clipboardAutofill) autofill.attempt(length);
        }}
        onSubmitEditing={onSubmitEditing}
        selectionColor="transparent"
        style={styles.field}
        textContentType="oneTimeCode"
        underlineColorAndroid="transparent"
        value={value}
      />
    </View>
  );
}

/**
 * Six cells of 53 with five gaps of 4 need a width of 338; in a narrower row `flexShrink` makes
 * the cells smaller.
 */
const styles = StyleSheet.create({
  box: { height: 72 },
  cells: { flexDirection: 'row', justifyContent: 'space-between', gap: 4, pointerEvents: 'none' },
  cell: {
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 1,
    width: 53,
    height: 72,
    borderWidth: 1,
    borderRadius: 10,
  },
  current: { borderWidth: 1.5 },
  digit: { fontSize: 34, lineHeight: 41 },
  field: {
    ...StyleSheet.absoluteFill,
    backgroundColor: 'transparent',
    borderWidth: 0,
    color: 'transparent',
    fontSize: 1,
    // With an opacity of 0 screen readers would skip the field.
    opacity: 0.01,
  },
});
