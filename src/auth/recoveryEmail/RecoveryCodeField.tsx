import { useEffect, useRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CodeInput, type CodeInputHandle } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getFrozenMessage } from './resendCooldown';

/** The height of the lower half of the cells and the message below them. The page keeps it above the keyboard. */
export const ROOM_BELOW_CODE = 50;

const FOCUS_DELAY_MS = 300;

export interface RecoveryCodeFieldProps {
  code: string;
  errorMessage?: string;
  isVerifying: boolean;
  label?: string;
  /** Seconds until codes are accepted again, after too many wrong ones. */
  frozenSecondsLeft?: number;
  onCodeChange: (code: string) => void;
  onCodeComplete: (code: string) => void;
}

/** A field for six digits. The last digit sends the code, and the outcome is shown below. */
export function RecoveryCodeField({
  code,
  errorMessage,
  isVerifying,
  label = 'Verification code',
  frozenSecondsLeft = 0,
  onCodeChange,
  onCodeComplete,
}: RecoveryCodeFieldProps) {
  const { colors } = useTheme();
  const input = useRef<CodeInputHandle>(null);
  const isFrozen = frozenSecondsLeft > 0;
  const message = isFrozen ? getFrozenMessage(frozenSecondsLeft) : errorMessage;

  useEffect(() => {
    if (isFrozen) {
      input.current?.blur();
      return;
    }
    const timer = setTimeout(() => input.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isFrozen]);

  return (
    <View>
      <Typography weight="600" color={colors.textSecondary} style={styles.label}>
        {label}
      </Typography>
      <CodeInput
        ref={input}
        value={isFrozen ? '' : code}
        editable={!isFrozen}
        clipboardAutofill={!isFrozen}
        hasError={message !== undefined}
        onChange={onCodeChange}
        onComplete={onCodeComplete}
      />
      <View accessibilityLiveRegion={isFrozen ? 'none' : 'polite'} style={styles.status}>
        {isVerifying ? (
          <ActivityIndicator accessibilityLabel="Checking the code" color={colors.textSecondary} />
        ) : (
          message && (
            <Typography variant="body2" align="center" color={colors.statusErrorMessage}>
              {message}
            </Typography>
          )
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  label: { marginBottom: 8 },
  status: { minHeight: 44, marginTop: 12, justifyContent: 'center' },
});
