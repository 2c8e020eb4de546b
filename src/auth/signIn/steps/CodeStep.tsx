import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { moveFocus } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { getUncutSansFontName, Typography } from '@/ui/typography';
import { StepPage } from '../../wizard/StepPage';
import { CODE_LENGTH, type CodeEntry, EMPTY_BOXES, enterIntoBox } from './codeBoxes';
import { WELCOME_TITLE } from './welcome';

const LABEL = '2FA code from authenticator';
const REFOCUS_DELAY_MS = 100;
/** Keeps the lower half of the boxes and the error below them above the keyboard. */
const ROOM_BELOW_CARET = 30;

interface CodeStepProps {
  error?: string;
  isLoading: boolean;
  onEdit: () => void;
  onSubmit: (code: string) => void;
  onBack: () => void;
}

export function CodeStep({ error, isLoading, onEdit, onSubmit, onBack }: CodeStepProps) {
  const { colors } = useTheme();
  const fields = useRef<(TextInput | null)[]>([]);
  const submitButton = useRef<View>(null);
  const [{ boxes, next }, setEntry] = useState<CodeEntry>({ boxes: EMPTY_BOXES });
  const [focusedBox, setFocusedBox] = useState<number>();
  const code = boxes.join('');
  const isComplete = code.length === CODE_LENGTH;

  // biome-ignore lint/correctness/useExhaustiveDependencies: every entry moves the focus, also to the same box
  useLayoutEffect(() => {
    if (next === undefined) return;
    if (next !== null) return fields.current[next]?.focus();
    fields.current.at(-1)?.blur();
    moveFocus(submitButton.current);
  }, [boxes, next]);

  // After a refusal the boxes are emptied, and the user types the code again.
  useEffect(() => {
    if (!error) return;
    setEntry({ boxes: EMPTY_BOXES });
    const refocus = setTimeout(() => fields.current[0]?.focus(), REFOCUS_DELAY_MS);
    return () => clearTimeout(refocus);
  }, [error]);

  const submit = () => {
    if (isComplete) onSubmit(code);
  };

  return (
    <StepPage
      title={WELCOME_TITLE}
      subtitle="Verify your identity via 2FA"
      roomBelowCaret={ROOM_BELOW_CARET}
      footer={
        <>
          <Button
            ref={submitButton}
            title="Sign in"
            fullWidth
            disabled={!isComplete}
            loading={isLoading}
            onPress={submit}
          />
          <Button title="Back" variant="secondary" fullWidth onPress={onBack} />
        </>
      }
    >
      <Typography weight="600" style={styles.label}>
        {LABEL}
      </Typography>
      <View role="group" aria-label={LABEL} style={styles.row}>
        {boxes.map((digit, index) => {
          const quietEdge = focusedBox === index ? colors.borderActiveStroke : colors.borderDividerInSettings;
          const edge = error ? colors.statusErrorMessage : digit ? colors.textLink : quietEdge;
          return (
            <TextInput
              // biome-ignore lint/suspicious/noArrayIndexKey: a box is its place
              key={index}
              ref={(field) => {
                fields.current[index] = field;
              }}
              accessibilityLabel={`Digit ${index + 1} of ${CODE_LENGTH}`}
              aria-invalid={Boolean(error)}
              allowFontScaling={false}
              autoComplete={index === 0 ? 'one-time-code' : 'off'}
              autoFocus={index === 0}
              blurOnSubmit={false}
              cursorColor={colors.textLink}
              importantForAutofill={index === 0 ? 'yes' : 'no'}
              keyboardType="number-pad"
              onBlur={() => setFocusedBox(undefined)}
              onFocus={() => setFocusedBox(index)}
              maxLength={index === 0 ? CODE_LENGTH : 1}
              onChangeText={(text) => {
                setEntry(enterIntoBox(boxes, index, text));
                onEdit();
              }}
              onKeyPress={({ nativeEvent }) => {
                if (nativeEvent.key === 'Backspace' && digit === '') fields.current[index - 1]?.focus();
              }}
              onSubmitEditing={submit}
              selectionColor={colors.textLink}
              selectTextOnFocus
              style={[
                styles.box,
                { backgroundColor: colors.bgSurface, borderColor: edge, color: colors.textPrimary },
              ]}
              textContentType={index === 0 ? 'oneTimeCode' : 'none'}
              value={digit}
            />
          );
        })}
      </View>
      <View aria-live="polite" style={styles.message}>
        {error ? (
          <Typography variant="body2" color={colors.statusErrorMessage}>
            {error}
          </Typography>
        ) : null}
      </View>
    </StepPage>
  );
}

const styles = StyleSheet.create({
  label: { marginBottom: 6 },
  row: { flexDirection: 'row', gap: 8 },
  box: {
    flex: 1,
    minWidth: 0,
    height: 64,
    padding: 0,
    borderWidth: 1.5,
    borderRadius: 12,
    fontFamily: getUncutSansFontName('500'),
    fontSize: 26,
    textAlign: 'center',
  },
  message: { minHeight: 20, marginTop: 6 },
});
