/*
 * Renders the form for password mail and keeps a draft of password, hint and expiration until it
 * is submitted. Pressing the submit button judges the draft against the current time, and the
 * draft reaches `onSubmit` only if no error was found. The date isn't edited here: a press on it
 * hands the whole draft to `onOpenDatePicker`, and a new date can come back only through
 * `savedData` when the form mounts again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PasswordEncryptionSettings } from '@/mail/outbox/types';
import { Button, Touchable } from '@/ui/controls';
import { useAsOfNow } from '@/ui/hooks';
import { FieldLabel, Input } from '@/ui/inputs';
import { SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getEncryptionTypeConfig } from './encryptionTypes';
import {
  formatExpiration,
  getDefaultExpiration,
  judgePasswordSettings,
  LONGEST_PASSWORD,
  type PasswordSettingsErrors,
} from './passwordSettings';
import { SheetBackButton } from './SheetBackButton';

interface PasswordEncryptionBottomSheetProps {
  /**
   * Null if nothing has been saved, in which case the form starts empty with the default date.
   */
  savedData: PasswordEncryptionSettings | null;
  /**
   * Gets the password as typed. White space around it is ignored by the check but not removed
   * here; `applyPasswordSettings` does that.
   */
  onSubmit: (settings: PasswordEncryptionSettings) => void;
  onBack: () => void;
  onClose: () => void;
  /** Receives what the user has typed so far, since this sheet closes while the calendar is open. */
  onOpenDatePicker: (settings: PasswordEncryptionSettings) => void;
}

/** Sets a password that the recipient must enter to read the letter. */
export function PasswordEncryptionBottomSheet({
  savedData,
  onSubmit,
  onBack,
  onClose,
  onOpenDatePicker,
}: PasswordEncryptionBottomSheetProps) {
  const { colors } = useTheme();
  // `savedData` is read at the first render only, so later changes don't overwrite what the user
  // is typing. The date uses `||` instead of `??` because an empty date must also give way to the
  // default, whereas an empty password or hint is a valid start.
  const [settings, setSettings] = useState<PasswordEncryptionSettings>(() => ({
    password: savedData?.password ?? '',
    hint: savedData?.hint ?? '',
    expiration: savedData?.expiration || getDefaultExpiration(),
  }));
  // Holds one message at most after a submit, since the check stops at the first error.
  const [errors, setErrors] = useState<PasswordSettingsErrors>({});

  const submit = () => {
    // The time is taken at the press, not when the form opened. A date of 10:00 passes at 9:45 but
    // is refused at 9:46, even if it was fine when it was picked.
    const found = judgePasswordSettings(settings, Date.now());
    // Replaces the earlier messages, and clears them if nothing was found.
    setErrors(found ?? {});
    if (!found) onSubmit(settings);
  };
  // Shown in the field and read out in its accessibility label, so both name the same date.
  const expiration = useAsOfNow(() => formatExpiration(settings.expiration));
  return (
    <SheetScrollView contentContainerStyle={styles.content}>
      <SheetBackButton onPress={onBack} />
      <Typography accessibilityRole="header" variant="h3" font="secondary" weight="700">
        Encrypting by password
      </Typography>
      <Typography color={colors.textSecondary}>
        {getEncryptionTypeConfig('Encrypt by password').description}
      </Typography>
      <Input
        isPassword
        isBottomSheet
        label="Create password"
        placeholder="Type your password..."
        autoCapitalize="none"
        maxLength={LONGEST_PASSWORD}
        value={settings.password}
        error={errors.password}
        onChangeText={(password) => {
          setSettings({ ...settings, password });
          // Typing removes the password's message at once. A message about the date stays until
          // the next submit.
          setErrors({ ...errors, password: undefined });
        }}
      />
      <Input
        optional
        isBottomSheet
        label="Hint to password"
        placeholder="Type password hint..."
        value={settings.hint}
        onChangeText={(hint) => setSettings({ ...settings, hint })}
      />
      <View>
        <FieldLabel label="Expiration date" />
        <Touchable
          accessibilityLabel={`Expiration date, ${expiration}`}
          onPress={() => onOpenDatePicker(settings)}
          style={[
            styles.date,
            { borderColor: errors.expiration ? colors.statusErrorMessage : colors.borderDividerInSettings },
          ]}
        >
          <Typography>{`🗓 ${expiration}`}</Typography>
        </Touchable>
        {errors.expiration && (
          <Typography
            accessibilityLiveRegion="polite"
            variant="caption"
            color={colors.statusErrorMessage}
            style={styles.error}
          >
            {errors.expiration}
          </Typography>
        )}
      </View>
      <Button title="Set encryption" variant="send" fullWidth onPress={submit} style={styles.submit} />
      <Button title="Cancel" variant="secondary" fullWidth onPress={onClose} />
    </SheetScrollView>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 6, paddingBottom: 32, gap: 12 },
  date: {
    minHeight: 54,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 12,
  },
  error: { marginTop: 8 },
  submit: { marginTop: 8 },
});
