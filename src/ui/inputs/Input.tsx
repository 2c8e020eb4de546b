/*
 * Draws a general form field in one of two layouts. With a rightElement or for a password, a row
 * of fixed height carries the frame, and the text shares it with that element or the show button.
 * Otherwise the text carries the frame itself and has only a minimum height, with an optional icon
 * laid over its right end. Both layouts use the same TextInput element, the frame from
 * useFieldLook and the FieldMessage below.
 */
import { type ReactNode, type Ref, useId, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Touchable } from '../controls';
import { Glyph } from '../icons';
import { useTheme } from '../theme';
import { FieldLabel } from './FieldLabel';
import { FieldMessage } from './FieldMessage';
import { FIELD_HEIGHT, fieldStyles } from './fieldStyles';
import { useFieldLook } from './useFieldLook';

export interface InputProps extends TextInputProps {
  label?: string;
  labelRightElement?: ReactNode;
  labelStyle?: StyleProp<TextStyle>;
  optional?: boolean;
  error?: string;
  /** Hides the text and has a button to show it. */
  isPassword?: boolean;
  /**
   * Drawn only when there is neither a rightElement nor isPassword.
   */
  rightIcon?: ReactNode;
  onRightIconPress?: () => void;
  /** What the icon does, for screen readers. */
  rightIconLabel?: string;
  /** Placed inside the frame, instead of an icon or the button that shows the password. */
  rightElement?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  /** Has no effect: the field works the same in a sheet and on a page. */
  isBottomSheet?: boolean;
  ref?: Ref<TextInput>;
}

export function Input({
  label,
  labelRightElement,
  labelStyle,
  optional,
  error,
  isPassword = false,
  secureTextEntry,
  rightIcon,
  onRightIconPress,
  rightIconLabel,
  rightElement,
  multiline = false,
  numberOfLines = 1,
  autoComplete = 'off',
  autoCorrect = false,
  containerStyle,
  style,
  inputStyle,
  isBottomSheet: _isBottomSheet,
  onFocus,
  onBlur,
  ...field
}: InputProps) {
  const { colors } = useTheme();
  // Changes only through PasswordToggle. With a rightElement that button is absent, so a password
  // stays hidden unless secureTextEntry says otherwise.
  const [isShown, setShown] = useState(false);
  const { frame, focusHandlers } = useFieldLook({ editable: field.editable, error, onFocus, onBlur });
  const messageId = useId();
  // Decides whether the row or the text itself carries the frame. If both did, the border would be
  // drawn twice.
  const hasRow = Boolean(rightElement) || isPassword;

  // Built once and placed in either layout below. A given secureTextEntry wins over the show
  // button because of the ??, so false shows the text even with isPassword. Without it a password
  // field starts with true && !false, which hides the text.
  const text = (
    <TextInput
      accessibilityLabel={label}
      accessibilityHint={error}
      aria-describedby={messageId}
      aria-invalid={Boolean(error)}
      selectionColor={colors.textLink}
      cursorColor={colors.textLink}
      {...field}
      {...focusHandlers}
      allowFontScaling={false}
      autoComplete={autoComplete}
      autoCorrect={autoCorrect}
      multiline={multiline}
      numberOfLines={numberOfLines}
      placeholderTextColor={colors.textTertiary}
      secureTextEntry={secureTextEntry ?? (isPassword && !isShown)}
      style={[
        fieldStyles.text,
        { color: colors.textPrimary, textAlignVertical: multiline ? 'top' : 'center' },
        hasRow ? fieldStyles.textInRow : [fieldStyles.frame, styles.framed, frame],
        !hasRow && Boolean(rightIcon) && styles.besideIcon,
        style,
        inputStyle,
      ]}
    />
  );

  return (
    <View style={[fieldStyles.control, containerStyle]}>
      <FieldLabel label={label} labelStyle={labelStyle} optional={optional}>
        {labelRightElement}
      </FieldLabel>
      {hasRow ? (
        <View style={[fieldStyles.frame, fieldStyles.row, frame]}>
          {text}
          {rightElement || <PasswordToggle isShown={isShown} onToggle={() => setShown(!isShown)} />}
        </View>
      ) : (
        <View>
          {text}
          {Boolean(rightIcon) && (
            <View style={styles.iconPlace}>
              <Touchable
                accessibilityLabel={rightIconLabel}
                hitSlop={8}
                onPress={onRightIconPress}
                style={styles.icon}
              >
                {rightIcon}
              </Touchable>
            </View>
          )}
        </View>
      )}
      <FieldMessage id={messageId} error={error} style={styles.message} />
    </View>
  );
}

/**
 * Holds no state, as Input owns isShown. The label names what a press will do and not the present
 * state.
 */
function PasswordToggle({ isShown, onToggle }: { isShown: boolean; onToggle: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={isShown ? 'Hide password' : 'Show password'}
      hitSlop={8}
      onPress={onToggle}
      style={styles.toggle}
    >
      <Glyph name={isShown ? 'eye-off' : 'eye'} color={colors.iconPrimary} />
    </Touchable>
  );
}

/**
 * besideIcon keeps the typed text from running under the icon. Of its 48, iconPlace takes 12 at
 * the right and icon takes 4 on either side, which leaves 28 for the icon itself.
 */
const styles = StyleSheet.create({
  framed: { minHeight: FIELD_HEIGHT },
  besideIcon: { paddingRight: 48 },
  iconPlace: { position: 'absolute', top: 0, bottom: 0, right: 12, justifyContent: 'center' },
  icon: { padding: 4 },
  toggle: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: FIELD_HEIGHT,
    paddingHorizontal: 12,
  },
  message: { minHeight: 14 },
});
