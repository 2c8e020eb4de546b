import { StyleSheet, TextInput, View } from 'react-native';

/** Tells a password manager which account the password field after it belongs to. */
export function CredentialAutofillAnchor({ username }: { username: string }) {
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
  // Password managers pass over fields that are not drawn at all.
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
