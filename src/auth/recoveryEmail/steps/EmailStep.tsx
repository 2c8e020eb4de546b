/*
 * Renders the address field with its introduction, a clear button and a line for the error. The
 * text is owned by the caller: typing and clearing both go out through onEmailChange, and the
 * field shows the new value once it comes back as email. Validation and sending are left to the
 * caller too.
 */
import { useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { SettingsGroup } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { RecoveryEmailIntro } from './RecoveryEmailIntro';

interface EmailStepProps {
  email: string;
  /**
   * Undefined means no error. An empty string would still mark the field as invalid.
   */
  error?: string;
  onEmailChange: (email: string) => void;
  /**
   * Runs on the keyboard's send key. The field keeps its focus then, so the user can correct the
   * address at once.
   */
  onSubmitEditing: () => void;
}

export function EmailStep({ email, error, onEmailChange, onSubmitEditing }: EmailStepProps) {
  const { colors } = useTheme();
  // Needed only to give the field focus from the clear button.
  const field = useRef<TextInput>(null);
  // Empties the text through the caller, since the field is controlled, and returns the focus so
  // that typing can go on. The button itself disappears once email is empty.
  const clear = () => {
    onEmailChange('');
    field.current?.focus();
  };
  // The error reaches screen readers as the field's hint and through the live region. That region
  // stays mounted while empty, so a new error is a change inside it that can be announced.
  return (
    <View style={styles.step}>
      <RecoveryEmailIntro />
      <View>
        <SettingsGroup>
          <View style={styles.row}>
            <TextInput
              ref={field}
              accessibilityLabel="Recovery email"
              accessibilityHint={error}
              allowFontScaling={false}
              aria-invalid={error !== undefined}
              autoCapitalize="none"
              autoComplete="email"
              autoCorrect={false}
              autoFocus
              blurOnSubmit={false}
              cursorColor={colors.textLink}
              keyboardType="email-address"
              onChangeText={onEmailChange}
              onSubmitEditing={onSubmitEditing}
              placeholder="Enter recovery email"
              placeholderTextColor={colors.textTertiary}
              returnKeyType="send"
              selectionColor={colors.textLink}
              style={[styles.field, { color: colors.textPrimary }]}
              textContentType="emailAddress"
              value={email}
            />
            {email !== '' && (
              <Touchable accessibilityLabel="Clear" onPress={clear} style={styles.clear}>
                <Glyph name="cross" size={16} color={colors.iconSecondary} />
              </Touchable>
            )}
          </View>
        </SettingsGroup>
        <View accessibilityLiveRegion="polite" style={styles.message}>
          {error !== undefined && (
            <Typography variant="body2" color={colors.statusErrorMessage}>
              {error}
            </Typography>
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * The message keeps a height of 20 even when empty, so a short error doesn't move the layout. The
 * clear button spans 48 by 48 around a 16-point icon to be easy to hit, and the field takes the
 * remaining width.
 */
const styles = StyleSheet.create({
  step: { gap: 24 },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48, paddingLeft: 16 },
  field: {
    flex: 1,
    minWidth: 0,
    height: 48,
    padding: 0,
    paddingRight: 16,
    fontFamily: getInterFontName('400'),
    fontSize: 17,
  },
  clear: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  message: { minHeight: 20, marginTop: 8, paddingHorizontal: 16 },
});
