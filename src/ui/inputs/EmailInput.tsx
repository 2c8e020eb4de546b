/*
 * Draws a text field with a label above, a domain shown after the typed part and a message line
 * below. What the user types passes through rewrite before onChangeText reports it. The domain is
 * not added to that text, so a caller who needs the whole address must join the two. useFieldLook
 * supplies the frame style and the focus handlers, while FieldLabel and FieldMessage draw the
 * lines around the frame.
 */
import { type Ref, useId } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';
import { rewriteField } from '@/platform/typedText';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { FieldLabel } from './FieldLabel';
import { FieldMessage } from './FieldMessage';
import { fieldStyles } from './fieldStyles';
import { useFieldLook } from './useFieldLook';

/**
 * Props that EmailInput doesn't take out by name go on to the TextInput. They can replace the
 * accessibility texts and cursor colours, which are set before the spread, but not onChange,
 * allowFontScaling or autoCapitalize, which are set after it.
 */
interface EmailInputProps extends TextInputProps {
  label?: string;
  labelStyle?: StyleProp<TextStyle>;
  optional?: boolean;
  error?: string;
  info?: string;
  /** Changes the text as the user types it. */
  rewrite?: (typed: string) => string;
  /** Shown after the text. With an empty text the box for it disappears. */
  domain?: string;
  containerStyle?: StyleProp<ViewStyle>;
  inputContainerStyle?: StyleProp<ViewStyle>;
  /**
   * Applied after style, so it wins where both set the same property.
   */
  inputStyle?: StyleProp<TextStyle>;
  domainContainerStyle?: StyleProp<ViewStyle>;
  /** Has no effect: the field works the same in a sheet and on a page. */
  isBottomSheet?: boolean;
  ref?: Ref<TextInput>;
}

/** A field for the part of an address before the at sign. */
export function EmailInput({
  label,
  labelStyle,
  optional,
  error,
  info,
  rewrite = (typed) => typed,
  onChangeText,
  domain = `@${APP_PRODUCTION_HOSTNAME}`,
  placeholder = 'Enter your email',
  autoComplete = 'username',
  autoCorrect = false,
  textContentType = 'username',
  containerStyle,
  inputContainerStyle,
  style,
  inputStyle,
  domainContainerStyle,
  isBottomSheet: _isBottomSheet,
  onFocus,
  onBlur,
  ...field
}: EmailInputProps) {
  const { colors } = useTheme();
  // onFocus and onBlur are handed over here instead of staying in field, because focusHandlers is
  // what the TextInput gets.
  const { frame, focusHandlers } = useFieldLook({ editable: field.editable, error, onFocus, onBlur });
  // Joins the input to its FieldMessage. useId keeps it distinct when several fields are on one
  // screen.
  const messageId = useId();
  // The rewrite is used on two paths: onChange hands it to rewriteField with the event's target,
  // and onChangeText reports the rewritten text. With a rewrite that lower-cases, typing Ann
  // reports ann.
  return (
    <View style={[fieldStyles.control, containerStyle]}>
      <FieldLabel label={label} labelStyle={labelStyle} optional={optional} />
      <View style={[fieldStyles.frame, fieldStyles.row, frame, inputContainerStyle]}>
        <TextInput
          accessibilityLabel={label || placeholder}
          accessibilityHint={error || info}
          aria-describedby={messageId}
          aria-invalid={Boolean(error)}
          selectionColor={colors.textLink}
          cursorColor={colors.textLink}
          {...field}
          {...focusHandlers}
          onChange={({ target }) => rewriteField(target, rewrite)}
          onChangeText={(typed) => onChangeText?.(rewrite(typed))}
          allowFontScaling={false}
          autoCapitalize="none"
          autoComplete={autoComplete}
          autoCorrect={autoCorrect}
          importantForAutofill="yes"
          placeholder={placeholder}
          placeholderTextColor={colors.textTertiary}
          textContentType={textContentType}
          style={[fieldStyles.text, fieldStyles.textInRow, { color: colors.textPrimary }, style, inputStyle]}
        />
        {domain !== '' && (
          <View style={[styles.domain, { backgroundColor: frame.backgroundColor }, domainContainerStyle]}>
            <Typography numberOfLines={1} style={styles.domainText}>
              {domain}
            </Typography>
          </View>
        )}
      </View>
      <FieldMessage id={messageId} error={error} info={info} style={styles.message} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Some organisations have long domains. The user's own text must stay visible.
  domain: { justifyContent: 'center', maxWidth: '60%', height: '100%', paddingHorizontal: 12 },
  domainText: { fontSize: 17, letterSpacing: -0.5, lineHeight: 22.95 },
  message: { height: 14 },
});
