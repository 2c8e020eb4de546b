import { StyleSheet, TextInput, View } from 'react-native';

interface CredentialAutofillAnchorProps {
  username: string;
  /** Called when a password manager fills in another account. Without this handler the name stays unchanged. */
  onOtherAccount?: (username: string) => void;
}

/**
 * A tiny field with the account's name before the password field. It tells password managers whose password is asked
 * for.
 */
export function CredentialAutofillAnchor({ username, onOtherAccount }: CredentialAutofillAnchorProps) {
  if (!username) return null;
  return (
    <View aria-hidden style={styles.speck}>
      <TextInput
        allowFontScaling={false}
        autoCapitalize="none"
        autoComplete="username"
        autoCorrect={false}
        caretHidden
        disableFullscreenUI
        importantForAutofill="yes"
        keyboardType="email-address"
        onChangeText={onOtherAccount}
        selectTextOnFocus={false}
        style={styles.field}
        tabIndex={-1}
        textContentType="username"
        value={username}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // Password managers ignore hidden fields, so this one is only very small.
  speck: {
    position: 'absolute',
    width: 1,
    height: 1,
    opacity: 0.01,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  field: { width: 1, height: 1, padding: 0 },
});
