import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useStore } from 'react-redux';
import type { StoreState } from '@/app/storeState';
import { Button } from '@/ui/controls';
import { Input } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { isAccountPassword } from './accountPassword';

export interface VerifyPasswordBottomSheetProps {
  title: string;
  description: string;
  onSubmit: (password: string) => void | Promise<void>;
  onClose: () => void;
  onForgotPassword?: () => void;
}

/** The content of a sheet that asks for the account password and tries it on this device. */
export function VerifyPasswordBottomSheet({
  title,
  description,
  onSubmit,
  onClose,
  onForgotPassword,
}: VerifyPasswordBottomSheetProps) {
  const { colors } = useTheme();
  const store = useStore<StoreState>();
  const [text, setText] = useState('');
  const [error, setError] = useState('');
  const [isChecking, setChecking] = useState(false);

  const submit = async () => {
    // As signing in does with it.
    const password = text.trim();
    if (password === '') {
      setError('The field can not be empty');
      return;
    }
    if (!isAccountPassword(store.getState().user.phrases, password)) {
      setError('The password is incorrect. Please try again.');
      return;
    }
    setError('');
    setChecking(true);
    try {
      await onSubmit(password);
      setText('');
    } catch (failure) {
      console.warn('[Verification] The password was not taken:', failure);
      setError('Invalid password');
    }
    setChecking(false);
  };

  return (
    <View style={styles.content}>
      <Typography accessibilityRole="header" font="secondary" weight="700" style={styles.title}>
        {title}
      </Typography>
      <Typography color={colors.textSecondary}>{description}</Typography>
      <Input
        isPassword
        isBottomSheet
        label="Account password"
        placeholder="Type your password..."
        autoCapitalize="none"
        value={text}
        error={error}
        onChangeText={(typed) => {
          setText(typed);
          setError('');
        }}
        onSubmitEditing={submit}
        containerStyle={styles.field}
      />
      {onForgotPassword && (
        <Pressable accessibilityRole="link" onPress={onForgotPassword} hitSlop={12} style={styles.forgot}>
          <Typography variant="body2" color={colors.textLink}>
            Forgot password?
          </Typography>
        </Pressable>
      )}
      <Button title="Submit" fullWidth loading={isChecking} onPress={submit} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Cancel"
        onPress={onClose}
        style={({ pressed }) => [styles.cancel, pressed && styles.pressed]}
      >
        <Typography weight="500">Cancel</Typography>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 8, gap: 8 },
  title: { fontSize: 26, lineHeight: 32 },
  field: { marginTop: 12 },
  forgot: { alignSelf: 'flex-end', marginBottom: 8 },
  cancel: { height: 48, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
