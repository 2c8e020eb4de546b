import { StyleSheet, TextInput, View } from 'react-native';

interface CredentialAutofillAnchorProps {
  username: string;
  /** The manager fills in the password of another account, and its name here. Without this the name stays. */
  onOtherAccount?: (username: string) => void;
}

/** Tells a password manager which account the password field after it belongs to. */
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
